import { beforeEach, expect, test, vi } from "vitest";
import { render } from "vitest-browser-svelte";
import { page, userEvent } from "vitest/browser";
import { holdReplies } from "../../core/server/replies.fixture";
import { API_SERVICE } from "../../core/server/service";
import { filterStore } from "../../core/stores";
import Campus from "./Campus.svelte";

let server: ReturnType<typeof holdReplies>;
const list = (name: string) => ({ result: [{ id: 7, name }], total_pages: 4 });

async function answerNext(name: string) {
  const call = await server.next("superadmin/institutions");
  await call.reply(list(name));
  await expect.element(page.getByRole("rowheader", { name })).toBeVisible();
  return call.params;
}

beforeEach(async () => {
  await page.viewport(1280, 800);
  server = holdReplies();
  filterStore.set({});
});

test("whoever comes back finds the page under the filter; another filter begins anew", async () => {
  const first = render(Campus);
  expect(await answerNext("Newest")).toMatchObject({ name: "", order: "desc", page: 1 });

  const search = page.getByRole("textbox", { name: "Search" });
  await expect.element(search).not.toHaveAttribute("readonly");
  await search.fill("Her");
  await userEvent.keyboard("{Enter}");
  await answerNext("Herat");
  await page.getByRole("button", { name: "3", exact: true }).click();
  await answerNext("Herat III");
  await first.unmount();

  render(Campus);
  expect(await answerNext("Herat III")).toMatchObject({ name: "Her", page: 3 });
  await page.getByRole("button", { name: "Clear" }).click();
  expect(await answerNext("Newest")).toMatchObject({ name: "", order: "desc", page: 1 });
});

test("a page that is no longer there gives way to the last one", async () => {
  filterStore.set({ campusPagination: { page: 3, total_pages: 3, limit: 1 } });
  render(Campus);
  await (await server.next("superadmin/institutions")).reply({ result: [], total_pages: 1 });
  expect(await answerNext("Herat")).toMatchObject({ page: 1 });
});

test("where the server tells of no campus, there is none", async () => {
  render(Campus);
  await (await server.next("superadmin/institutions")).reply({ result: null });
  await expect.element(page.getByText("No data found")).toBeVisible();
});

test("a campus that comes twice is there once", async () => {
  render(Campus);
  const [herat] = list("Herat").result;
  await (await server.next("superadmin/institutions")).reply({ result: [herat, herat] });
  await expect.element(page.getByRole("rowheader")).toHaveTextContent("Herat");
});

test("a refused page is no empty list, and is asked for again", async () => {
  render(Campus);
  await (await server.next("superadmin/institutions")).reply({}, -1);
  await page.getByRole("button", { name: "Retry" }).click();
  await answerNext("Herat");

  await page.getByRole("button", { name: "Next" }).click();
  await (await server.next("superadmin/institutions")).reply({}, 1);
  await expect.element(page.getByRole("rowheader", { name: "Herat" })).toBeVisible();
  await expect.element(page.getByRole("button", { name: "1" })).toHaveAttribute("aria-current");
});

test("whoever turns a page without a line hears of it", async () => {
  render(Campus);
  await answerNext("Herat");
  vi.spyOn(API_SERVICE, "request").mockRejectedValueOnce(new Error("No reply came."));
  vi.spyOn(navigator, "onLine", "get").mockReturnValue(false);
  await page.getByRole("button", { name: "Next" }).click();
  await expect.element(page.getByText("Unable to connect to the server")).toBeVisible();
});

test("a campus that gives no token leaves no window behind", async () => {
  const opened = { close: vi.fn(), location: { replace: vi.fn() } };
  vi.spyOn(window, "open").mockReturnValue(opened as unknown as Window);
  render(Campus);
  await answerNext("Herat");
  await page.getByRole("button", { name: "Open Herat" }).click();
  await (await server.next("superadmin/jwt/campusadmin")).reply({}, -1);
  expect(opened.close).toHaveBeenCalled();
  expect(opened.location.replace).not.toHaveBeenCalled();
});
