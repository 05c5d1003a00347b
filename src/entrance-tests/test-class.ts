import type { Id } from "../core/records";
import { callWebAPI } from "../core/server/api";
import { updateRouterStore } from "../core/stores";

declare module "../core/server/api" {
  interface Operations {
    learner_simulation_classes: {
      sends: object;
      gives: { cms_course_id: Id | null; class_id: Id | null }[];
    };
  }
}

/** Every language has a class for the entrance tests; the pages find the learner's in the context. */
export async function enterTestClass(): Promise<void> {
  const { data } = await callWebAPI("learner_simulation_classes");
  const own = data?.[0];
  updateRouterStore({ cms_course_id: own?.cms_course_id || 0, class_id: own?.class_id || 0 });
}
