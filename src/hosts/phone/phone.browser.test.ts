/*
 * Tries the phone's database and file store in a real browser, with real workers, frames and the
 * origin's private file system. The database tests break off a write by ending its worker, or
 * block the folder, and then see what a later question finds. The file tests download, read,
 * delete and unpack, and load some of the addresses in frames. The store is emptied before the
 * first test and after the last, but not between them, so a file left behind can disturb a later
 * test.
 */
import { afterAll, beforeAll, expect, test, vi } from "vitest";
import { TextReader, Uint8ArrayWriter, ZipWriter } from "@zip.js/zip.js";
import type { StoredFile } from "../../core/host/host";
import { database, removeDatabase } from "./database";
import type { Answer, Question } from "./database.worker";
import { emptyStore, files, serveFiles } from "./files";

beforeAll(async () => {
  await emptyStore();
  await serveFiles();
});
afterAll(emptyStore);

/** The database as one run of the program has it. */
function startRun() {
  // Each run has a worker of its own: ending it drops what it held in memory, so the next run sees
  // only what reached the storage.
  const worker = new Worker(new URL("./database.worker.ts", import.meta.url), { type: "module" });
  // One question at a time: each has the id 1 and takes the next message for its answer, so a
  // second one sent too early would get the answer to the first.
  const ask = (question: Question) =>
    new Promise<Answer>((resolve) => {
      worker.addEventListener("message", ({ data }) => resolve(data), { once: true });
      worker.postMessage({ id: 1, ...question });
    });
  const read = async (sql: string) =>
    (await ask({ kind: "run", statements: [sql], isWrite: false })).outcome!.results[0];
  return { ask, read, kill: () => worker.terminate() };
}

test("a program that is killed in the middle of a write finds all of it or nothing", async () => {
  let run = startRun();
  await run.ask({ kind: "write", script: "DROP TABLE IF EXISTS t; CREATE TABLE t (a, b);" });
  // More than the database holds back: a part lies in the file before the write is over.
  const text = "x".repeat(4000);
  const rows = Array.from({ length: 700 }, (_, a) => `INSERT INTO t VALUES (${a}, '${text}');`);
  // How far the write has come after 20 or 100 ms depends on the machine, so the check accepts 0
  // or 700 rows, but no number between.
  for (const delay of [20, 100]) {
    // Not awaited, because the worker may be ended before it answers, and the promise then never
    // settles.
    void run.ask({ kind: "write", script: `DELETE FROM t; ${rows.join("")}` });
    await new Promise((resolve) => setTimeout(resolve, delay));
    run.kill();
    run = startRun();
    const [{ n }] = await run.read("SELECT count(*) AS n FROM t;");
    expect([0, rows.length]).toContain(n);
    expect(await run.read("PRAGMA integrity_check;")).toEqual([{ integrity_check: "ok" }]);
  }
  await run.ask({ kind: "remove" });
  run.kill();
});

test("a database that could not be opened is opened by a later question", async () => {
  const root = await navigator.storage.getDirectory();
  await root.removeEntry("databases", { recursive: true }).catch(() => {});
  // A file where the folder should be.
  await root.getFileHandle("databases", { create: true });
  // Without IF NOT EXISTS this fails on a table that is already there, so its later success also
  // shows that the refused attempt created nothing.
  const create = () => database.writeDatabase("CREATE TABLE t (a);");
  await expect(create()).rejects.toThrow();
  await root.removeEntry("databases");
  await vi.waitFor(create);
  await removeDatabase();
});

const transfer = () => ({ progressed: vi.fn(), completed: vi.fn() });
const content = (name: string) => `${location.origin}/demo/content/${name}`;

/** What a frame gets that loads an address of the store. */
async function loadInFrame(address: string): Promise<Window> {
  const frame = document.createElement("iframe");
  // Listened for before the frame is attached, which starts the loading. The event also comes for
  // an error page, so it says nothing about success.
  const loaded = new Promise((resolve) => frame.addEventListener("load", resolve));
  frame.src = address;
  document.body.append(frame);
  await loaded;
  return frame.contentWindow!;
}

test("a downloaded file is stored whole, told of, and loaded by a frame, also in parts", async () => {
  const reports = transfer();
  const url = content("growing.mp4");
  const [file] = await files.downloadFiles([url], reports, false);
  const original = await (await fetch(url)).arrayBuffer();
  const size = original.byteLength;
  expect(file).toEqual({ url, guid: expect.stringMatching(/^file:\/\/\/data\/[\w-]{36}\.mp4$/) });
  expect(reports.progressed).toHaveBeenLastCalledWith(url, size, size);
  expect(reports.completed).toHaveBeenCalledExactlyOnceWith(url, size);

  const [address] = await files.readFiles([file]);
  const frame = await loadInFrame(address);
  // A range names its last byte and slice stops before its end, so bytes=10-19 and slice(10, 20)
  // are the same ten bytes.
  const part = await frame.fetch(address, { headers: { range: "bytes=10-19" } });
  expect(part.status).toBe(206);
  expect(await part.arrayBuffer()).toEqual(original.slice(10, 20));
  await files.deleteFiles([file.guid]);
  // The second deletion must fail, which shows that the first took effect. The next test needs
  // that too, since it expects an empty data folder.
  await expect(files.deleteFiles([file.guid])).rejects.toThrow(`File not found: ${file.guid}`);
});

test("a download that fails or is stopped leaves nothing behind", async () => {
  const urls = [content("growing.mp4"), content("missing.mp4")];
  await expect(files.downloadFiles(urls, transfer(), false)).rejects.toThrow(urls[1]);
  const signal = AbortSignal.abort();
  await expect(
    files.downloadFiles(urls.slice(0, 1), { ...transfer(), signal }, false),
  ).rejects.toThrow(urls[0]);
  const store = await (await navigator.storage.getDirectory()).getDirectoryHandle("files");
  const data = await store.getDirectoryHandle("data", { create: true });
  for await (const name of data.keys()) expect.fail(`${name} is still there`);
});

async function pack(entries: Record<string, string>) {
  const writer = new ZipWriter(new Uint8ArrayWriter());
  for (const [name, text] of Object.entries(entries)) await writer.add(name, new TextReader(text));
  return (await writer.close()) as Uint8Array<ArrayBuffer>;
}

// An index.html at the top yields to offline/story.html, the ending may be in capitals, and an
// index.html in another folder does not count.
test.each([
  [{ "index.html": "", "offline/story.html": "" }, "offline/story.html"],
  [{ "a/index.html": "", "Lesson.HTML": "" }, "Lesson.HTML"],
  [{ "a/index.html": "" }, undefined],
])("the first page of a package with %o is %s", async (entries, page) => {
  const address = await files.extractZip(await pack(entries));
  expect(address).toBe(page ? `${location.origin}/device/temp/${page}` : "");
});

test("a package's page finds its parts, and no entry gets out of the folder", async () => {
  const log = vi.spyOn(console, "error").mockImplementation(() => {});
  const archive = await pack({
    "../../data/evil.js": "",
    "..\\evil.js": "",
    "/evil.js": "",
    "index.html": "<script src='parts/a%20b.js'></script>",
    "parts\\a b.js": "document.title = 'played'",
  });
  const frame = await loadInFrame(await files.extractZip(archive, "players/7"));
  expect(frame.document.title).toBe("played");
  // One report for each of the three names that lead out of the folder. The backslash before "a
  // b.js" is an ordinary separator, so the page finds that script under parts/a%20b.js.
  expect(log).toHaveBeenCalledTimes(3);
});

test("a stored package is unpacked from where it lies", async () => {
  const archive = URL.createObjectURL(new Blob([await pack({ "index.html": "" })]));
  // The fragment gives the object URL an ending and does not change what is fetched.
  const [file] = await files.downloadFiles([`${archive}#.zip`], transfer(), false);
  const [address] = await files.readFiles([file as StoredFile]);
  expect(await files.extractZip(address)).toBe(`${location.origin}/device/temp/index.html`);
});
