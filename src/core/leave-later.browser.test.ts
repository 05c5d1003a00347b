import { expect, test } from "vitest";
import { leaveLater } from "./leave-later";
import { navigate } from "./router";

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
