/*
 * Builds the rows that a device stores when it fetches course content. Modules are chosen by
 * course, then by id or kind, and split in two: assessments become a row of their own with
 * questions and skills, while the others, except assignments, become one generic row that may
 * point to a file. Questions and skills are joined by ids worked out from the module's id, so both
 * must count in the same way.
 */
import { getContentModuleType } from "../../src/core/content/content-types";
import { type Module, modules } from "../courses";
import type { Handlers } from "../operation";
import { INSTITUTION_ID } from "../people";

/** When the school's content last changed: whoever has fetched it since gets nothing. */
export const CHANGED_ON = "2026-03-20 08:00:00";

/**
 * At most 3: each question's right answer is the option at its own place, and the fourth option is
 * never right, so a further question would have no right answer.
 */
const QUESTIONS = 3;

/** The file of a module, each at an address of its own. */
function fileOf({ id, content_type }: Module, origin: string) {
  const at = `${origin}/demo/content/${id}/`;
  // Any other kind falls through and gives undefined. genericRow then keeps just the title, with
  // size 0 and not downloadable.
  switch (content_type) {
    case "video":
      return { size_bytes: 18_486, record: { video_path: [{ url: `${at}growing.mp4` }] } };
    case "document":
      return { size_bytes: 24_448, record: { files: [{ path: `${at}summary.pdf` }] } };
    case "e_book":
    case "html_zip":
      return { size_bytes: 3000, record: { files: [{ path: `${at}package.zip` }] } };
  }
}

function genericRow(module: Module, origin: string) {
  const { id, content_type, title } = module;
  const file = fileOf(module, origin);
  return {
    id,
    institution_id: INSTITUTION_ID,
    content_type,
    title,
    json_data: JSON.stringify(file?.record ?? { title }),
    is_published: 1,
    updated_on: CHANGED_ON,
    is_deleted: 0,
    size_bytes: file?.size_bytes ?? 0,
    is_downloadable: file ? 1 : 0,
  };
}

const assessmentRow = ({ id, title }: Module) => ({
  id,
  institution_id: INSTITUTION_ID,
  title,
  skill_id: id,
  article_id: 0,
  no_of_skills: 1,
  show_questions: QUESTIONS,
  is_question_randomization: 0,
  is_option_randomization: 0,
  json_data: null,
  updated_on: CHANGED_ON,
  is_deleted: 0,
});

/** The questions of an assessment; the first shows a picture. */
function questionsOf({ id, title }: Module, origin: string) {
  // Only the question at index 0 gets the picture, which is why it alone is marked downloadable
  // below.
  const picture = `<img src="${origin}/images/icons/tavren.png" alt="">`;
  return Array.from({ length: QUESTIONS }, (_, index) => ({
    id: id * 10 + index,
    article_id: 0,
    question: `${index ? "" : picture}<p>${title}: which of these is number ${index + 1}?</p>`,
    option1: "One",
    correct1: index === 0 ? 1 : 0,
    option2: "Two",
    correct2: index === 1 ? 1 : 0,
    option3: "Three",
    correct3: index === 2 ? 1 : 0,
    option4: "None of them",
    correct4: 0,
    feedback: `It is number ${index + 1}.`,
    skill: title,
    difficulty: 1,
    content_type: "MCQ",
    institution_id: INSTITUTION_ID,
    modified_on: CHANGED_ON,
    is_published: 1,
    is_deleted: 0,
    size_bytes: 0,
    is_downloadable: index ? 0 : 1,
  }));
}

/**
 * The content_id must equal the id that questionsOf gives the same question: module 12 has 120,
 * 121 and 122 in both. The skill_id is the module's id, as in assessmentRow.
 */
const skillRows = ({ id, title }: Module) =>
  Array.from({ length: QUESTIONS }, (_, index) => ({
    id: id * 10 + index,
    institution_id: INSTITUTION_ID,
    skill_id: id,
    content_id: id * 10 + index,
    content_type: "MCQ",
    title,
    is_deleted: 0,
    updated_on: CHANGED_ON,
  }));

/**
 * Splitting an empty text gives one empty entry; the filter removes it, so that isAskedFor sees an
 * empty list and takes it as no restriction.
 */
const split = (text: string) => text.split(",").filter(Boolean);

/** Whether a module is among what was asked for: by its id, by its kind, or with the course. */
function isAskedFor({ cms_content_id, content_type }: Module, ids: string[], types: string[]) {
  // Ids win over kinds: once any id is given, the kinds are not looked at. With neither, every
  // module of the course passes.
  if (ids.length) return ids.includes(String(cms_content_id));
  const type = getContentModuleType(content_type);
  return !types.length || types.includes(type === "games" ? "game" : type);
}

/** The rows that a device keeps of some modules. */
export function contentOf(wanted: Module[], origin: string) {
  const assessments = wanted.filter(({ content_type }) => content_type === "assessment");
  return {
    content_assessments: assessments.map(assessmentRow),
    content: assessments.flatMap((module) => questionsOf(module, origin)),
    content_generic: wanted
      .filter((module) => !assessments.includes(module) && module.content_type !== "assignment")
      .map((module) => genericRow(module, origin)),
    skills_content: assessments.flatMap(skillRows),
  };
}

export const handlers: Handlers = {
  contentservice_download({ params, origin }) {
    // Comparing as text works because both have the form "YYYY-MM-DD hh:mm:ss", where the order of
    // letters is the order of time. The very same moment counts as up to date; without a date the
    // comparison is false and the content is sent.
    if (params.updated_on >= CHANGED_ON) return {};
    const courses = split(params.cms_course_ids);
    const wanted = modules.filter(
      (module) =>
        courses.includes(String(module.cms_course_id)) &&
        isAskedFor(module, split(params.content_ids), split(params.content_types)),
    );
    return contentOf(wanted, origin);
  },

  offline_skills: ({ params }) =>
    split(params.skill_ids).map((id) => ({
      id: Number(id),
      category: "Grade 7",
      subcategory: "What every lesson teaches",
      mastery_topic: "Recognising",
      skill: modules.find((module) => module.id === Number(id))?.title ?? "",
    })),
};
