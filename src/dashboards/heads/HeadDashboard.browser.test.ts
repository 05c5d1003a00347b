/*
 * Renders the dashboard of a network's head in a browser and answers its requests by hand, so the
 * test decides what each part of the page receives. First all parts fail together, then after a
 * retry they get different answers.
 */
import { expect, test } from "vitest";
import { render } from "vitest-browser-svelte";
import { page } from "vitest/browser";
import { holdReplies } from "../../core/server/replies.fixture";
import { filterStore, userStore } from "../../core/stores";
import HeadDashboard from "./HeadDashboard.svelte";

/**
 * The order matters, as the second round picks its answers by index.
 */
const PARTS = ["summary", "months/performancetrends", "subjects/performance"];

test("a page of which nothing came says so once; schools without results get no curve", async () => {
  const server = holdReplies();
  userStore.set({ active_role: "networkhead", auth_token: "T" });
  filterStore.set({});
  render(HeadDashboard);
  const part = (path: string) => server.next(`networkhead/dashboard/${path}`);
  for (const path of PARTS) await (await part(path)).reply({}, 1);
  const retry = page.getByRole("button", { name: "Retry" });
  // A locator must match a single element, so this also fails if each part showed a button of its
  // own.
  await expect.element(retry).toBeVisible();
  await retry.click();

  // Now each speaks for itself.
  await (await part(PARTS[0])).reply({ result: { total_schools: 40 } });
  // An empty list is an answer, not a failure: it leads to "No data found", while the part refused
  // next brings the button back.
  await (await part(PARTS[1])).reply({ result: [] });
  await (await part(PARTS[2])).reply({}, 1);
  await (await server.next("networkhead/monthsdropdown")).reply({ result: ["2026-12"] });
  await expect.element(page.getByText("40")).toBeVisible();
  await expect.element(page.getByText("No data found")).toBeVisible();
  await expect.element(retry).toBeVisible();
});
