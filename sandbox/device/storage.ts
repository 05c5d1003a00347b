/*
 * Opens an in-memory SQLite database and a fresh temporary folder, and returns functions that
 * share both through their closure. Queries go to the database, while the file channels turn each
 * address into a path with `place` before they touch the disk. `delete-all-data` puts a new
 * database into the shared variable, so code here must read `database` at each call and not keep
 * the handle. Each call of `openStorage` has its own state, so callers that need the same data
 * must share one result.
 */
import type { Database } from "@sqlite.org/sqlite-wasm";
import { mkdtempSync } from "node:fs";
import { mkdir, readFile, rm, writeFile } from "node:fs/promises";
import { tmpdir } from "node:os";
import { dirname, join, resolve, sep } from "node:path";
import { Uint8ArrayWriter } from "@zip.js/zip.js";
import type { StoredFile } from "../../src/core/host/host";
import { unpack } from "../../src/hosts/package";
import { contentOf } from "../answers/downloads";
import { modules } from "../courses";
import { insertion } from "../../src/offline/database/put-query";
import type { TableName } from "../../src/offline/database/schema";
import { loadSqlite, writeWhole } from "../../src/offline/database/sqlite";

/**
 * What a desktop shell and a classroom server keep: a database and folders of files. It begins
 * empty with every start, as the demo school does.
 */
export async function openStorage() {
  const sqlite3 = await loadSqlite();
  const folder = mkdtempSync(join(tmpdir(), "demo-device-"));
  let database: Database = new sqlite3.oo1.DB(":memory:");

  /** A file inside the folder; an address that leads out of it names nothing. */
  function place(...path: string[]): string {
    const file = resolve(folder, ...path);
    // The separator matters: without it, a sibling folder whose name merely begins like this one
    // would pass. The folder itself is refused, too.
    if (!file.startsWith(folder + sep)) throw new Error("There is no such file.");
    return file;
  }
  async function store(file: string, content: Uint8Array) {
    // Names may hold folders, as `opened/5/index.html` does. This also makes the root again after
    // `delete-all-data` has removed it.
    await mkdir(dirname(file), { recursive: true });
    await writeFile(file, content);
  }

  return {
    place,
    /** As a classroom server does it, at which several people write. */
    write: (script: string) => writeWhole(sqlite3, database, script),

    /** The shell's answers, by the names of its channels. */
    channels: {
      "query-database"(text: string, isResultNeeded: boolean) {
        if (isResultNeeded) {
          return database.exec({ sql: text, rowMode: "object", returnValue: "resultRows" });
        }
        // This call reports failure by its code, so the error is thrown by hand. Statements before
        // the failing one keep their effect unless the script opened a transaction.
        const code = sqlite3.capi.sqlite3_exec(database, text, 0, 0, 0);
        if (code) throw new Error(sqlite3.capi.sqlite3_errmsg(database));
        return [];
      },
      async "write-files"(files: Required<StoredFile>[]) {
        for (const { guid, data } of files) await store(place("data", guid), data);
        return files.map(({ guid, url }) => ({ guid, url }));
      },
      "read-files": (files: StoredFile[]) =>
        Promise.all(
          files.map(async ({ guid }) => new Uint8Array(await readFile(place("data", guid)))),
        ),
      async "extract-zip"(archive: Uint8Array<ArrayBuffer>, name: string) {
        // `players/x` stays as it is, while `opened/5` becomes `data/opened/5`; with the page
        // `index.html` the answer is `C:\device\data\opened\5\index.html`.
        const path = name.startsWith("players/") ? name : `data/${name}`;
        // Clears an earlier extraction, whose files would otherwise remain among the new ones;
        // `force` accepts that there is none.
        await rm(place(path), { recursive: true, force: true });
        const page = await unpack(new Blob([archive]), async (file, entry) =>
          store(place(path, file), await entry.getData(new Uint8ArrayWriter())),
        );
        return page && `C:\\device\\${path}/${page}`.replaceAll("/", "\\");
      },
      async "delete-files"(guids: string[]) {
        for (const guid of guids) await rm(place("data", guid));
      },
      /** The package has the tests of the science course. */
      "restore-package"() {
        const tests = modules.filter(
          ({ cms_course_id, content_type }) =>
            cms_course_id === 71 && content_type === "assessment",
        );
        const { content_assessments, content, skills_content } = contentOf(tests, "");
        // The keys serve as table names below, hence `content` goes under `cms_content`.
        const rows = Object.entries({ content_assessments, cms_content: content, skills_content });
        database.exec(`INSERT OR REPLACE INTO content_download (cms_course_id, content_types, content_ids)
          VALUES (71, 'assessment', '');
          ${rows
            .flatMap(([table, list]) => list.map((row) => insertion(table as TableName, row)))
            .join("\n")}`);
      },
      async "delete-all-data"() {
        database.close();
        database = new sqlite3.oo1.DB(":memory:");
        await rm(folder, { recursive: true, force: true });
      },
    },
  };
}
