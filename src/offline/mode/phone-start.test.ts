import { get } from "svelte/store";
import { expect, test } from "vitest";
import {
  internetStore,
  routerStore,
  updateInternetStore,
  updateRouterStore,
} from "../../core/stores";
import { initializeMobileApp } from "./phone-start";

test("what an interrupted run has left over the page does not lock the next one", () => {
  updateInternetStore({ isShowOfflinePage: true });
  updateRouterStore({ showBlockingLoader: true });
  initializeMobileApp()();
  expect(get(internetStore).isShowOfflinePage).toBe(false);
  expect(get(routerStore).showBlockingLoader).toBe(false);
});
