import { expect, test } from "vitest";
import { matchPath } from "./router";

test.each([
  ["/login", "/login", true],
  ["/login", "/login/again", false],
  ["/learner/*", "/learner/class/dashboard", true],
  ["/learner/*", "/learners", false],
  ["/admin/addcampus/:id", "/admin/addcampus/12", true],
  ["/admin/addcampus", "/admin/addcampus/12", false],
])("%s against %s", (pattern, path, isMatch) => {
  expect(matchPath(pattern, path)).toBe(isMatch);
});
