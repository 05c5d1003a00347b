/*
 * Checks that a name being typed does not leak into further pages of a search already made: page 2
 * still asks with the empty name, and only a new load takes "mina" and starts again at page 1.
 */
import { expect, test, vi } from "vitest";
import { type AskedRows, TableReport } from "./table-report.svelte";

test("further rows are those of the same search, whatever is being typed", async () => {
  const rows = [{ user_id: 1 }];
  const ask = vi.fn((asked: AskedRows) => Promise.resolve({ rows, total_pages: 3, asked }));
  const report = new TableReport("teachers", ask);
  report.load();
  await vi.waitFor(() => expect(report.list.isThere).toBe(true));
  report.name = "mina";
  await report.list.showMore();
  expect(ask.mock.lastCall?.[0]).toMatchObject({ page: 2, name: "" });
  report.load();
  expect(ask.mock.lastCall?.[0]).toMatchObject({ page: 1, name: "mina" });
});
