/**
 * What people play with on the page /demo/device: the device's state lies in cookies, so that the
 * demo school's server knows it, too, and a message tells the open pages that something happened.
 */
const channel = new BroadcastChannel("demo-device");

export const read = (name) => new RegExp(`demo-${name}=([^;]*)`).exec(document.cookie)?.[1];

export function write(name, value) {
  document.cookie = `demo-${name}=${value}; path=/`;
}

/** In kibibytes. */
export const freeStorage = () => Number(read("storage") ?? 8 * 1024 ** 2);

export const tell = (event) => channel.postMessage(event);

/** Calls the function with the name of each event, and gives it the event. */
export function hear(actions) {
  channel.addEventListener("message", ({ data }) => actions[data.name]?.(data));
}

/** Lets the web view say of the connection what the device's switch says. */
export function followConnection() {
  // A message is there before the cookie that was written first.
  let isOnline = read("connection") !== "off";
  Object.defineProperty(navigator, "onLine", { get: () => isOnline });
  hear({
    connection(switched) {
      ({ isOnline } = switched);
      dispatchEvent(new Event(isOnline ? "online" : "offline"));
    },
  });
}
