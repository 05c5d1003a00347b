import { get } from "svelte/store";
import { expect, test } from "vitest";
import { internetStore, updateInternetStore } from "../../core/stores";
import { checkAndroidVersionAndUpdate, isNewer } from "./app-update";

test.each([
  ["1.10", "1.9", true],
  ["1.2.0", "1.2", false],
  ["1.2", "1.2.1", false],
  ["2", "1.9.9", true],
])("%s is newer than %s: %s", (version, installed, newer) => {
  expect(isNewer(version, installed)).toBe(newer);
});

test("an app that was updated asks for no update", async () => {
  updateInternetStore({ isAndroidAppUpdate: true });
  await checkAndroidVersionAndUpdate();
  expect(get(internetStore).isAndroidAppUpdate).toBe(false);
});
