import { beforeEach, expect, test, vi } from "vitest";
import { callWebAPI } from "../core/server/api";
import { lzStringDecrypt } from "../core/values/compact-values";
import {
  getAttemptQuestions,
  getAttemptQuestionsWithAnswers,
  groupQuestionIdsBySubject,
  rememberingQuestions,
} from "./questions";

vi.mock("../core/server/api", async (original) => ({
  ...(await original<typeof import("../core/server/api")>()),
  callWebAPI: vi.fn(),
}));

const QUESTIONS = [1, 2, 3].map((question_id) => ({
  question_id,
  question: `Question ${question_id}`,
  option1: "first",
  option2: "second",
}));
const ANSWERS = [
  { QuestionId: "1", Subject: "Physics", IsCorrect: true, UserResponse: 2 },
  { QuestionId: 3, Subject: "Biology", IsCorrect: false, UserResponse: "" },
  { QuestionId: 2, Subject: "Physics", IsCorrect: false, UserResponse: 5 },
];
const attempt = { id: 7, json_data: JSON.stringify(ANSWERS) };

beforeEach(() => {
  vi.mocked(callWebAPI).mockReset();
  vi.mocked(callWebAPI).mockResolvedValue({
    error_code: 0,
    data: { questions: QUESTIONS },
  } as never);
});

test("questions carry what was chosen; an option that is none counts as skipped", async () => {
  const questions = await getAttemptQuestions(attempt);
  expect(questions?.map(({ selected_option }) => selected_option)).toEqual([
    "second",
    undefined,
    undefined,
  ]);
  const [name, fields] = vi.mocked(callWebAPI).mock.calls[0] as unknown as [
    string,
    { data: string },
  ];
  expect(name).toBe("cms_assessment_questions");
  expect(lzStringDecrypt(fields.data)).toBe('{"question_ids":"1,3,2"}');
});

test.each([
  ["assessment", "guid-1", "non_lesson_assessment_questions"],
  ["assessment", undefined, "cms_assessment_questions"],
  ["game", "guid-1", "cms_assessment_questions"],
])("an assignment's %s of container %s asks by %s", async (content_type, guid, operation) => {
  const module = { users_content_attempts_id: "7", content_type, cms_container_guid: guid };
  const work = { tracking_data: JSON.stringify([module]) };
  expect(await getAttemptQuestionsWithAnswers(attempt, work)).toHaveLength(3);
  expect(vi.mocked(callWebAPI).mock.calls[0][0]).toBe(operation);
});

test("an attempt that is opened again is asked for once more only if that failed", async () => {
  const getQuestions = rememberingQuestions();
  const refusal = { error_code: -1, data: null } as never;
  vi.mocked(callWebAPI).mockResolvedValueOnce(refusal);
  expect(await getQuestions(attempt)).toBeUndefined();
  expect(await getQuestions(attempt)).toHaveLength(3);
  expect(await getQuestions(attempt)).toHaveLength(3);
  expect(callWebAPI).toHaveBeenCalledTimes(2);
  await getQuestions({ ...attempt, id: 8 });
  expect(callWebAPI).toHaveBeenCalledTimes(3);
});

test("a damaged record of answers leaves the questions unanswered", async () => {
  const questions = await getAttemptQuestions({ id: 1, json_data: "{" });
  expect(questions).toEqual(QUESTIONS);
});

test("ids are listed by subject, as the subjects first occur", () => {
  expect(groupQuestionIdsBySubject(ANSWERS)).toEqual([
    { subject: "Physics", questionIds: "1,2" },
    { subject: "Biology", questionIds: "3" },
  ]);
});
