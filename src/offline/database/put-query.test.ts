/*
 * Checks the scripts of `generatePutQuery`, once as text and otherwise by writing them to a real
 * database in memory. The table must exist there, since its columns decide which keys are used.
 */
import type { Database } from "@sqlite.org/sqlite-wasm";
import { beforeEach, expect, test, vi } from "vitest";
import { dbConn } from "./connection";
import { useDevice } from "./device.fixture";
import { generatePutQuery } from "./put-query";

let database: Database;
beforeEach(() => void (database = useDevice()));

test("a text cannot leave its place in the script", async () => {
  const row = { url: "a'b", guid: "x" };
  // `url` is the first key and so identifies the row. The INSERT acts only if no such row exists;
  // the UPDATE then sets the remaining columns.
  expect(await generatePutQuery([row], "files")).toBe(
    " INSERT INTO files (url, guid) SELECT 'a''b', 'x'" +
      " WHERE NOT EXISTS(select url from files where url='a''b') ;\n" +
      " Update files set guid='x' where url='a''b' ;\n",
  );
});

test("a field that the table lacks is told and left out", async () => {
  const warn = vi.spyOn(console, "warn").mockImplementation(() => {});
  await dbConn.write(await generatePutQuery([{ id: 7, colour: "red", title: "A" }], "classes"));
  expect(database.selectObjects("SELECT id, title FROM classes")).toEqual([{ id: 7, title: "A" }]);
  expect(warn.mock.lastCall?.[0]).toContain("Missing keys: colour");
});

test("only an older row changes, and its files are then fetched anew", async () => {
  // Puts the same id 7 each time, so only date and title differ between the calls.
  const put = async (updated_on: string, title: string) => {
    const options = { date_column_name: "updated_on", is_ready: true };
    const row = { id: 7, title, updated_on };
    await dbConn.write(await generatePutQuery([row], "content_generic", options));
    return database.selectArray("SELECT title, is_ready, client_retries FROM content_generic");
  };
  expect(await put("2026-05-02 08:00:00", "first")).toEqual(["first", 0, 0]);
  // Stands for a row whose files have arrived after two retries. An equal date is not older and
  // leaves 1 and 2 alone; a day later both go back to 0.
  database.exec("UPDATE content_generic SET is_ready = 1, client_retries = 2");
  expect(await put("2026-05-02 08:00:00", "same")).toEqual(["first", 1, 2]);
  expect(await put("2026-05-03 08:00:00", "newer")).toEqual(["newer", 0, 0]);
});
