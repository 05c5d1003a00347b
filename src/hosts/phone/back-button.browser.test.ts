import { expect, test } from "vitest";
import { navigate } from "../../core/router";
import { followBackButton } from "./back-button";

test("the button gives a list its place back before it leaves the page", async () => {
  document.body.classList.add("loaded");
  followBackButton();
  const press = () => document.dispatchEvent(new Event("backbutton"));
  navigate("/teacher/subjects");
  navigate("/teacher/lesson/report");
  history.pushState({ step: 1 }, "");
  press();
  await expect.poll(() => history.state?.step).toBeUndefined();
  expect(location.pathname).toBe("/teacher/lesson/report");
  press();
  expect(location.pathname).toBe("/teacher/subjects");
});
