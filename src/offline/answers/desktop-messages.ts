import { host, type ShellMessage } from "../../core/host/host";
import { getLang } from "../../core/language";
import { noteData } from "../../core/server/offline";
import { showToast } from "../../core/toast";
import { type ClickerPress, relayClickerPress } from "../../core/host/clicker-relay";
import { checkIfUsersExistInDB } from "../stored-users";
import { parseText } from "./json-text";

/** What happens on a desktop outside of any page. */

/** A classroom's browser works with the server's data as soon as it has any. */
export async function handleOfflineMode(): Promise<void> {
  // While that server is away, nobody else has what the class was working with.
  if (host.classroom) noteData(await checkIfUsersExistInDB().catch(() => true));
}

/** People read the toast that is there first. */
const UPDATE_DELAY = 800;

/** The texts about an update that were shown in this run. */
const toldUpdates = new Set<string>();

type Update = { error?: unknown; is_downloaded?: boolean };

function tellUpdate({ error, is_downloaded }: Update): void {
  if (error) return console.error("The application could not be updated.", error);
  const text = is_downloaded ? "application_install" : "application_updated";
  if (typeof is_downloaded !== "boolean" || toldUpdates.has(text)) return;
  toldUpdates.add(text);
  setTimeout(() => showToast(getLang(text), true), UPDATE_DELAY);
}

function tellStation({ connected }: { connected?: boolean }): void {
  if (connected === true) showToast(getLang("clicker_connected"), true);
  if (connected === false) showToast(getLang("clicker_disconnected"));
}

/** Follows the desktop shell's clicker station and updates. */
export function handleClickerMessages(): void {
  host.shell?.listen(({ name, data }: ShellMessage) => {
    const payload = parseText(data) ?? {};
    if (name === "clicker-basestation-event") tellStation(payload);
    if (name === "qm-app-update") tellUpdate(payload);
    if (name === "clicker-device-clicked") relayClickerPress(payload as ClickerPress);
  });
}
