import { expect, test } from "vitest";
import { render } from "vitest-browser-svelte";
import { page } from "vitest/browser";
import type { ModuleRecord } from "../core/records";
import { userStore } from "../core/stores";
import ModuleCard from "./ModuleCard.svelte";

const own = "/content/play?id=1";
const foreign = "https://elsewhere.test/play?id=1";

test.each<[string, ModuleRecord, string | null]>([
  [
    "teacher",
    { content_type: "ASSESSMENT", AbsoluteContentURL: own },
    `${own}&isLmsPlayer=1&is_preview=1&auth_token=T`,
  ],
  // Anybody may have stored that address.
  [
    "teacher",
    { content_type: "ASSESSMENT", AbsoluteContentURL: foreign },
    `${foreign}&isLmsPlayer=1&is_preview=1`,
  ],
  [
    "teacher",
    { content_type: "ASSESSMENT", launch_url: "elsewhere.test/?from=https://x" },
    "https://elsewhere.test/?from=https://x&isLmsPlayer=1&is_preview=1",
  ],
  ["learner", { content_type: "VIDEO", launch_url: own }, `${own}&user_id=7`],
  ["learner", { content_type: "assessment", launch_url: own }, `${own}&user_id=7`],
  [
    "teacher",
    { content_type: "LINK", direct_url: "<IFRAME src='https://a.test/x'></IFRAME>" },
    "https://a.test/x",
  ],
  ["teacher", { content_type: "LINK", direct_url: "javascript:alert(1)" }, null],
  ["teacher", { content_type: "DOCUMENT" }, null],
])("for a %s, %j opens %s", (active_role, item, address) => {
  userStore.set({ user_id: 7, auth_token: "T", active_role });
  render(ModuleCard, { item: { title: "Leaf", ...item } });
  expect(document.querySelector("a")!.getAttribute("href")).toBe(address);
});

test("a card is called by what people know, and taken away without being opened", async () => {
  let removed = 0;
  const item = { content_type: "video", title: "v-17.mp4", module_alias: "How leaves breathe" };
  render(ModuleCard, { item, onremove: () => removed++ });
  await expect.element(page.getByText("How leaves breathe")).toBeVisible();
  await page.getByRole("button", { name: "Remove" }).click();
  expect(removed).toBe(1);
});
