import { page, userEvent } from "vitest/browser";
import { expect, test, vi } from "vitest";
import { render } from "vitest-browser-svelte";
import PrincipalTable from "./PrincipalTable.svelte";
import { type AskedRows, TableReport } from "./table-report.svelte";

const people = Array.from({ length: 8 }, (_, index) => ({
  user_id: index,
  full_name: `Person ${index}`,
}));

test("rows are asked for by name and order, and only when that changes", async () => {
  const ask = vi.fn((asked: AskedRows) => Promise.resolve({ rows: people, total_pages: 2, asked }));
  const report = new TableReport("teachers", ask, { isOrderKept: true });
  report.load();
  render(PrincipalTable, { report });
  const rows = page.getByRole("rowheader");
  await expect.element(rows.first()).toBeVisible();
  expect(rows.all()).toHaveLength(5);
  await page.getByRole("button", { name: "Show more" }).click();
  await expect.poll(() => rows.all()).toHaveLength(8);
  expect(ask).toHaveBeenCalledOnce();

  const field = page.getByPlaceholder("Search a teacher...");
  await expect.element(field).not.toHaveAttribute("readonly");
  await field.fill("mina");
  expect(ask).toHaveBeenCalledOnce();
  await userEvent.keyboard("{Enter}");
  expect(ask).toHaveBeenLastCalledWith({ page: 1, name: "mina", sort_by: "lessons_avg_accuracy " });
  await field.fill("");
  await expect.poll(() => ask.mock.lastCall?.[0].name).toBe("");

  const sort = async (name: string) => {
    await page.getByRole("combobox").click();
    await page.getByRole("option", { name }).click();
  };
  await sort("Avg. Lesson Score");
  expect(ask).toHaveBeenCalledTimes(3);
  await sort("Graded");
  expect(ask.mock.lastCall?.[0].sort_by).toBe("graded");
  const later = new TableReport("teachers", ask, { isOrderKept: true });
  expect(later.sort_by).toBe("graded");
  // Whoever asked for all rows once goes on seeing them.
  await expect.poll(() => rows.all()).toHaveLength(8);
});
