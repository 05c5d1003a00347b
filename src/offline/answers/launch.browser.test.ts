import { beforeEach, expect, test, vi } from "vitest";
import { letDeviceAnswer } from "../../core/server/answering.fixture";
import { setUserStore } from "../../core/stores";
import type { StoredFile } from "../../core/host/host";
import type { ModuleRecord } from "../../core/records";
import { handleOfflineURL } from "../lesson-launch";
import { openSchool, put, SCIENCE } from "./school.fixture";

let database: Awaited<ReturnType<typeof openSchool>>;
let frame: HTMLIFrameElement;

const context = { ...SCIENCE, lesson_guid: "71-1" };
const launch = (fields: Partial<ModuleRecord>, ...more: [object?, ((name: string) => void)?]) =>
  handleOfflineURL({ content_type: "video", cms_content_id: 31, ...fields }, context, ...more);

const generic = (id: number, file: string) => ({
  id,
  content_type: "crossword",
  json_data: JSON.stringify({ files: [{ path: `http://a.test/${file}` }] }),
});

beforeEach(async () => {
  document.body.innerHTML = '<iframe></iframe><iframe class="iframe_lesson_player"></iframe>';
  frame = document.querySelector(".iframe_lesson_player")!;
  setUserStore({ user_id: 11, institution_id: 1, active_role: "learner" });
  database = await openSchool({
    readFiles: async (files: StoredFile[]) => files.map(({ guid }) => `http://phone/${guid}`),
    extractZip: async () => "http://phone/temp/index.html",
  });
  const files = ["a.mp4", "b.PDF", "c.docx", "d.zip", "e.png", "f.epub.bin"];
  await put("files", ...files.map((name) => ({ url: `http://a.test/${name}`, guid: name })));
  await put(
    "content_generic",
    ...files.map((name, index) => generic(index + 1, name)),
    generic(8, "lost.mp4"),
  );
  await put(
    "players",
    { id: "e_book", url: "http://phone/players/e_book/index.html", other_ids: null },
    {
      id: "quiz",
      url: "http://phone/players/quiz/index.html",
      other_ids: "mcq,assessment,crossword",
    },
  );
});

test("a downloaded file is found by its module's id", async () => {
  const tell = vi.fn();
  expect(await launch({})).toBe("http://phone/a.mp4");
  expect(await launch({ cms_content_id: 33 }, undefined, tell)).toBe("http://phone/c.docx");
  expect(tell).toHaveBeenCalledExactlyOnceWith("docx");
  expect(await launch({ cms_content_id: 32 })).toBe("http://phone/b.PDF");
  await put("players", { id: "pdf", url: "http://phone/players/pdf/index.html" });
  expect(await launch({ cms_content_id: 32 })).toBe(
    "http://phone/players/pdf/index.html?file=http%3A%2F%2Fphone%2Fb.PDF",
  );
  expect(await launch({ cms_content_id: 34 })).toBe("http://phone/temp/index.html");
  expect(await launch({ cms_content_id: 38 })).toBe(false);
  expect(await launch({ cms_content_id: 39 })).toBe(false);
});

test("a computer's file becomes an address for as long as it is shown", async () => {
  await openSchool({ readFiles: async () => [new Uint8Array([104, 105])] });
  await put("files", { url: "http://a.test/a.mp4", guid: "a" });
  await put("content_generic", generic(1, "a.mp4"));
  const [page, file] = String(await launch({})).split("?src=");
  expect(page).toBe("internal_players/video.html");
  expect(await (await fetch(file)).text()).toBe("hi");
  await launch({ cms_content_id: 39 });
  await expect(fetch(file)).rejects.toThrow();
});

test("an installed player opens with the module's parameters, if there is something to play", async () => {
  const quiz = { content_type: "mcq", direct_url: "http://a.test/?lang=en" };
  expect(await launch(quiz)).toMatch(
    /^http:\/\/phone\/players\/quiz\/index.html\?is_offline_lms=1&mathjaxpath=.+&lang=en$/,
  );
  expect(await launch({ ...quiz, direct_url: "http://a.test/?ContentGuid=5" })).toBe("");
  expect(await launch({ content_type: "e_book", cms_content_id: 36 })).toBe(
    "http://phone/players/e_book/index.html?external_url=http://phone/f.epub.bin&is_offline_lms=1&is_no_branding=1",
  );
  expect(await launch({ content_type: "assessment", cms_content_id: 11 })).toBe("");
  vi.spyOn(console, "error").mockImplementation(() => {});
  expect(await launch({ content_type: "crossword", cms_content_id: 29 })).toBe("");
  expect(await launch({ content_type: "crossword", cms_content_id: 25 })).toContain("quiz");
});

test("a player that is here leaves to the server what it would ask for in vain, while there is one", async () => {
  const quiz = { content_type: "mcq", cms_content_id: 29 };
  vi.spyOn(console, "error").mockImplementation(() => {});
  expect(await launch(quiz)).toBe("");
  letDeviceAnswer(true);
  expect(await launch(quiz)).toContain("players/quiz");
  letDeviceAnswer(false);
});

/** Speaks as the player in the content frame, and resolves with what it is told. */
function say(message: string, fields: object = {}, from = frame) {
  const heard = new Promise<MessageEvent>((resolve) =>
    frame.contentWindow!.addEventListener("message", resolve, { once: true }),
  );
  const script = from.contentDocument!.createElement("script");
  script.textContent = `parent.postMessage(${JSON.stringify({ message, ...fields })}, "*")`;
  from.contentDocument!.body.append(script);
  return heard.then(({ data }) => data);
}
const count = (table: string) => database.selectValue(`SELECT count(*) FROM ${table}`);

test("a test in the frame gets its questions and hands in its result", async () => {
  await put("content_assessments", {
    id: 111,
    institution_id: 1,
    skill_id: 5,
    no_of_skills: 1,
    show_questions: 9,
    title: "Cells &amp; more",
  });
  await put("skills_content", { skill_id: 5, content_id: 1, content_type: "MCQ" });
  await put("cms_content", {
    id: 1,
    question: "What is a &quot;cell&quot;?",
    is_published: 1,
    metadata1: '{"a":"&quot;"}',
  });
  const address = await launch({ content_type: "assessment", cms_content_id: 1111 });
  expect(address).toContain("quiz");

  const { message, data } = JSON.parse(await say("offline-assessment-ready"));
  expect(message).toBe("offline-assessment-data");
  expect(JSON.parse(data)).toMatchObject({
    title: "Cells & more",
    questions: [{ question: 'What is a "cell"?', metadata1: '{"a":"\\""}' }],
  });

  const dto = { TotalQuestions: 1, CorrectQuestions: 1, TimeSpentInSeconds: 5, QuestionsData: [] };
  const submit = (text: string, from?: HTMLIFrameElement) =>
    say("offline-assessment-submitted", { data: { dto: text } }, from);
  // Neither a broken result nor one from another window is any.
  void submit("{");
  void submit(JSON.stringify(dto), document.querySelector("iframe")!);
  void submit(JSON.stringify(dto));
  await vi.waitFor(() => expect(count("users_lessons")).toBe(1));
  expect(count("users_content_attempts")).toBe(1);
});

test("a game gets its files from the device and hands in its result", async () => {
  await launch({ content_type: "crossword", cms_content_id: 25 });
  expect(JSON.parse(await say("offline-game-ready"))).toEqual({
    message: "offline-game-data",
    data: { is_content_type: 1, json_data: '{"files":[{"path":"http://phone/e.png"}]}' },
  });
  expect(await say("get-media-file", { srcFile: "http://a.test/a.mp4" })).toEqual({
    arrayBuffer: "http://phone/a.mp4",
    mimeType: "audio/mp3",
  });
  const data = { TotalQuestions: 2, CorrectQuestions: 1, TimeSpentInSeconds: 5, QuestionsData: [] };
  void say("offline-game-submitted", { data });
  await vi.waitFor(() => expect(count("users_lessons")).toBe(1));
  const result = "SELECT cms_content_id, accuracy FROM users_content_attempts";
  expect(database.selectObjects(result)).toEqual([{ cms_content_id: 25, accuracy: 50 }]);
});

test("a book opens where it was left", async () => {
  await launch({ content_type: "e_book", cms_content_id: 36 });
  void say("offline-ebook-bookmarking-save", { data: { json_data: '{"page":"7"}' } });
  await vi.waitFor(() => expect(count("users_bookmarking")).toBe(1));
  expect(JSON.parse(await say("offline-ebook-bookmarking"))).toEqual({
    message: "offline-ebook-bookmarking-set",
    data: '{"page":"7"}',
  });
});

test("a class with clickers is named before its questions come, without passwords", async () => {
  const learner = { user_id: 11, clicker_id: 3 };
  await launch(
    { content_type: "assessment", cms_content_id: 1111 },
    { activeStudentData: [{ ...learner, pwd: "secret" }] },
  );
  const { message, data } = JSON.parse(await say("clicker-assessment-ready"));
  expect(message).toBe("clicker-student-data");
  expect(JSON.parse(data)).toEqual({ activeStudentData: [learner] });
});
