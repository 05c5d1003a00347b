import { page } from "vitest/browser";
import { expect, test } from "vitest";
import { render } from "vitest-browser-svelte";
import { host, useHost } from "../core/host/host";
import { letDeviceAnswer } from "../core/server/answering.fixture";
import { routerStore, setUserStore } from "../core/stores";
import { openSchool, put } from "../offline/answers/school.fixture";
import { dbConn } from "../offline/database/connection";
import ClickerAssessmentLauncher from "./ClickerAssessmentLauncher.svelte";

const CLASS = 900;
const LEARNERS = 40;
const learners = Array.from({ length: LEARNERS }, (_, index) => ({
  id: 1001 + index,
  username: `learner${String(index + 1).padStart(2, "0")}`,
}));

async function openClass() {
  await openSchool();
  const people = learners.map(({ id, username }) => ({
    id,
    username,
    full_name: `Learner ${username}`,
    email: `${username}@school.test`,
    pwd: "digest",
  }));
  await put("classes", { id: CLASS, cms_course_id: 71, subject: "Science" });
  await put("users", ...people);
  await put(
    "users_classes",
    ...people.map(({ id }) => ({ user_id: id, class_id: CLASS, role: 0 })),
  );
  const player = `${location.origin}/demo/content/assessment-player.html`;
  await put("players", { id: "assessment", url: player });
  await put("content_assessments", {
    id: 7,
    institution_id: 1,
    skill_id: 5,
    no_of_skills: 1,
    show_questions: 2,
    title: "Cells",
  });
  const questions = [1, 2].map((id) => ({
    id,
    question: `Question ${id}`,
    option1: "This one",
    correct1: 1,
    option2: "That one",
    is_published: 1,
    content_type: "MCQ",
  }));
  await put("cms_content", ...questions);
  await put(
    "skills_content",
    ...questions.map(({ id }) => ({ skill_id: 5, content_id: id, content_type: "MCQ" })),
  );
  setUserStore({ user_id: 20, institution_id: 1, active_role: "teacher" });
  letDeviceAnswer(true);
  routerStore.set({ class_id: CLASS });
}

const launcher = (address = "is_clicker=1") =>
  render(ClickerAssessmentLauncher, {
    selectedItem: { content_type: "assessment", cms_content_id: 17, title: "Cells" },
    primaryData: { class_id: CLASS },
    getContentUrl: () => address,
    isFullScreenMode: false,
    iframeLoaded: true,
    showAssessmentBox: true,
    contentURL: "/",
    iFrameTitle: "Cells",
    onIframeLoaded: () => {},
    isShowLanguage: false,
    TOGGLE_SCREEN_MODE: "",
    selectedContentType: "assessment",
  });

/** As the hosts tell every press: to the program's pages and to the content in the frame. */
function press(clicker_id: number, option: number) {
  const message = "student-clicker-submission";
  const data = { clicker_id, option };
  postMessage(JSON.stringify({ message, data }), location.origin);
  const text = JSON.stringify({ message, data: JSON.stringify(data) });
  document.querySelector("iframe")?.contentWindow?.postMessage(text, "*");
}
const everyone = learners.map((_, index) => index + 1);

test("a class answers with clickers, over a restart, and every result is kept once", async () => {
  await openClass();
  let screen = launcher();
  await screen.getByRole("button", { name: "Start Assigning Clickers" }).click();
  await expect.element(screen.getByText("Students 40")).toBeVisible();

  for (const option of [3, 1, 4, 2]) everyone.forEach((clicker) => press(clicker, option));
  await expect.element(screen.getByRole("status").getByText("40")).toBeVisible();
  // The first learner takes the clicker of the second, who gets the first one's.
  const row = screen.getByRole("row", { name: "learner01" });
  await row.getByRole("combobox").click();
  await row.getByRole("option", { name: "2", exact: true }).click();

  await screen.getByRole("button", { name: "Launch Assessment" }).click();
  const player = page.frameLocator(page.elementLocator(document.body).getByTitle("Cells"));
  await expect.element(player.getByText("0 of 40 have answered.")).toBeVisible();
  // Clicker 2 alone is right.
  everyone.forEach((clicker) => press(clicker, clicker === 2 ? 1 : 2));
  await expect.element(player.getByText("40 of 40 have answered.")).toBeVisible();
  await player.getByRole("button", { name: "Next" }).click();
  await expect.element(player.getByText("Question 2")).toBeVisible();
  screen.unmount();

  screen = launcher();
  await screen.getByRole("button", { name: "Start Assigning Clickers" }).click();
  await screen.getByRole("button", { name: "Resume" }).click();
  await expect.element(player.getByText("Question 2")).toBeVisible();
  everyone.forEach((clicker) => press(clicker, 1));
  await player.getByRole("button", { name: "Submit" }).click();
  await expect.element(player.getByText("40 results are kept.")).toBeVisible();

  await expect
    .poll(() => dbConn.query("SELECT user_id, correct_questions FROM users_content_attempts;"))
    .toHaveLength(LEARNERS);
  const best = "SELECT user_id FROM users_content_attempts WHERE correct_questions = 2;";
  expect(await dbConn.query(best)).toEqual([{ user_id: learners[0].id }]);
});

test("a teacher sees what a school's computer lacks, as long as the server has it", async () => {
  await openSchool();
  useHost({ ...host, isShared: true });
  setUserStore({ user_id: 20, institution_id: 1, active_role: "teacher" });
  letDeviceAnswer(false);
  const screen = launcher("/demo/content/player.html?title=Cells");
  const player = page.frameLocator(screen.getByTitle("Cells"));
  await expect.element(player.getByRole("button", { name: "Finish" })).toBeVisible();
});
