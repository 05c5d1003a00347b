import { expect, test } from "vitest";
import { leaveLater } from "./leave-later";
import { navigate } from "./router";
import { updateRouterStore } from "./stores";

test("an answer leads on from its own page alone", () => {
  navigate("/teacher/assignments/create");
  const goOn = leaveLater();
  navigate("/teacher/classes");
  goOn("/teacher/assignments");
  expect(location.pathname).toBe("/teacher/classes");
  navigate("/teacher/assignments/create");
  goOn("/teacher/assignments");
  expect(location.pathname).toBe("/teacher/assignments");
});

test("nor does it lead away from something else at the same address", () => {
  navigate("/teacher/event/details");
  updateRouterStore({ recurring_event_id: 1 });
  const goOn = leaveLater("recurring_event_id");
  updateRouterStore({ recurring_event_id: 2 });
  goOn("/teacher/assignments");
  expect(location.pathname).toBe("/teacher/event/details");
});
