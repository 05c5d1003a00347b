import { expect, test } from "vitest";
import { matchPath } from "./router";

test.each([
  ["/login", "/login", {}],
  ["/login", "/login/again", undefined],
  ["/learner/*", "/learner/class/dashboard", {}],
  ["/learner/*", "/learners", undefined],
  ["/admin/addcampus/:id", "/admin/addcampus/12", { id: "12" }],
  ["/admin/addcampus/:id", "/admin/addcampus/100%", { id: "100%" }],
  ["/admin/addcampus", "/admin/addcampus/12", undefined],
])("%s against %s", (pattern, path, parameters) => {
  expect(matchPath(pattern, path)).toEqual(parameters);
});
