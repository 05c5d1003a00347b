/*
 * Runs `dbConn` against a real SQLite database in memory, which `useDevice` puts under the program
 * anew before each test. Questions go through `dbConn`, while `database` looks at the tables
 * directly or prepares them behind its back. The connection remembers by device object what it has
 * brought up to date, so a test that wants this work done again hands over a copy of the device.
 */
import { beforeEach, expect, test, vi } from "vitest";
import type { Database } from "@sqlite.org/sqlite-wasm";
import { host, useHost } from "../../core/host/host";
import { dbConn } from "./connection";
import { useDevice } from "./device.fixture";

let database: Database;
beforeEach(() => void (database = useDevice()));

const stored = (sql: string) => database.selectValues(sql);
const columnsOf = (table: string) => stored(`SELECT name FROM pragma_table_info('${table}')`);

test("a new database has every table and column, and opening it again changes nothing", async () => {
  await dbConn.open();
  expect(stored("SELECT name FROM sqlite_master WHERE type = 'table'")).toHaveLength(26);
  expect(await dbConn.query("SELECT * FROM db_version;")).toEqual([{ id: "version", version: 10 }]);
  const tables = ["classes", "lessons_content", "users_lessons", "users_content", "users"];
  expect(tables.map((table) => columnsOf(table).length)).toEqual([23, 9, 14, 16, 26]);

  // The total counts all rows changed since this database was opened, so even a rewrite with equal
  // values would show.
  const changes = database.changes(true);
  // A copy is a new key for the connection but leads to the same database. With the old object
  // `open` would only await its earlier promise, and the test would prove nothing.
  useHost({ ...host, device: { ...host.device! } });
  await dbConn.open();
  expect(database.changes(true)).toBe(changes);
});

// The last case has `alias` already but no version. SQLite refuses to add a column twice, so the
// update must notice what is there.
test.each([
  ["without a version", ""],
  [
    "of version 9",
    "CREATE TABLE db_version (id TEXT PRIMARY KEY, version INTEGER);" +
      "INSERT INTO db_version VALUES ('version', 9);",
  ],
  ["that was left halfway", "ALTER TABLE classes ADD COLUMN alias TEXT DEFAULT NULL;"],
])("a database %s keeps its rows and gains what it lacks", async (_, age) => {
  // Written directly, because the first call of `dbConn` would already create the tables of today.
  database.exec(
    "CREATE TABLE classes (id INTEGER PRIMARY KEY, title TEXT);" +
      "CREATE TABLE users_content (id INTEGER PRIMARY KEY, user_id, class_id, cms_content_id);" +
      "INSERT INTO classes VALUES (7, 'Science');" +
      "INSERT INTO users_content VALUES (1, 5, 7, 31);" +
      age,
  );
  expect(await dbConn.query("SELECT id, title, alias FROM classes;")).toEqual([
    { id: 7, title: "Science", alias: null },
  ]);
  // The old row had no such column and must read as 0, not as NULL.
  expect(await dbConn.query("SELECT user_id, is_local_entry FROM users_content;")).toEqual([
    { user_id: 5, is_local_entry: 0 },
  ]);
  expect(stored("SELECT version FROM db_version")).toEqual([10]);
});

// The first question fails twice: while the tables are prepared, which is only logged, and then in
// its own query, which rejects. The failed preparation is forgotten, so the write prepares again
// and finds its table. The device's own `open` succeeded and is remembered apart, hence the single
// call.
test("a database that could not be opened is opened by the next question", async () => {
  const log = vi.spyOn(console, "error").mockImplementation(() => {});
  const opened = host.device!;
  let isClosed = true;
  const open = vi.fn(async () => {});
  const queryDatabase = async (text: string) => {
    if (isClosed) throw new Error("The file is locked.");
    return opened.queryDatabase(text);
  };
  useHost({ ...host, device: { ...opened, open, queryDatabase } });
  await expect(dbConn.query("SELECT * FROM files;")).rejects.toThrow("locked");
  isClosed = false;
  await dbConn.write("INSERT INTO files (url) VALUES ('a');");
  expect(stored("SELECT url FROM files")).toEqual(["a"]);
  expect(open).toHaveBeenCalledOnce();
  log.mockRestore();
});

test("a full database that is in use gets its indexes", async () => {
  await dbConn.open();
  const indexes =
    "SELECT name FROM sqlite_master WHERE type = 'index' AND name LIKE '%by%' ORDER BY 1";
  const names = stored(indexes);
  // Drops all indexes but the first, ten of eleven, and leaves the version as it is: a current
  // version alone must not stop the missing ones from being made.
  database.exec(
    names
      .slice(1)
      .map((name) => `DROP INDEX ${name};`)
      .join(""),
  );
  useHost({ ...host, device: { ...host.device! } });
  await dbConn.open();
  expect(names).toHaveLength(11);
  expect(stored(indexes)).toEqual(names);
});

// The statements are plain INSERTs. Users 1 and 2 share the `sync_guid` 'a', so 2 stays; users 3
// and 4 share the id 4, so 4 stays.
test("a row that comes again takes the place of the stored one", async () => {
  const attempt = "INSERT INTO users_content_attempts (id, sync_guid, user_id) VALUES";
  await dbConn.query(`${attempt} (NULL, 'a', 1); ${attempt} (NULL, 'a', 2); ${attempt} (4, 'b', 3);
    ${attempt} (4, 'c', 4); INSERT INTO skills (id, skill) VALUES (1, 'old');
    INSERT INTO skills (id, skill) VALUES (1, 'new');`);
  expect(stored("SELECT user_id FROM users_content_attempts ORDER BY user_id")).toEqual([2, 4]);
  expect(stored("SELECT skill FROM skills")).toEqual(["new"]);
});

const insert = "INSERT INTO files (url, guid) VALUES";

test("what is read comes by statement", async () => {
  const two = "SELECT 1 AS a; SELECT 2 AS b;";
  expect(await dbConn.query(two)).toEqual([{ a: 1 }]);
  expect(await dbConn.query(two, undefined, true)).toEqual([[{ a: 1 }], [{ b: 2 }]]);
  expect(await dbConn.query("SELECT 3 AS c")).toEqual([{ c: 3 }]);
  // The failing statement comes first, so there are no rows to give: the answer is an empty list
  // and no rejection.
  expect(await dbConn.query("SELECT nothing; SELECT 1;")).toEqual([]);
});

test("a plain write keeps what came before its failure, and loses a last statement without end", async () => {
  // The semicolon inside the quotes does not end the statement. The second INSERT has none behind
  // it and is dropped.
  await dbConn.query(`${insert} ('a', ';'); ${insert} ('b', 'x')`);
  expect(stored("SELECT guid FROM files")).toEqual([";"]);
  // 'c' is stored, the second 'a' fails on the url that is taken, and 'd' is never reached.
  await dbConn.query(`${insert} ('c', ''); ${insert} ('a', ''); ${insert} ('d', '');`);
  expect(stored("SELECT url FROM files ORDER BY url")).toEqual(["a", "c"]);
});

test("a strict write happens whole or not at all, and says so", async () => {
  await dbConn.write(`${insert} (@url, @guid); ${insert} ('b', 'x')`, {
    url: "a",
    guid: "it's @url",
  });
  expect(stored("SELECT guid FROM files ORDER BY url")).toEqual(["it's @url", "x"]);
  // Three ways to fail after the DELETE has run: a url given twice, an unknown table and a text
  // without its closing quote. Each time 'a' and 'b' must be back.
  for (const wrong of [
    `${insert} ('c', '')`,
    "INSERT INTO nowhere VALUES (1)",
    "INSERT 'unfinished",
  ]) {
    await expect(
      dbConn.write(`DELETE FROM files; ${insert} ('c', ''); ${wrong};`),
    ).rejects.toThrow();
    expect(stored("SELECT url FROM files ORDER BY url")).toEqual(["a", "b"]);
  }
  await dbConn.write("DELETE FROM files;");
  expect(stored("SELECT url FROM files")).toEqual([]);
});

test("the first package of several files is shown by its page", async () => {
  // "b.zip?x" shows that a package is known by ".zip" anywhere in its address, not just at the
  // end.
  const files = ["a.png", "b.zip?x", "c.zip"].map((url) => ({ url, guid: `at/${url}` }));
  const readFiles = async (given: typeof files) => given.map(({ guid }) => guid);
  const extractZip = async (archive: unknown) => `page of ${archive}`;
  useDevice({ readFiles, extractZip });
  expect(await dbConn.loadFilesIntoBrowser(files)).toEqual({ zip: "page of at/b.zip?x" });
  expect(await dbConn.loadFilesIntoBrowser(files.slice(0, 1))).toEqual({ data: ["at/a.png"] });
});

// The reasons are bare numbers, not errors: a failed transfer gives -1, and one that succeeds
// without any file gives -2.
test("downloads say in one way that they failed", async () => {
  vi.spyOn(console, "error").mockImplementation(() => {});
  useDevice({ downloadFiles: () => Promise.reject(new Error("lost")) });
  await expect(dbConn.downloadRemoteURLs(["a"])).rejects.toBe(-1);
  useDevice({ downloadFiles: async () => [] });
  await expect(dbConn.downloadRemoteURLs([])).rejects.toBe(-2);
});

test("a browser refuses at once", async () => {
  useHost({ ...host, device: undefined });
  await expect(dbConn.query("SELECT 1;")).rejects.toThrow("Querying is not supported");
  await expect(dbConn.write("DELETE FROM files;")).rejects.toThrow("not supported");
  // This one depends on the classroom, not on the device, and so has a message of its own.
  await expect(dbConn.checkDate()).rejects.toThrow("CheckDate function not available.");
});
