import type { Database } from "@sqlite.org/sqlite-wasm";
import { beforeEach, expect, test, vi } from "vitest";
import { dbConn } from "../database/connection";
import { useDevice } from "../database/device.fixture";
import { downloadPlayers } from "./players";
import { startRun } from "./state";

const extractZip = vi.fn(async (_: unknown, folder?: string) => `${folder}/index.html`);
let database: Database;

const player = (fields: object) => ({
  id: "pdf",
  name: "Documents",
  version: "1",
  player: "players/pdf-wplayer.zip",
  size_bytes: "500",
  ...fields,
});

/** What is installed when the content server at `base` offers a player. */
async function install(fields: object, base = "https://content.test/"): Promise<unknown[]> {
  vi.stubGlobal("document", Object.assign(new EventTarget(), { baseURI: base }));
  vi.stubGlobal("fetch", async () => Response.json([player(fields)]));
  await downloadPlayers(startRun({}));
  return database.selectValues("SELECT version FROM players");
}

beforeEach(async () => {
  vi.clearAllMocks();
  for (const name of ["log", "error"] as const) vi.spyOn(console, name).mockReturnValue();
  database = useDevice({
    extractZip,
    downloadFiles: async ([url]) => [{ url, guid: "", data: new Uint8Array() }],
  });
  await dbConn.write("INSERT INTO content_generic (id, content_type) VALUES (1, 'DOCUMENT');");
});

test("a player that the content needs is installed once for each version", async () => {
  expect(await install({ id: "game" })).toEqual([]);
  expect(await install({})).toEqual(["1"]);
  expect(await install({})).toEqual(["1"]);
  expect(extractZip).toHaveBeenCalledExactlyOnceWith(new Uint8Array(), "players/pdf");
  expect(await install({ version: "2" })).toEqual(["2"]);
  extractZip.mockRejectedValueOnce(new Error("The disk is full."));
  // Half a player is none.
  await expect(install({ version: "3" })).rejects.toThrow("full");
  expect(database.selectValues("SELECT version FROM players")).toEqual([]);
});

test.each([
  [{ player: "https://other.test/pdf-wplayer.zip" }, "https://content.test/"],
  [{ id: "../data", other_ids: ["pdf"] }, "https://content.test/"],
  [{}, "http://content.test/"],
])("code that could come from anybody is not installed: %o from %s", async (fields, base) => {
  expect(await install(fields, base)).toEqual([]);
  expect(extractZip).not.toHaveBeenCalled();
});
