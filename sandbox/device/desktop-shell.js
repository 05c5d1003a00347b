import { followConnection, freeStorage, hear } from "./connection.js";
import { pack, unpack } from "./pack.js";

/** The demo device's desktop shell; the server that sends this page keeps its data. */
const listeners = new Set();
let isDownloading = false;

async function invoke(channel, ...parameters) {
  if (channel === "available-storage-bytes") return freeStorage() * 1024;
  const reply = await fetch(`/demo/shell/${channel}`, { method: "POST", body: pack(parameters) });
  const answer = await unpack(reply);
  if (!reply.ok) throw new Error(answer);
  return answer;
}

/** Other browsers of the classroom reach the same data without a shell. */
if (!location.hostname.startsWith("classroom.")) {
  globalThis.desktopShell = {
    invoke,
    sendSync: () => "",
    on(_, listener) {
      listeners.add(listener);
      return () => listeners.delete(listener);
    },
    send(_, { name }) {
      if (name === "offline-download-progress") isDownloading = true;
      if (name === "offline-download-complete") isDownloading = false;
      if (name === "offline-application-close") location.replace("/demo/device");
    },
  };
  const say = (name, data) =>
    listeners.forEach((listener) => listener({ name, data: JSON.stringify(data) }));
  hear({
    close() {
      if (isDownloading) say("offline-downloads-in-progress");
      else location.replace("/demo/device");
    },
    logout: () => say("offline-user-logout"),
    station: ({ connected }) => say("clicker-basestation-event", { connected: connected === "1" }),
    press: ({ clicker, button }) =>
      say("clicker-device-clicked", { clicker_id: clicker, option: "ABCD".indexOf(button) + 1 }),
  });
  // Without a connection the program is to answer from what is stored here.
  const sayWhoAnswers = () => globalThis.setOfflineMode?.(!navigator.onLine);
  addEventListener("online", sayWhoAnswers);
  addEventListener("offline", sayWhoAnswers);
}
followConnection();
