import { get } from "svelte/store";
import type { Id } from "../core/records";
import { path } from "../core/router";
import { Enum_Routs } from "../core/routes";
import { askForRows } from "../core/server/ask";
import { routerStore, updateRouterStore } from "../core/stores";

declare module "../core/server/api" {
  interface Operations {
    learner_simulation_classes: {
      sends: object;
      gives: { cms_course_id: Id | null; class_id: Id | null }[];
    };
  }
}

export const isTestPage = () => get(path).startsWith(Enum_Routs.LEARNER_TOLLAN_SIMULATION.link);

/**
 * Every language has a class for the entrance tests; the pages find the learner's in the context. The
 * former one serves when there is no answer. `isTesting` says whether the open page is about them: on
 * any other page another class may be open, also when the answer comes late.
 */
export async function enterTestClass(isTesting = true): Promise<void> {
  const page = get(path);
  const classes = await askForRows("learner_simulation_classes");
  if (!classes) return;
  const [own] = classes;
  const isOpen = get(path) === page ? isTesting : isTestPage();
  updateRouterStore({
    cms_course_id: own?.cms_course_id || 0,
    ...(isOpen && { class_id: own?.class_id || 0 }),
  });
}

/** The course of the learner's tests, 0 without one; nothing while nobody knows. */
export async function findTestCourse(): Promise<Id | undefined> {
  if (get(routerStore).cms_course_id === undefined) await enterTestClass();
  return get(routerStore).cms_course_id;
}
