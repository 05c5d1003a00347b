import { expect, test, vi } from "vitest";
import { EnumDownloadStatus } from "../core/enums";
import { downloadsStore } from "../core/stores";
import { openSchool, put } from "../offline/answers/school.fixture";
import { dbConn } from "../offline/database/connection";
import type { TableName } from "../offline/database/schema";
import { deleteContent } from "./delete-content";

const file = (name: string) => `https://content.test/${name}.png`;
const idsIn = async (table: TableName) =>
  (await dbConn.query<{ id: number }>(`SELECT id FROM ${table} ORDER BY id;`)).map(({ id }) => id);

test("what another lesson or learner on the device still uses stays here", async () => {
  const deleteFiles = vi.fn(async () => {});
  await openSchool({ deleteFiles });
  const assessment = (id: number, ...skills: number[]) => ({
    id,
    institution_id: 1,
    skill_id: skills[0],
    json_data: JSON.stringify({ skills: skills.map((skill_id) => ({ skill_id })) }),
  });
  const link = (id: number, skill_id: number, content_id: number, secondary_content_id = 0) => ({
    id,
    skill_id,
    content_id,
    secondary_content_id,
    content_type: secondary_content_id ? "ARTICLE" : "MCQ",
  });
  const question = (id: number, ...pictures: string[]) => ({
    id,
    question: pictures.map((name) => `<img src="${file(name)}">`).join(""),
  });
  await put("content_assessments", assessment(1, 10, 11), assessment(2, 11));
  await put("skills_content", link(1, 10, 100), link(2, 10, 101, 200), link(3, 11, 102));
  await put("cms_content", question(100, "own", "shared"), question(101), question(102, "shared"));
  await put("content_articles", { id: 200, article_text: `See ${file("text")}` });
  await put("content_generic", { id: 5, json_data: JSON.stringify({ link: file("game") }) });
  await put("content_generic", { id: 6 }, { id: 7 });
  const content_ids = "11,12,25,26,27";
  await put("content_download", { cms_course_id: 71, content_ids, date: "2026-01-01" });
  const courses = [{ course_id: 72, content_ids: [26], content_types: [] }];
  downloadsStore.set([{ id: 1, status: EnumDownloadStatus.COMPLETED, courses }]);
  const sisters = [{ courses: [{ course_id: 71, content_ids: [27] }] }];
  await put("local_store", { id: "2", json_data: JSON.stringify(sisters) });
  const files = ["own", "shared", "text", "game"];
  await put("files", ...files.map((name) => ({ url: file(name), guid: `${name}.png` })));

  await deleteContent(71, [11, 25, 26, 27]);

  expect(await idsIn("content_assessments")).toEqual([2]);
  expect(await idsIn("cms_content")).toEqual([102]);
  expect(await idsIn("content_articles")).toEqual([]);
  expect(await idsIn("content_generic")).toEqual([6, 7]);
  expect(await idsIn("skills_content")).toEqual([3]);
  expect(deleteFiles).toHaveBeenCalledExactlyOnceWith(
    expect.arrayContaining(["own.png", "text.png", "game.png"]),
  );
  expect(await dbConn.query("SELECT guid FROM files;")).toEqual([{ guid: "shared.png" }]);
  const asked = "SELECT content_ids, date FROM content_download;";
  expect(await dbConn.query(asked)).toEqual([{ content_ids: "12,27", date: "2026-01-01" }]);

  await put("local_store", { id: "2", json_data: "[]" });
  await deleteContent(71, [12, 27]);
  expect(await dbConn.query(asked)).toEqual([]);
  expect(await idsIn("skills_content")).toEqual([]);
});

test("what an earlier download of the course, or a sister's, has brought goes on being corrected", async () => {
  await openSchool();
  await put("content_download", { cms_course_id: 71, content_ids: "13", date: "2026-01-01" });
  const download = (...content_ids: number[]) => ({
    id: 1,
    status: EnumDownloadStatus.COMPLETED,
    courses: [{ course_id: 71, content_ids, content_types: [] }],
  });
  downloadsStore.set([download(11)]);
  // What she has cancelled, she could not delete either.
  const sisters = [download(27), { ...download(13), status: EnumDownloadStatus.CANCEL }];
  await put("local_store", { id: "2", json_data: JSON.stringify(sisters) });
  await deleteContent(71, [13]);
  const asked = "SELECT content_ids FROM content_download;";
  expect(await dbConn.query(asked)).toEqual([{ content_ids: "11,27" }]);
});

test("a course that the school's staff has brought stays whole", async () => {
  await openSchool();
  await put("content_generic", { id: 5 });
  const courses = [{ course_id: "71", content_ids: [], content_types: ["video"] }];
  await put("local_store", { id: "downloads", json_data: JSON.stringify([{ courses }]) });
  await deleteContent(71, [25]);
  expect(await idsIn("content_generic")).toEqual([5]);
});
