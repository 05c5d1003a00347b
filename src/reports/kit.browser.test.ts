import { page } from "vitest/browser";
import { afterEach, expect, test, vi } from "vitest";
import { render } from "vitest-browser-svelte";
import { type Host, useHost } from "../core/host/host";
import { updateUserStore } from "../core/stores";
import { rightToLeft } from "../core/values/markup";
// Loaded on demand, which takes a busy machine its time.
import "../core/content/formulas";
import Chart from "./Chart.svelte";
import { layOnSheet } from "./page-picture";
import { keepPageState, takePageState } from "./page-state";
import { savePdf } from "./pdf";
import PerformanceTable, { type Column } from "./PerformanceTable.svelte";
import QuestionList from "./QuestionList.svelte";
import RangeSelect from "./RangeSelect.svelte";
import { periodOf } from "./ranges";

afterEach(() => rightToLeft(false));

type Lesson = { name: string; completion: number };
const columns: Column<Lesson>[] = [
  { title: "completed_lessons", value: ({ name }) => name },
  { title: "completion", value: ({ completion }) => completion, isProgress: true },
];

test("a row opens what it is about and shows how far it is", async () => {
  const clicked = vi.fn();
  const rows = [
    { name: "Cells", completion: 100 },
    { name: "Leaves", completion: 45.5 },
  ];
  render(PerformanceTable<Lesson>, { columns, rows, clicked });
  await expect.element(page.getByRole("img", { name: "Completed" })).toBeVisible();
  await expect.element(page.getByRole("img", { name: "46%" })).toBeVisible();
  await page.getByRole("button", { name: "Leaves" }).click();
  expect(clicked).toHaveBeenCalledExactlyOnceWith(rows[1]);
});

test("a chart says its values as a table and shows the one that is pressed", async () => {
  rightToLeft(true);
  const { container } = render(Chart, {
    title: "Time spent",
    labels: ["Mon", "Tue", "Wed"],
    values: [1, 2, 3],
    format: (value) => `${value} h`,
  });
  await expect.element(page.getByRole("table", { name: "Time spent" })).toHaveTextContent("Tue2 h");
  const bars = container.getElementsByClassName("ct-bar");
  await expect.poll(() => bars.length).toBe(3);
  // The newest stands where a line ends.
  const { left, top } = bars[0].getBoundingClientRect();
  const drawing = container.querySelector(".drawing")!;
  drawing.dispatchEvent(
    new PointerEvent("pointermove", { bubbles: true, clientX: left, clientY: top }),
  );
  await expect.element(page.getByText("Wed 3 h")).toBeVisible();
});

test("questions show their formulas and what was chosen", async () => {
  const questions = [
    {
      question_id: 1,
      question: String.raw`Name \(\ce{H2O}\)`,
      selected_option: "<b>Water</b><img src=x onerror=alert(1)>",
      is_correct: true,
      user_response: 3,
    },
    { question_id: 2, question: "What is left?" },
  ];
  const { container } = render(QuestionList, { questions });
  await expect.poll(() => container.querySelector(".katex .mord")).not.toBeNull();
  await expect.element(page.getByText("Water")).toBeVisible();
  expect(container.querySelector("[onerror]")).toBeNull();
  await expect.element(page.getByText("C", { exact: true })).toBeVisible();
  await expect.element(page.getByText("Question Skipped")).toBeVisible();
});

test("dates of one's own count only in their order", async () => {
  const onevent = vi.fn();
  const range = { selectedWeek: "custom", start_date: "2024-03-09", end_date: "2024-03-01" };
  const { rerender } = render(RangeSelect, { range, onevent });
  const apply = async () => {
    await page.getByRole("combobox").click();
    await page.getByRole("option", { name: "Custom" }).click();
    await page.getByRole("button", { name: "Apply" }).click();
  };
  await apply();
  await expect.element(page.getByRole("dialog")).toBeVisible();
  expect(onevent).not.toHaveBeenCalled();
  await page.getByRole("dialog").getByRole("button", { name: "Close" }).click();
  await rerender({ range: { ...range, end_date: "2024-03-10" } });
  await apply();
  expect(onevent.mock.calls[0][0].detail).toEqual({ ...range, end_date: "2024-03-10" });
  await page.getByRole("combobox").click();
  await page.getByRole("option", { name: "Last 7 days" }).click();
  expect(onevent.mock.calls[1][0].detail).toEqual({
    selectedWeek: "6 days",
    ...periodOf("6 days"),
  });
});

test("a long report becomes pages, and no row is cut", async () => {
  const save = vi.fn(async (_content: Blob, name: string) => name);
  useHost({ save } as Partial<Host> as Host);
  const rows = Array.from({ length: 30 }, (_, index) => ({ name: `${index}`, completion: 0 }));
  const { container } = render(PerformanceTable<Lesson>, { columns, rows });
  await savePdf(container, "Report.pdf", { width: 1000 });
  expect(save).toHaveBeenCalledExactlyOnceWith(expect.any(Blob), "Report.pdf");

  const file = new TextDecoder("latin1").decode(await save.mock.calls[0][0].arrayBuffer());
  const table = Number(/startxref\n(\d+)/.exec(file)?.[1]);
  const [, ...starts] = file.slice(table).match(/^\d{10}/gm) ?? [];
  starts.forEach((start, index) =>
    expect(file.slice(Number(start))).toMatch(new RegExp(`^${index + 1} 0 obj`)),
  );
  expect(file.match(/\/Type\/Page\//g)?.length).toBeGreaterThan(1);

  // The pages end where the sheet says, so its rows must be as tall as they are drawn.
  const frame = await layOnSheet(container);
  const tableOf = (root: ParentNode) => root.querySelector("table")!.offsetHeight;
  expect(tableOf(frame.contentDocument!)).toBe(tableOf(container));
  frame.remove();
});

test("the head of a table stands on the page of its rows", async () => {
  const save = vi.fn(async (_content: Blob, name: string) => name);
  useHost({ save } as Partial<Host> as Host);
  const { container } = render(PerformanceTable<Lesson>, {
    columns,
    rows: [{ name: "Cells", completion: 0 }],
  });
  // A page is 706 pixels high: the head alone would fit below.
  const above = document.createElement("div");
  above.style.blockSize = "630px";
  container.prepend(above);
  await savePdf(container, "Report.pdf", { width: 1000 });
  const file = await save.mock.calls[0][0].text();
  const [first] = [...file.matchAll(/\/Height (\d+)/g)].map(([, height]) => Number(height) / 2);
  expect(first).toBeGreaterThan(630);
  expect(first).toBeLessThan(670);
});

test("a report that somebody has left is not shown to the next person", () => {
  updateUserStore({ user_id: 1 });
  keepPageState("of the first");
  updateUserStore({ user_id: 2 });
  expect(takePageState()).toBeUndefined();
  updateUserStore({ user_id: 1 });
  expect(takePageState()).toBe("of the first");
});

test("of a list and of what was opened from it, each is found again once", () => {
  const open = (address: string) => history.replaceState(null, "", address);
  open("/principal/students");
  keepPageState("the list");
  open("/principal/performance/detail");
  keepPageState("a learner");
  expect(takePageState()).toBe("a learner");
  open("/principal/students");
  expect([takePageState(), takePageState()]).toEqual(["the list", undefined]);
});
