import type { Database, Sqlite3Static } from "@sqlite.org/sqlite-wasm";
import { loadSqlite, type Outcome, runStatements, writeWhole } from "../../offline/database/sqlite";

/** What the page asks of the database. */
export type Question =
  | { kind: "run"; statements: string[]; isWrite: boolean }
  | { kind: "write"; script: string }
  | { kind: "remove" };
export type Answer = { id: number; outcome?: Outcome; failure?: string };

const opened = open();

/**
 * Before its version 3.55 this storage says that somebody else is writing, always, so the database
 * never takes back a write that was cut off. Nobody else can: the lock below sees to that.
 */
function takeBackCutWrites({ capi, wasm }: Sqlite3Static, database: Database): void {
  const place = wasm.allocPtr(1);
  capi.sqlite3_file_control(database, "main", capi.SQLITE_FCNTL_FILE_POINTER, place);
  const file = new capi.sqlite3_file(wasm.peekPtr(place));
  wasm.dealloc(place);
  const isReserved = (_file: number, answer: number) => {
    wasm.poke32(answer, 0);
    return capi.SQLITE_OK;
  };
  new capi.sqlite3_io_methods(file.$pMethods).installMethod("xCheckReservedLock", isReserved);
}

/** The file lies in the web view's private storage, which one window at a time can open. */
async function open() {
  await new Promise((isMine) => {
    // The lock ends with this worker: after a reload the former one may still be on its way out.
    void navigator.locks.request("data.db", () => new Promise(() => isMine(undefined)));
  });
  const sqlite3 = await loadSqlite();
  const pool = await sqlite3.installOpfsSAHPoolVfs({ name: "phone", directory: "databases" });
  const database: Database = new pool.OpfsSAHPoolDb("/data.db");
  takeBackCutWrites(sqlite3, database);
  return { sqlite3, pool, database };
}

/** Runs without a pause once the database is open: no statement comes between those of a write. */
async function answer(question: Question): Promise<Outcome | undefined> {
  const { sqlite3, pool, database } = await opened;
  switch (question.kind) {
    case "run":
      return runStatements(database, question.statements, question.isWrite);
    case "write":
      writeWhole(sqlite3, database, question.script);
      return;
    case "remove":
      database.close();
      await pool.removeVfs();
  }
}

addEventListener("message", async ({ data: { id, ...question } }) => {
  const reply = await answer(question).then(
    (outcome): Answer => ({ id, outcome }),
    (error): Answer => ({ id, failure: String(error) }),
  );
  postMessage(reply);
});
