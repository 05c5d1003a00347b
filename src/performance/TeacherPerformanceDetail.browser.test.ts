/*
 * Follows a principal from choosing a class to the page made for paper, where the name of the
 * chosen class must still be readable.
 */
import { expect, test, vi } from "vitest";
import { render } from "vitest-browser-svelte";
import { page } from "vitest/browser";
import { holdReplies } from "../core/server/replies.fixture";
import { routerStore, userStore } from "../core/stores";
import TeacherPerformanceDetail from "./TeacherPerformanceDetail.svelte";

// No file is made here, since the test is about what the paper shows.
vi.mock("../reports/pdf", () => ({ savePdf: vi.fn() }));

test("on paper a principal still reads which class the report is about", async () => {
  const server = holdReplies();
  userStore.set({ active_role: "principal", auth_token: "T" });
  routerStore.set({ user_detail_user_id: 7, user_detail_full_name: "Zarmina" });
  const room = (id: number, alias: string) => ({ id, alias });

  render(TeacherPerformanceDetail);
  await (
    await server.next("principal/v2/user/classes")
  ).reply([room(501, "Science 7 A"), room(502, "Art 7 A")]);
  await page.getByRole("combobox", { name: "Classes" }).click();
  await page.getByRole("option", { name: "Art 7 A" }).click();
  // This summary was asked for before the choice; it is taken off first so that the next one is
  // that of class 502.
  await server.next("learner/class/summary");
  expect((await server.next("learner/class/summary")).params.class_id).toBe(502);
  await page.getByRole("button", { name: "Download as PDF" }).click();
  // Return shows that the paper view is up; before that, the name could be found in the class box
  // itself.
  await expect.element(page.getByRole("button", { name: "Return" })).toBeVisible();
  await expect.element(page.getByText("Art 7 A")).toBeVisible();
});
