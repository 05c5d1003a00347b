import { isOnHalvexHost } from "../core/editions";
import type { TextKey } from "../core/language";
import { isHalvexApp } from "../core/settings";

export const OVERVIEW = 0;
export const CLASSWISE = 1;

/** The text keys of the tabs; learners who chose their subjects themselves don't speak of classes. */
export function getPerformanceTabs(isB2CLearner: boolean): { id: number; key: TextKey }[] {
  const bySubject = isOnHalvexHost() || isHalvexApp ? "topicwise" : "subjectwise";
  return [
    { id: OVERVIEW, key: "overview" },
    { id: CLASSWISE, key: isB2CLearner ? bySubject : "classwise" },
  ];
}
