import {
  ASSIGNMENTS,
  DISCUSSION,
  LEARNERS,
  LESSONS,
  PERFORMANCE,
} from "../../class-list/class-list";
import { isMobileSupportedAppEnvironment } from "../../core/editions";
import type { NavigationContext } from "../../core/records";

/** The tabs of the class home: who gets which, and which one opens first. */

/** What the tabs depend on. */
export type TabRules = {
  isTeacher: boolean;
  isB2C: boolean;
  /** The device's database answers: it knows nothing but lessons. */
  isOffline: boolean;
  isPhone: boolean;
  hasCourse: boolean;
  hasAssignments: boolean;
  hasDiscussion: boolean;
  /** A post that was asked for is to be shown. */
  isPostWaiting: boolean;
};

/** The ids of the tabs, in their order. */
export function prepareClassTabs(rules: TabRules): number[] {
  const { isTeacher, isB2C, isOffline, hasCourse, hasAssignments, hasDiscussion } = rules;
  if (isOffline) return [LESSONS];
  const teacherTabs =
    isB2C && !isMobileSupportedAppEnvironment()
      ? [DISCUSSION, ...(hasAssignments ? [LESSONS, ASSIGNMENTS, PERFORMANCE] : [])]
      : [DISCUSSION, LESSONS, ASSIGNMENTS, PERFORMANCE, LEARNERS];
  const tabs = isTeacher ? teacherTabs : [DISCUSSION, LESSONS, ASSIGNMENTS];
  const missing = [
    !hasDiscussion && DISCUSSION,
    !hasCourse && LESSONS,
    !hasAssignments && ASSIGNMENTS,
  ];
  return tabs.filter((tab) => !missing.includes(tab));
}

/** The chosen tab, or the first one when the person doesn't have it. */
export function openTab(tabs: number[], chosen = DISCUSSION): number | undefined {
  return tabs.includes(chosen) ? chosen : tabs[0];
}

/** Which tab the home of a class opens on. */
export function firstTab(rules: TabRules, context: NavigationContext): number {
  const { isTeacher, isB2C, isPhone, hasCourse, hasDiscussion, isPostWaiting } = rules;
  const { selectedTab = DISCUSSION, isFromDownloads, isLessonPlayer } = context;
  // Whoever left the class for a while comes back to where they were.
  if (isFromDownloads) return selectedTab;
  if (isLessonPlayer) return isTeacher ? selectedTab : LESSONS;

  if (isB2C && !isPhone) {
    return isTeacher || !hasCourse || isPostWaiting ? DISCUSSION : LESSONS;
  }
  if (!hasDiscussion) return hasCourse ? LESSONS : ASSIGNMENTS;
  return selectedTab;
}
