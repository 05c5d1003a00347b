/*
 * Runs the program's database connection against a real storage opened anew for each test, with
 * only the ways to it replaced. The desktop host reaches the storage through the shell's invoke,
 * the classroom host through fetch. Both end at the same data, so a test can write through one
 * host and read through the other.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { useHost } from "../../src/core/host/host";
import { host as classroom } from "../../src/hosts/classroom";
import { host as desktop } from "../../src/hosts/desktop";
import { dbConn } from "../../src/offline/database/connection";
import { answerClassroom } from "./plugin";
import { openStorage } from "./storage";

type Channels = Record<string, (...parameters: unknown[]) => unknown>;

let storage: Awaited<ReturnType<typeof openStorage>>;
/**
 * Looks the storage up at each call, because it is replaced before every test.
 */
const invoke = vi.fn(async (channel: string, ...parameters: unknown[]) =>
  (storage.channels as Channels)[channel](...parameters),
);

beforeEach(async () => {
  vi.spyOn(console, "error").mockImplementation(() => {});
  storage = await openStorage();
  vi.stubGlobal("location", new URL("http://class.test/login"));
  vi.stubGlobal("desktopShell", { invoke });
  // Cuts the address down to the path of the call and answers it from the same storage as the
  // shell.
  vi.stubGlobal("fetch", async (address: string, { body }: { body: string }) => {
    const path = address.replace("http://class.test/api/", "");
    return Response.json(answerClassroom(storage, path, JSON.parse(body)));
  });
  // A socket that never opens and sends nothing.
  vi.stubGlobal("WebSocket", class extends EventTarget {});
  useHost({ ...desktop, device: { ...desktop.device! } });
});

const insert = "INSERT INTO files (url, guid) VALUES";
const urls = async () =>
  (await dbConn.query("SELECT url FROM files ORDER BY url;")).map(({ url }) => url);

test("the shell takes back a strict write that failed, and nothing else", async () => {
  // Not awaited yet, so that the other writes are asked for while this one is under way. Its first
  // statement is valid; row a must vanish because the second fails.
  const failing = dbConn.write(`${insert} ('a', ''); INSERT INTO nowhere VALUES (1);`);
  const others = [dbConn.query(`${insert} ('b', '');`), dbConn.write(`${insert} ('c', '')`)];
  await expect(failing).rejects.toThrow("no such table: nowhere");
  await Promise.all(others);
  expect(await urls()).toEqual(["b", "c"]);
  await expect(dbConn.query(`${insert} ('b', '');`)).rejects.toThrow("UNIQUE");
});

test("after everything is deleted the tables are there again", async () => {
  await dbConn.query(`${insert} ('a', '');`);
  await dbConn.deleteAllData();
  expect(await urls()).toEqual([]);
});

test("a classroom's browser works on the server's data, and finds its players and files", async () => {
  // Two forms of a player's path: the classroom turns the full Windows path into an address on its
  // server and leaves the short one alone.
  await dbConn.write(`${insert} ('http://a.test/lesson 1.mp4', 'a b');
    INSERT INTO players (id, url) VALUES ('pdf', 'C:\\app\\players\\12\\index.html'),
      ('own', '\\players\\12\\index.html');`);
  useHost(classroom);
  expect(await dbConn.query("SELECT url FROM players ORDER BY id;")).toEqual([
    { url: "\\players\\12\\index.html" },
    { url: "http://class.test/userdir/12/index.html" },
  ]);
  const files = await dbConn.query<{ url: string; guid: string }>("SELECT * FROM files;");
  expect(await dbConn.loadFilesIntoBrowser(files)).toEqual({
    data: ["http://class.test/api/electron/view/a%20b/lesson%201.mp4"],
  });
  expect(await dbConn.checkDate()).toEqual({ data: { is_valid: true } });
  // A classroom's browser may read the shared files, but its wish to delete them is refused.
  await expect(dbConn.deleteFiles(["a b"])).rejects.toThrow();
});
