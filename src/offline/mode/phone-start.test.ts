import { get } from "svelte/store";
import { expect, test } from "vitest";
import {
  internetStore,
  routerStore,
  updateInternetStore,
  updateRouterStore,
} from "../../core/stores";
import { initializeMobileApp } from "./phone-start";

test("what a cut-off run was in the middle of does not lock the next one", () => {
  const states = ["isShowOfflinePage", "isSyncInProgress", "isShowInternetChangePopup"];
  const all = (value: boolean) => Object.fromEntries(states.map((state) => [state, value]));
  updateInternetStore(all(true));
  updateRouterStore({ showBlockingLoader: true, isShowResumePopup: true });
  initializeMobileApp()();
  expect(get(internetStore)).toMatchObject(all(false));
  expect(get(routerStore)).toEqual({ showBlockingLoader: false, isShowResumePopup: false });
});
