/** Additions to the page that outlive the component that makes them. */

export function loadJS(address: string, onload?: () => void): void {
  const script = document.createElement("script");
  script.src = address;
  if (onload) script.addEventListener("load", onload);
  document.head.append(script);
}

const listened = new Set<string>();

/** Listens once in a run for each event name, whatever the target. */
export function addEventListenerIfNotExists(
  target: EventTarget,
  name: string,
  listener: EventListenerOrEventListenerObject,
): void {
  if (listened.has(name)) return;
  listened.add(name);
  target.addEventListener(name, listener);
}
