/*
 * Renders four detail pages for a signed-in user with nothing chosen, and checks that each one
 * moves to the page where a choice can be made.
 */
import { expect, test } from "vitest";
import { render } from "vitest-browser-svelte";
import { holdReplies } from "../core/server/replies.fixture";
import { routerStore, userStore } from "../core/stores";
import PerformanceDetail from "../performance/PerformanceDetail.svelte";
import TeacherPerformanceDetail from "../performance/TeacherPerformanceDetail.svelte";
import HeadSubject from "./heads/HeadSubject.svelte";
import PrincipalSubjectSpecific from "./principal/PrincipalSubjectSpecific.svelte";

test.each([
  ["a person", PerformanceDetail, "principal", "/principal/students"],
  ["a learner in a class", TeacherPerformanceDetail, "teacher", "/teacher/classes"],
  ["a subject of the school", PrincipalSubjectSpecific, "principal", "/principal/dashboard"],
  ["a subject of the region", HeadSubject, "regionhead", "/regionhead/dashboard"],
])("the page of %s leads to where one is chosen", (_, Page, active_role, address) => {
  holdReplies();
  userStore.set({ active_role, auth_token: "T" });
  // An empty record stands for a page opened directly, without a person, class or subject picked
  // before.
  routerStore.set({});
  render(Page);
  // Nothing is awaited after rendering, so the page has to navigate while it is being mounted.
  expect(location.pathname).toBe(address);
});
