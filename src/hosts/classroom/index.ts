import LZString from "lz-string";
import { EnumRoles } from "../../core/enums";
import type { Device, Host, Row } from "../../core/host/host";
import { CLASSROOM_SERVER } from "../../core/settings";
import { browser } from "../browser";
import { deviceRefusals } from "../device-roles";
import { queryThrough } from "../host-program";
import { tryClickerConnection } from "./clickers";

/** Where the classroom server answers, ending in "/". */
const origin = () => CLASSROOM_SERVER || `${location.origin}/`;

async function ask(path: string, question: object) {
  const reply = await fetch(origin() + path, {
    method: "POST",
    headers: {
      "Content-Type": "application/json",
      "Cache-Control": "no-cache, no-store, must-revalidate",
      Pragma: "no-cache",
      Expires: "0",
    },
    body: JSON.stringify(question),
  });
  if (!reply.ok) throw new Error(`The classroom server answered ${reply.status}.`);
  return reply.json();
}

const PLAYERS = "\\players\\";

/** The server writes down its players by their path on its own disk. */
function withAddress(row: Row): Row {
  const { url } = row;
  const start = typeof url === "string" ? url.indexOf(PLAYERS) : -1;
  if (start < 1) return row;
  const path = String(url).slice(start + PLAYERS.length);
  return { ...row, url: `${origin()}userdir/${path.replaceAll("\\", "/")}` };
}

async function send(text: string, isResultNeeded: boolean): Promise<Row[]> {
  const data = LZString.compressToBase64(text);
  const rows: Row[] = await ask("api/electron/fetch", { data, isResultNeeded });
  return rows.map(withAddress);
}

async function refuse(): Promise<never> {
  throw new Error("The files belong to the classroom server.");
}

const device: Device = {
  open: async () => tryClickerConnection(),
  queryDatabase: queryThrough(send),
  // The whole class shares this database, so a script must end as one: the server sees to that.
  writeDatabase: async (script) => void (await send(script, false)),
  readFiles: async (files) =>
    files.map(({ guid, url }) => {
      const name = url.slice(url.lastIndexOf("/") + 1);
      const path = [guid, name].map(encodeURIComponent).join("/");
      return `${origin()}api/electron/view/${path}`;
    }),
  downloadFiles: refuse,
  extractZip: refuse,
  deleteFiles: refuse,
  deleteAllData: refuse,
  availableStorageBytes: refuse,
};

/** A browser that works with the server of its classroom. */
export const host: Host = {
  ...browser,
  device,
  libraries: () => `${origin()}rootdir/libraries/`,
  savesByLink: true,
  isShared: true,
  refusals: {
    ...deviceRefusals,
    [EnumRoles.PRINCIPAL]: "role_not_allowed",
    [EnumRoles.CAMPUS_ADMIN]: "campusadmin_not_allowed",
  },
  classroom: {
    checkDate: () => ask("api/time/check", { utc_datetime: new Date().toISOString() }),
    tryClickerConnection,
  },
};
