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
  updateInternetStore({ isShowOfflinePage: true, isSyncInProgress: true });
  updateRouterStore({ showBlockingLoader: true, isShowResumePopup: true });
  initializeMobileApp()();
  expect(get(internetStore)).toMatchObject({ isShowOfflinePage: false, isSyncInProgress: false });
  expect(get(routerStore)).toEqual({ showBlockingLoader: false, isShowResumePopup: false });
});
