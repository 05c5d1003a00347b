import "../../texts/english.fixture";
import { get } from "svelte/store";
import { expect, test } from "vitest";
import { render } from "vitest-browser-svelte";
import { letDeviceAnswer } from "../../core/server/answering.fixture";
import { noteData } from "../../core/server/offline";
import { navigate } from "../../core/router";
import { setUserStore, userStore } from "../../core/stores";
import LearnerOfflinePage from "./LearnerOfflinePage.svelte";

test("without lessons and a line the open page stays, and the next one waits for the line", async () => {
  setUserStore({ user_id: 1, active_role: "learner" });
  navigate("/learner/assignments/detail");
  letDeviceAnswer(false);
  const retry = render(LearnerOfflinePage).getByRole("button", { name: "Retry" });
  letDeviceAnswer(true);
  await expect.element(retry).not.toBeInTheDocument();
  navigate("/learner/classes");
  await expect.element(retry).toBeVisible();

  noteData(true);
  await expect.element(retry).not.toBeInTheDocument();
  noteData(false);
  await expect.element(retry).toBeVisible();
  letDeviceAnswer(false);
  await expect.element(retry).not.toBeInTheDocument();
  expect(location.pathname).toBe("/refresh");
});

test("whoever finds nothing here can hand the phone to somebody who does", async () => {
  setUserStore({ user_id: 1, active_role: "learner", auth_token: "T" });
  letDeviceAnswer(true);
  navigate("/learner/dashboard");
  await render(LearnerOfflinePage).getByRole("button", { name: "Sign out" }).click();
  expect([location.pathname, get(userStore)]).toEqual(["/login", {}]);
  letDeviceAnswer(false);
});
