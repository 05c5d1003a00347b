import type { Device, Host } from "../../core/host/host";
import { browser } from "../browser";
import { deviceRefusals } from "../device-roles";
import { checkAndroidVersionAndUpdate } from "./app-update";
import { followBackButton } from "./back-button";
import { followClickers } from "./clickers";
import { database, removeDatabase } from "./database";
import { emptyStore, files, serveFiles } from "./files";
import { setupPushNotifications } from "./notifications";
import { shell, shellReady } from "./shell";
import { keepAwakeInLessons } from "./wake-lock";

/** Where people find the browser's own buttons when a page opens outside the program. */
const IN_APP_BROWSER =
  "location=yes,toolbarcolor=#3E424D,closebuttoncolor=#ffffff,navigationbuttoncolor=#FFFFFF," +
  "lefttoright=yes,hideurlbar=yes,hidenavigationbuttons=yes";

async function start(): Promise<void> {
  followBackButton();
  keepAwakeInLessons();
  await shellReady();
  const { open } = shell();
  if (open) {
    window.open = (address = "", target = "_blank", options = "") =>
      open(String(address), target, options.replace("noopener", "") || IN_APP_BROWSER);
  }
  followClickers();
  void checkAndroidVersionAndUpdate();
  // The database does without either; the second keeps the web view from clearing it away.
  serveFiles().catch(console.error);
  navigator.storage.persist().catch(console.error);
}

const device: Device = {
  open: start,
  ...database,
  ...files,

  async deleteAllData() {
    try {
      await removeDatabase();
      await emptyStore();
      location.reload();
    } catch (error) {
      console.error("The data could not be deleted.", error);
      alert("An error occured please try again.");
    }
  },

  async availableStorageBytes() {
    try {
      // The web view may use less than the phone has.
      const { quota = 0, usage = 0 } = await navigator.storage.estimate();
      const kibibytes = (await shell().freeDiskSpace?.()) ?? Infinity;
      return Math.min(quota - usage, kibibytes * 1024);
    } catch {
      return -1;
    }
  },
};

/** The shell keeps passwords once it is there; without one they live for the run. */
const passwords = async () => (await shellReady(), shell().passwords ?? browser.passwords);

/** The app on a phone. */
export const host: Host = {
  ...browser,
  save: async (content, name) => (shell().saveFile ?? browser.save)(content, name),
  passwords: {
    read: async (entry) => (await passwords()).read(entry),
    write: async (entry, password) => (await passwords()).write(entry, password),
    remove: async (entry) => (await passwords()).remove(entry),
  },
  device,
  get google() {
    return shell().google;
  },
  get messages() {
    return shell().messages;
  },
  setupPushNotifications,
  followsConnection: true,
  ready: shellReady,
  refusals: deviceRefusals,
};
