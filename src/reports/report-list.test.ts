import { flushSync } from "svelte";
import { beforeEach, expect, test, vi } from "vitest";
import { joinById, replace, ReportList, type ReportPage } from "./report-list.svelte";

type Row = { id: number; score?: number };

/** The server's pages; a test may take one away or hold its reply back. */
let pages: Record<number, ReportPage<Row> | undefined | Promise<ReportPage<Row>>>;
const ask = vi.fn(async (page: number) => pages[page]);

const rows = (from: number, to: number) =>
  Array.from({ length: to - from + 1 }, (_, index) => ({ id: from + index }));
const ids = (list: ReportList<Row>) => list.shown?.map(({ id }) => id);

beforeEach(() => {
  ask.mockClear();
  pages = {
    1: { rows: rows(1, 7), total_pages: 2 },
    2: { rows: [{ id: 7, score: 80 }, { id: 8 }], total_pages: 2 },
  };
});

test("more rows come in two steps, and a row of two pages is there once", async () => {
  const list = new ReportList(ask, { join: joinById });
  expect(list.shown).toBeUndefined();
  await list.load();
  expect(ids(list)).toEqual([1, 2, 3, 4, 5]);
  await list.showMore();
  expect(ids(list)).toHaveLength(7);
  expect(ask).toHaveBeenCalledTimes(1);
  await list.showMore();
  expect(ids(list)).toEqual([1, 2, 3, 4, 5, 6, 7, 8]);
  expect(list.shown?.[6].score).toBe(80);
  expect(list.hasMore).toBe(false);
});

test("a page that did not come can be asked for again", async () => {
  const list = new ReportList(ask);
  await list.load();
  await list.showMore();
  const second = pages[2];
  pages[2] = undefined;
  await list.showMore();
  expect([ids(list)?.length, list.hasMore]).toEqual([7, true]);
  pages[2] = second;
  await list.showMore();
  expect([ids(list)?.length, list.hasMore]).toEqual([9, false]);
});

test("five rows of a longer report lead on to its next page", async () => {
  pages[1] = { rows: rows(1, 5), total_pages: 2 };
  const list = new ReportList(ask, { join: replace });
  await list.load();
  expect(list.hasMore).toBe(true);
  await list.showMore();
  expect(ids(list)).toEqual([7, 8]);
});

test("a late page of the former choice adds nothing to the new one", async () => {
  const list = new ReportList(ask);
  await list.load();
  await list.showMore();
  let deliver: (page: ReportPage<Row>) => void = () => {};
  pages[2] = new Promise((resolve) => (deliver = resolve));
  const late = list.showMore();
  pages[1] = { rows: rows(20, 21), total_pages: 1 };
  await list.load();
  deliver({ rows: rows(8, 9), total_pages: 2 });
  await late;
  expect(ids(list)).toEqual([20, 21]);
});

test("a long list is there again as far as it was scrolled", async () => {
  pages[1] = { rows: rows(1, 100), total_pages: 1 };
  const list = new ReportList(ask, { firstRows: Infinity });
  await list.load();
  expect(list.drawn).toHaveLength(40);
  list.drawMore();
  const returned = new ReportList(ask);
  returned.state = { ...list.state, isOpen: true };
  expect(returned.drawn).toHaveLength(80);
  await list.load();
  expect(list.drawn).toHaveLength(40);
});

test("a list that was left is there at once, then with its newest figures", async () => {
  const list = new ReportList(ask, { join: joinById });
  await list.load();
  await list.showMore();
  await list.showMore();

  const returned = new ReportList(ask, { join: joinById });
  returned.state = JSON.parse(JSON.stringify(list.state));
  flushSync();
  expect(ids(returned)).toHaveLength(8);
  pages[1] = { rows: [{ id: 1, score: 100 }, ...rows(2, 7)], total_pages: 2 };
  const refreshing = returned.refresh();
  expect(ids(returned)).toHaveLength(8);
  await refreshing;
  expect([returned.shown?.[0].score, ids(returned)?.length]).toEqual([100, 8]);
});
