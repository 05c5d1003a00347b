/*
 * Gives tests a device whose database is real SQLite in memory, run by the same statement helpers
 * as the program's. File operations reject unless a test passes its own in `files`.
 */
import type { Database } from "@sqlite.org/sqlite-wasm";
import { type Device, host, useHost } from "../../core/host/host";
import { loadSqlite, runStatements, writeWhole } from "./sqlite";
import { extractQueries, isResultNeeded } from "./statements";

/**
 * Loaded once for the module; each call of `useDevice` then opens a separate database.
 */
const sqlite3 = await loadSqlite();

const missing = async () => {
  throw new Error("This device keeps a database alone.");
};

/** Puts a new phone with a real, empty database under the program. */
export function useDevice(files: Partial<Device> = {}): Database {
  const database = new sqlite3.oo1.DB(":memory:");
  const device: Device = {
    open: async () => {},
    async queryDatabase(text) {
      // Splits the text into statements first, as a plain query does not run as one unit.
      return runStatements(database, extractQueries(text), !isResultNeeded(text)).results;
    },
    writeDatabase: async (script) => writeWhole(sqlite3, database, script),
    downloadFiles: missing,
    readFiles: missing,
    extractZip: missing,
    deleteFiles: missing,
    deleteAllData: missing,
    availableStorageBytes: missing,
    ...files,
  };
  // Replaces only the device and keeps the rest of the current host.
  useHost({ ...host, device });
  return database;
}
