const ENTITIES: Record<string, string> = {
  "&": "&amp;",
  "<": "&lt;",
  ">": "&gt;",
  '"': "&quot;",
  "'": "&#39;",
};

/** Makes a value plain characters inside a text that is shown as markup. */
export function escapeMarkup(value: unknown): string {
  return String(value ?? "").replace(/[&<>"']/g, (character) => ENTITIES[character]);
}

export function rightToLeft(on: boolean): void {
  // Drop-downs ask the root element for the direction.
  for (const element of [document.documentElement, document.body]) {
    if (on) element.setAttribute("dir", "rtl");
    else element.removeAttribute("dir");
  }
  document.body.classList.toggle("rtl-UI", on);
}

/** A stable class for a control, made from its text: "Save changes" gives "sSaveChanges". */
export function getClassName(first: unknown, second?: unknown): string {
  const text = first || second;
  if (!text || typeof text !== "string") return "";
  const words = text.toLowerCase().replace(/\b\w/g, (letter) => letter.toUpperCase());
  return "s" + words.replace(/\s/g, "");
}

const decode = (text: string, entities: [string, string][]) =>
  entities.reduce((decoded, [entity, character]) => decoded.replaceAll(entity, character), text);

/** Takes back what the server escapes in stored embed markup. */
export function unEscape(text: string): string {
  return decode(text, [
    ["&lt;", "<"],
    ["&gt;", ">"],
    ["&quot;", '"'],
    ["&#39;", "'"],
    ["&amp;", "&"],
  ]);
}

/** One after the other, so that what follows "&amp;" in the list is decoded twice. */
export function convertHtmlEntities(text: string): string {
  return decode(text, [
    ["&lt;", "<"],
    ["&gt;", ">"],
    ["&amp;", "&"],
    ["&quot;", '"'],
    ["&apos;", "'"],
    ["&nbsp;", " "],
    ["&copy;", "©"],
    ["&reg;", "®"],
  ]);
}

/** Wraps the addresses of an escaped text in links; the rest stays as it is. */
export function makeURLClickableInText(text: string): string {
  return text.replace(/\bhttps?:\/\/\S+|www\.\S+\.\S+/gi, (match) => {
    // What is escaped already must not be escaped again: only what could end the attribute is.
    const address = match.replace(/[<>"']/g, (character) => ENTITIES[character]);
    const target = /^www/i.test(address) ? `http://${address}` : address;
    return `<a href="${target}" target="_blank" rel="noopener">${address}</a>`;
  });
}

/** Reads markup without bringing it to life: nothing in it runs or loads. */
export function parseMarkup(markup: string): Document {
  return new DOMParser().parseFromString(markup, "text/html");
}

/** Every element that shows nothing, those of the document itself included. */
export function findEmptyElements(markup: string): Element[] {
  return [...parseMarkup(markup).querySelectorAll("*")].filter(
    (element) => element.innerHTML.trim() === "",
  );
}
