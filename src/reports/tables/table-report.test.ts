import { expect, test, vi } from "vitest";
import type { ReportRow } from "./rows";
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

test.each([
  ["learners", "user_id"],
  ["schools", "institution_id"],
] as const)("%s that fell to the next page meanwhile are there once", async (kind, id) => {
  const pages = [
    [{ [id]: 1 }, { [id]: 2, graded: 80 }],
    [{ [id]: 2, graded: 79 }, { [id]: 3 }],
  ] as ReportRow[][];
  const report = new TableReport(kind, async ({ page }) => ({
    rows: pages[page - 1],
    total_pages: 2,
  }));
  await report.list.load();
  await report.list.showMore();
  expect(report.list.shown).toEqual([{ [id]: 1 }, { [id]: 2, graded: 79 }, { [id]: 3 }]);
});
