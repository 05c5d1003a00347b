import { get } from "svelte/store";
import { path } from "../../core/router";
import { Enum_Routs } from "../../core/routes";
import { updateInternetStore } from "../../core/stores";

/** What a phone's pages hear of a synchronisation. */

export const startSyncLoader = () => updateInternetStore({ isSyncInProgress: true });
export const closeSyncLoader = () => updateInternetStore({ isSyncInProgress: false });

const SHOWING_PROGRESS: readonly string[] = [
  Enum_Routs.LEARNER_PERFORMANCE.link,
  Enum_Routs.LEARNER_CLASSES.link,
];

/** Lets the open page load again, if it shows a learner's progress. */
export const refreshPerformancePage = () =>
  updateInternetStore({ isRefreshPage: SHOWING_PROGRESS.includes(get(path)) });
