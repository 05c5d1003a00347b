import sqlite3InitModule, { type Database, type Sqlite3Static } from "@sqlite.org/sqlite-wasm";
import type { Row } from "../../core/host/host";

/** SQLite itself; it writes no failed statement to the console, since that may hold a password. */
export function loadSqlite(): Promise<Sqlite3Static> {
  Reflect.set(globalThis, "sqlite3ApiConfig", { error() {}, warn() {} });
  return sqlite3InitModule();
}

export type Outcome = { results: Row[][]; failure?: string };

function run(database: Database, statements: string[]): Outcome {
  const results: Row[][] = [];
  try {
    for (const sql of statements) {
      results.push(database.exec({ sql, rowMode: "object", returnValue: "resultRows" }));
    }
    return { results };
  } catch (error) {
    return { results, failure: String(error) };
  }
}

/**
 * Runs statements up to the first that fails. Writes are one transaction, which keeps those that
 * came before the failure.
 */
export function runStatements(database: Database, statements: string[], isWrite: boolean): Outcome {
  if (!isWrite) return run(database, statements);
  database.exec("BEGIN TRANSACTION;");
  const outcome = run(database, statements);
  try {
    database.exec("COMMIT;");
    return outcome;
  } catch (error) {
    // A full disk has taken everything back already.
    return { results: [], failure: outcome.failure ?? String(error) };
  }
}

/** Writes a whole script or nothing of it; throws when it did not happen. */
export function writeWhole({ capi }: Sqlite3Static, database: Database, script: string): void {
  // The database's own `exec` copies the rest of a script for each of its statements.
  const execute = (sql: string) => {
    const code = capi.sqlite3_exec(database, sql, 0, 0, 0);
    if (code !== capi.SQLITE_OK) throw new Error(capi.sqlite3_errmsg(database));
  };
  execute("BEGIN IMMEDIATE;");
  try {
    execute(script);
    execute("COMMIT;");
  } catch (error) {
    // Fails when a full disk has ended the transaction already.
    capi.sqlite3_exec(database, "ROLLBACK;", 0, 0, 0);
    throw error;
  }
}
