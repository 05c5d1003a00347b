import { expect, test } from "vitest";
import { render } from "vitest-browser-svelte";
import { page } from "vitest/browser";
import { EnumDownloadStatus } from "../core/enums";
import { downloadsStore } from "../core/stores";
import ContentDownloadModal, { type ChosenCourse } from "./ContentDownloadModal.svelte";
import { TopicSelection } from "./topic-selection.svelte";
import { buildTopicTree, collectSelectedContentIds, type ModalType } from "./topic-tree";
import TopicTree from "./TopicTree.svelte";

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

test("a kind of content is here when all courses of the chosen subjects have it", async () => {
  const course = (course_id: number, content_types: string[]) => ({
    ...{ course_id, content_types, content_ids: [], grade: "10", subject: "Science" },
  });
  const courses = [course(81, ["video", "game"]), course(82, ["video"])];
  let asked: ChosenCourse[] = [];
  render(ContentDownloadModal, {
    card: {
      grade: "10",
      subject: [{ name: "Science", cms_course_id: [81, 82] }],
      content_types: ["assessment", "video", "game", "others"],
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
  expect(asked.map(({ cms_course_id, content_types }) => [cms_course_id, content_types])).toEqual([
    [81, ["assessment", "video", "others"]],
    [82, ["assessment", "video", "others"]],
  ]);
});
