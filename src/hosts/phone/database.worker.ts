import type { Database } from "@sqlite.org/sqlite-wasm";
import { loadSqlite, type Outcome, runStatements, writeWhole } from "../../offline/database/sqlite";

/** What the page asks of the database. */
export type Question =
  | { kind: "run"; statements: string[]; isWrite: boolean }
  | { kind: "write"; script: string }
  | { kind: "remove" };
export type Answer = { id: number; outcome?: Outcome; failure?: string };

const opened = open();
// Thrown outside of any promise, it reaches the page, which then tries with another worker.
opened.catch((error) =>
  setTimeout(() => {
    throw error;
  }),
);

/** The file lies in the web view's private storage, which one window at a time can open. */
async function open() {
  await new Promise((isMine) => {
    // The lock ends with this worker: after a reload the former one may still be on its way out.
    void navigator.locks.request("data.db", () => new Promise(() => isMine(undefined)));
  });
  const sqlite3 = await loadSqlite();
  // Before its version 3.55 this storage never took back a write that was cut off.
  const pool = await sqlite3.installOpfsSAHPoolVfs({ name: "phone", directory: "databases" });
  const database: Database = new pool.OpfsSAHPoolDb("/data.db");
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
