/*
 * Drives the dialogs and the tree in which lessons and kinds of content are chosen for download or
 * deletion. Replies, stores and props supply small made-up courses, and the tests check what ends
 * up chosen or asked for. Starting a download is mocked for the whole file, so nothing is really
 * fetched.
 */
import { expect, test, vi } from "vitest";
import { render } from "vitest-browser-svelte";
import { page } from "vitest/browser";
import { EnumDownloadStatus } from "../core/enums";
import { holdReplies } from "../core/server/replies.fixture";
import { downloadsStore, routerStore } from "../core/stores";
import ContentDownloadModal, { type ChosenCourse } from "./ContentDownloadModal.svelte";
import LearnerDownloadModal from "./LearnerDownloadModal.svelte";
import { startDownload } from "./start-download";
import { TopicSelection } from "./topic-selection.svelte";
import { buildTopicTree, collectSelectedContentIds, type ModalType } from "./topic-tree";
import TopicTree from "./TopicTree.svelte";

vi.mock("./start-download", () => ({
  // The answer takes 100 ms, which leaves the first press still pending when the second one lands.
  // The last argument of setTimeout is handed to resolve, so the answer is true.
  canStartDownload: () => new Promise((resolve) => setTimeout(resolve, 100, true)),
  startDownload: vi.fn(async () => "refused"),
}));

test("two quick presses download once", async () => {
  const server = holdReplies();
  routerStore.set({ class_id: 5, course_id: 7 });
  render(LearnerDownloadModal);
  await (
    await server.next("offline/lessons")
  ).reply({
    lessons: [{ lesson_guid: "a", lesson_name: "Cells", topic_name: "Living things" }],
    content: [{ lesson_guid: "a", cms_content_id: 211, content_type: "video" }],
  });
  await page.getByRole("checkbox", { name: "Living things" }).click();
  await page.getByRole("button", { name: "Download" }).dblClick();
  await vi.waitFor(() => expect(startDownload).toHaveBeenCalled());
  // A second start would come about 100 ms after its press, so waiting 200 ms gives it time to
  // show up before the calls are counted.
  await new Promise((resolve) => setTimeout(resolve, 200));
  expect(startDownload).toHaveBeenCalledOnce();
});

// The same press chooses content 211 when downloading but nothing when deleting.
test.each<[ModalType, number[]]>([
  ["download", [211]],
  ["delete", []],
])("a press on a lesson's name to %s it chooses %j", async (mode, chosen) => {
  downloadsStore.set([]);
  const selection = new TopicSelection(mode);
  selection.items = buildTopicTree({
    lessons: [{ lesson_guid: "a", lesson_name: "Cells", topic_name: "Living things" }],
    content: [{ lesson_guid: "a", cms_content_id: 211, content_type: "video" }],
  });
  render(TopicTree, { selection });
  await page.getByRole("button", { name: "Living things" }).click();
  await page.getByText("Cells").click();
  expect(collectSelectedContentIds(selection.items)).toEqual(chosen);
});

test("a kind of content is here when all chosen courses have it; whole courses aren't fetched anew", async () => {
  const course = (course_id: number, content_types: string[]) => ({
    ...{ course_id, content_types, content_ids: [], grade: "10", subject: "Science" },
  });
  const all = ["assessment", "video", "game", "others"];
  // All three courses have videos, so video counts as available. Course 82 has no games, so game
  // is only partially available.
  const courses = [course(81, ["video", "game"]), course(82, ["video"]), course(83, all)];
  let asked: ChosenCourse[] = [];
  render(ContentDownloadModal, {
    card: {
      grade: "10",
      subject: [{ name: "Science", cms_course_id: [81, 82, 83] }],
      content_types: all,
    },
    downloads: [{ id: 1, status: EnumDownloadStatus.COMPLETED, courses }],
    onclose: () => {},
    onresume: () => {},
    ondownload: (courses) => (asked = courses),
  });
  await page.getByRole("checkbox", { name: "Science" }).click();
  await page.getByRole("button", { name: "Next" }).click();
  await expect.element(page.getByText("Video Available offline")).toBeVisible();
  await page.getByRole("checkbox", { name: "Game Partially available" }).click();
  await page.getByRole("button", { name: "Begin Download" }).click();
  // The click on "Game" took that kind out, which leaves three kinds for each course asked for.
  // Course 83 already has them all and is left out. Courses 81 and 82 are asked for all three,
  // video included, though they have it.
  expect(asked.map(({ cms_course_id, content_types }) => [cms_course_id, content_types])).toEqual([
    [81, ["assessment", "video", "others"]],
    [82, ["assessment", "video", "others"]],
  ]);
});
