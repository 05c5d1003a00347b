import { get } from "svelte/store";
import type { Id } from "../core/records";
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

/**
 * Every language has a class for the entrance tests; the pages find the learner's in the context. The
 * former one serves when there is no answer. Without `isOpen`, the open page may be about another
 * class, and stays so.
 */
export async function enterTestClass(isOpen = true): Promise<void> {
  const classes = await askForRows("learner_simulation_classes");
  if (!classes) return;
  const [own] = classes;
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
