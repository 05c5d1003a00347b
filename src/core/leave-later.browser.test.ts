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

test("whoever has gone on by hand sees what is new there, and a second press changes nothing", () => {
  navigate("/campusadmin/users/5");
  const goOn = leaveLater();
  goOn("/campusadmin/users");
  goOn("/campusadmin/users");
  expect(location.pathname).toBe("/campusadmin/users");
  navigate("/campusadmin/users/5");
  const goOnAgain = leaveLater();
  navigate("/campusadmin/users");
  goOnAgain("/campusadmin/users");
  expect(location.pathname).toBe("/refresh");
});

test("nor does it lead away from something else at the same address", () => {
  navigate("/teacher/event/details");
  updateRouterStore({ recurring_event_id: 1 });
  const goOn = leaveLater("recurring_event_id");
  updateRouterStore({ recurring_event_id: 2 });
  goOn("/teacher/assignments");
  expect(location.pathname).toBe("/teacher/event/details");
});
