import { expect, test } from "vitest";
import type { NavigationContext } from "../../core/records";
import { firstTab, openTab, prepareClassTabs, type TabRules } from "./class-tabs";

const learner: TabRules = {
  isTeacher: false,
  isB2C: false,
  isOffline: false,
  isPhone: false,
  hasCourse: true,
  hasAssignments: true,
  hasDiscussion: true,
  isPostWaiting: false,
};
const teacher = { ...learner, isTeacher: true };
const returning = { isLessonPlayer: true, selectedTab: 2 };

test.each<[string, TabRules, NavigationContext, number[], number | undefined]>([
  ["a learner starts with the discussion", learner, {}, [0, 1, 2], 0],
  ["a teacher on the tab last used", teacher, { selectedTab: 4 }, [0, 1, 2, 3, 4], 4],
  ["no course, no lessons", { ...learner, hasCourse: false }, { selectedTab: 1 }, [0, 2], 0],
  ["no discussion", { ...learner, hasDiscussion: false }, { selectedTab: 2 }, [1, 2], 1],
  ["neither", { ...learner, hasDiscussion: false, hasCourse: false }, {}, [2], 2],
  ["back from the player", learner, returning, [0, 1, 2], 1],
  ["back from the downloads", learner, { ...returning, isFromDownloads: true }, [0, 1, 2], 2],
  ["a teacher keeps the tab", teacher, returning, [0, 1, 2, 3, 4], 2],
  ["a learner who chose the subject", { ...learner, isB2C: true }, {}, [0, 1, 2], 1],
  ["with a post to see", { ...learner, isB2C: true, isPostWaiting: true }, {}, [0, 1, 2], 0],
  ["on the phone", { ...learner, isB2C: true, isPhone: true }, { selectedTab: 2 }, [0, 1, 2], 2],
  ["their teacher", { ...teacher, isB2C: true }, { selectedTab: 3 }, [0, 1, 2, 3], 0],
  ["who comes back from a lesson", { ...teacher, isB2C: true }, returning, [0, 1, 2, 3], 2],
  ["without assignments", { ...teacher, isB2C: true, hasAssignments: false }, {}, [0], 0],
  ["a hidden first choice", { ...teacher, isB2C: true, hasDiscussion: false }, {}, [1, 2, 3], 1],
  ["offline there are only lessons", { ...teacher, isOffline: true }, { selectedTab: 3 }, [1], 1],
])("%s", (_, rules, context, tabs, opened) => {
  expect(prepareClassTabs(rules)).toEqual(tabs);
  expect(openTab(tabs, firstTab(rules, context))).toBe(opened);
});
