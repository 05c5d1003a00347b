/*
 * Follows a test on the device from the choice of its questions through kept answers to the
 * recorded result. Each case starts from the same small set of skills, questions, links and
 * assessments, asks through `getAssessmentData`, saves through the functions beside it and then
 * looks at the reply or the tables. Asking comes before saving, because asking creates the attempt
 * row that the saving statements only update.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { host } from "../../core/host/host";
import { getLang } from "../../core/language";
import { setUserStore } from "../../core/stores";
import { showToast } from "../../core/toast";
import {
  clearBookmarking,
  getAssessmentData,
  saveAssessmentData,
  saveClickerAssessmentData,
} from "./assessments";
import { farid, idris, openSchool, put, SCIENCE, zarmina } from "./school.fixture";

// Vitest lifts this above the imports, so the code under test gets the silent toast whose calls
// are counted below.
vi.mock("../../core/toast", () => ({ showToast: vi.fn() }));

let database: Awaited<ReturnType<typeof openSchool>>;

const question = (id: number, fields: object = {}) => ({
  id,
  question: `Question ${id}`,
  is_published: 1,
  content_type: "MCQ",
  ...fields,
});
const link = (content_id: number, skill_id: number, fields: object = {}) => ({
  content_id,
  skill_id,
  content_type: "mcq",
  ...fields,
});

beforeEach(async () => {
  database = await openSchool({
    readFiles: async (files) => files.map(({ guid }) => `local/${guid}`),
  });
  await put("skills", { id: 5, skill: "Cells", category: "Biology" });
  // Question 5 is unpublished, 6 alone has a difficulty, and 7 belongs to a text and carries a
  // skill name of its own.
  await put(
    "cms_content",
    ...[1, 2, 3, 4].map((id) => question(id)),
    question(5, { is_published: 0 }),
    question(6, { difficulty: 2 }),
    question(7, { article_id: 9, skill: "its own" }),
  );
  // Question 3 hangs on both skills, to show that it is asked once. Question 4 is deleted from
  // skill 5 but still reachable through skill 6. Skill 7 has no row in `skills`.
  await put(
    "skills_content",
    ...[1, 2, 3, 5].map((id) => link(id, 5)),
    link(4, 5, { is_deleted: 1 }),
    ...[3, 4, 6].map((id) => link(id, 6)),
    link(7, 7, { content_type: "Article" }),
  );
  const assessment = { institution_id: 1, show_questions: 4, skill_id: 5, no_of_skills: 1 };
  const skills = (ids: object[], filters: unknown = null) => ({
    no_of_skills: 2,
    json_data: JSON.stringify({ skills: ids, filters }),
  });
  await put(
    "content_assessments",
    { ...assessment, id: 1, title: "Cells", is_option_randomization: 1 },
    { ...assessment, id: 2, ...skills([{ skill_id: 5 }, { skill_id: 6 }]) },
    {
      ...assessment,
      id: 3,
      ...skills(
        [{ skill_id: 5 }, { skill_id: 6 }],
        [{ filter_key: "difficulty", filter_value: 2 }],
      ),
    },
    { ...assessment, id: 4, ...skills([], [{ filter_key: "1 OR 1", filter_value: 1 }]) },
    { ...assessment, id: 5, skill_id: 7, article_id: 9 },
  );
});

const ask = async (id: number, person: object = zarmina) =>
  (await getAssessmentData(id, person))!.data;
const asked = async (id: number, person?: object) =>
  (await ask(id, person)).questions.map((row) => row.id);

test("a test asks the published questions of its skills, each once", async () => {
  expect(await ask(1)).toMatchObject({
    title: "Cells",
    is_option_randomization: true,
    questions: [
      {
        id: 1,
        question: "Question 1",
        skill_id: 5,
        skill: "Cells",
        category: "Biology",
        is_taken: 0,
      },
      {},
      {},
    ],
    articles: [],
  });
  // The teacher's choice of 2 goes before the 4 stored with the assessment.
  expect(await asked(1, { ...zarmina, showQuestions: 2 })).toEqual([1, 2]);
  // Skill 5 gives 1, 2, 3 and skill 6 gives 3, 4, 6; the second 3 is dropped, and the limit of 4
  // cuts off 6.
  expect(await asked(2)).toEqual([1, 2, 3, 4]);
  expect(await asked(3)).toEqual([6]);
  // Column names cannot be bound as values, so a filter key that is no column is refused, here
  // even without a skill to ask about.
  await expect(ask(4)).rejects.toThrow("1 OR 1");
  expect(await ask(99)).toMatchObject({ title: "", questions: [] });
  expect(
    database.selectValue("SELECT count(*) FROM assessments_attempts WHERE assessment_id = 1"),
  ).toBe(1);
});

test("questions about a text are asked only with the text, and with the files that are here", async () => {
  expect(await asked(5)).toEqual([]);
  // The second address begins with the whole of the first, so replacing by mere prefix would spoil
  // it.
  const [picture, elsewhere] = ["http://a.test/a.png", "http://a.test/a.pngx.png"];
  await put("content_articles", {
    id: 9,
    article_text: `<img src="${picture}"><img src="${elsewhere}">`,
  });
  await put("files", { url: picture, guid: "1" });
  // The joined skill name takes the place of the question's own, even when it is null because the
  // skill is unknown.
  expect(await ask(5)).toMatchObject({
    questions: [{ id: 7, skill: null }],
    articles: [{ article_text: `<img src="local/1"><img src="${elsewhere}">` }],
  });
});

const context = { ...SCIENCE, lesson_guid: "71-1" };
const result = {
  TotalQuestions: 4,
  CorrectQuestions: 4,
  TimeSpentInSeconds: 10,
  QuestionsData: [],
};

test("who comes back gets the same questions until the test is over", async () => {
  await ask(2);
  // The order differs from that of the ids, one id is text, and question 5 is unpublished: a
  // resumed test keeps all three, as only a new choice looks at `is_published`.
  const json_data = { questions: [{ id: 6 }, { id: "2" }, { id: 5 }], page: 'the "second"' };
  await saveAssessmentData({ ...result, is_bookmarking: 1, json_data }, "2", zarmina, context);
  const { questions, bookmarking_data } = await ask(2);
  expect(questions).toMatchObject([{ id: 6, skill_id: 6 }, { id: 2 }, { id: 5, skill: "Cells" }]);
  expect(JSON.parse(bookmarking_data!)).toEqual(json_data);
  expect(await asked(2, idris)).toEqual([1, 2, 3, 4]);

  // A bookmark that cannot be parsed counts as none: the questions are chosen anew and the reply
  // leaves the key out.
  database.exec("UPDATE assessments_attempts SET bookmarking_data = 'broken {'");
  expect(await ask(2)).not.toHaveProperty("bookmarking_data");
  // Text is kept as it is; encoding it a second time would give the player a string instead of its
  // object.
  const text = JSON.stringify(json_data);
  await saveAssessmentData(
    { ...result, is_bookmarking: 1, json_data: text },
    "2",
    zarmina,
    context,
  );
  expect(await ask(2)).toMatchObject({ questions, bookmarking_data: text });
  await clearBookmarking(11, 2);
  expect(await asked(2)).toEqual([1, 2, 3, 4]);
  await saveAssessmentData(result, "2", zarmina, context);
  // Content ids of tests are "1" followed by the assessment's id, so test 2 is stored as 12. The
  // earlier bookmarks left no attempt.
  expect(database.selectValues("SELECT cms_content_id FROM users_content_attempts")).toEqual([12]);
});

test.each([
  ["its learner hears of it", zarmina, "work_is_stored"],
  ["nobody else does", idris, "work_not_stored"],
] as const)(
  "a full device stores a result once there is room: %s",
  async (_, { user_id }, message) => {
    vi.useFakeTimers({ toFake: ["setTimeout"] });
    vi.spyOn(console, "error").mockImplementation(() => {});
    const told = vi.mocked(showToast).mockClear();
    setUserStore({ user_id: zarmina.user_id });
    await ask(1);
    const json_data = { questions: [{ id: 1 }] };
    await saveAssessmentData({ ...result, is_bookmarking: 1, json_data }, "1", zarmina, context);
    const write = vi
      .spyOn(host.device!, "writeDatabase")
      .mockRejectedValue(new Error("disk is full"));
    // Not awaited yet, so that the state during the failing writes can be looked at first.
    const saved = saveAssessmentData(result, "1", zarmina, context);
    await vi.waitFor(() =>
      expect(told).toHaveBeenCalledExactlyOnceWith(getLang("work_not_stored")),
    );
    // The bookmark is cleared together with the recording of the result, so a failed write leaves
    // the answers in place.
    expect(await ask(1)).toHaveProperty("bookmarking_data");

    write.mockRestore();
    setUserStore({ user_id });
    await vi.advanceTimersByTimeAsync(5_000);
    await saved;
    // For another signed-in user the earlier failure message stays the last one, though the result
    // is stored all the same.
    expect(told.mock.lastCall![0]).toBe(getLang(message));
    expect(database.selectValues("SELECT accuracy FROM users_content_attempts")).toEqual([100]);
    expect(await ask(1)).not.toHaveProperty("bookmarking_data");
    vi.useRealTimers();
  },
);

test("a class that answers with clickers has one attempt for each learner", async () => {
  // Creates the teacher's attempt, which the closing update needs to find.
  await ask(1, farid);
  const learner = (user_id: number, CorrectQuestions: number) => ({
    user_id,
    data: { dto: JSON.stringify({ ...result, CorrectQuestions }) },
  });
  // The third learner's text is broken JSON: that learner gets no attempt, and the other two are
  // still stored.
  const clickerStudentsData = [learner(11, 4), learner(12, 1), { user_id: 13, data: { dto: "{" } }];
  await saveClickerAssessmentData(
    { json_data: { clickerData: { clickerStudentsData } } },
    "1",
    farid,
    context,
  );
  expect(
    database.selectObjects(
      "SELECT user_id, accuracy, content_status, completion FROM users_content_attempts",
    ),
  ).toEqual([
    { user_id: 11, accuracy: 100, content_status: 2, completion: 100 },
    { user_id: 12, accuracy: 25, content_status: 3, completion: 0 },
  ]);
  // From now on the teacher sees another choice each time.
  expect(database.selectValue("SELECT is_completed FROM assessments_attempts")).toBe(1);
  // A completed attempt makes the order random, hence the sorting; the limit of 4 still lets all
  // three published questions through.
  expect((await asked(1, farid)).sort()).toEqual([1, 2, 3]);
});

test("an id that names no test is told to the console alone", async () => {
  const told = vi.spyOn(console, "error").mockImplementation(() => {});
  // An empty id becomes 0, which is below 1, so the call returns before it touches the database.
  expect(await getAssessmentData("", zarmina)).toBeUndefined();
  expect(told).toHaveBeenCalledWith("Invalid content id to getAssessmentData", "");
});
