import type { Row } from "../../core/host/host";
import type { Id } from "../../core/records";
import { dbConn } from "../database/connection";
import { insertion } from "../database/put-query";
import { applyParams, type Parameters } from "../database/statements";
import { all, type Person, read } from "./answer";
import {
  attemptOf,
  courseOf,
  judgeModule,
  type Result,
  type ResultContext,
  saveContentAttempt,
  storeResults,
} from "./attempts";
import { parseText } from "./json-text";
import { storeSurely } from "./store-surely";
import { localizeFileUrls } from "./stored-files";

/** Tests: the questions that a person gets, what was answered so far, and the result. */

/** `showQuestions` is how many a teacher has chosen for the class. */
export type Tested = Person & { showQuestions?: number };

type Assessment = {
  title: string;
  skill_id: Id;
  article_id: Id | null;
  no_of_skills: number;
  show_questions: number;
  is_question_randomization: number;
  is_option_randomization: number;
  json_data: string | null;
  is_completed: number;
  bookmarking_data: string | null;
};

type Question = Row & { id: Id; article_id: Id | null };
type Article = Row & { id: Id };

/** The `json_data` of an assessment with several skills. */
type Skills = {
  skills?: { skill_id: Id; article_id?: Id | null }[];
  /** `filter_key` is a column of the questions. */
  filters?: { filter_key: string; filter_value: Id }[] | null;
};

/** What a player has sent to go on with later. */
type Bookmark = { questions?: { id: Id }[]; articles?: { id: Id }[] };

type Selection = { questions: Question[]; articles: Article[] };

type AssessmentData = Selection & {
  title: string;
  is_option_randomization: boolean | 0;
  bookmarking_data?: string;
};

const OWN_ATTEMPT = `institution_id = @institution_id AND user_id = @user_id
  AND assessment_id = @id`;

const IS_QUESTION = "is_deleted = 0 AND upper(content_type) IN ('MCQ', 'ARTICLE')";

const isSet = (article_id: Id | null | undefined) => Number(article_id ?? 0) !== 0;

/**
 * The published questions of the skill `@skill_id`, at most `@limit`; with an article only those
 * about `@article_id`. What the skill says of itself stands in the place of the question's own words.
 */
const buildSkillQuestionsQuery = (condition: string, isRandom: boolean, hasArticle: boolean) => `
  SELECT cms_content.*, CAST(@skill_id AS INTEGER) AS skill_id, skills.skill, skills.category,
    skills.subcategory, 0 AS is_taken
  FROM cms_content LEFT JOIN skills ON skills.id = @skill_id
  WHERE ${all(
    `cms_content.id IN (SELECT content_id FROM skills_content
      WHERE skill_id = @skill_id AND ${IS_QUESTION})`,
    "is_published = 1 AND is_deleted = 0",
    hasArticle && "article_id = @article_id",
    condition,
  )}
  ORDER BY ${isRandom ? "random()" : "cms_content.id"} LIMIT @limit;`;

const numbers = (rows: { id: Id }[] = []) =>
  rows.map(({ id }) => Number(id)).filter(Number.isSafeInteger);

async function findArticles(ids: number[]): Promise<Article[]> {
  return read<Article>(`SELECT * FROM content_articles WHERE id IN (${ids.join()});`);
}

/** Exactly what the learner had, in the same order. */
async function resume({ questions, articles }: Bookmark): Promise<Selection> {
  const ids = numbers(questions);
  const found = await read<Question>(
    `SELECT cms_content.*, link.skill_id, skills.skill, skills.category, skills.subcategory,
       skills.mastery_topic
     FROM cms_content
       JOIN (SELECT content_id, max(skill_id) AS skill_id FROM skills_content
         WHERE content_id IN (${ids.join()}) AND ${IS_QUESTION}
         GROUP BY content_id) AS link ON link.content_id = cms_content.id
       LEFT JOIN skills ON skills.id = link.skill_id;`,
  );
  found.sort((first, second) => ids.indexOf(Number(first.id)) - ids.indexOf(Number(second.id)));
  return { questions: found, articles: await findArticles(numbers(articles)) };
}

/** The conditions that the questions of every skill must meet. */
async function readFilters(filters: Skills["filters"]) {
  const columns = await read("SELECT name FROM pragma_table_info('cms_content');");
  const values: Parameters = {};
  const conditions = (filters ?? []).map(({ filter_key, filter_value }, index) => {
    if (!columns.some(({ name }) => name === filter_key)) {
      throw new Error(`Questions cannot be chosen by "${filter_key}".`);
    }
    values[`filter_${index}`] = filter_value;
    return `cms_content.${filter_key} = @filter_${index}`;
  });
  return { condition: all(...conditions), values };
}

async function choose(assessment: Assessment, limit: number): Promise<Selection> {
  const { skill_id, article_id, no_of_skills, json_data } = assessment;
  const isRandom = Boolean(assessment.is_question_randomization || assessment.is_completed);
  const { skills = [], filters }: Skills =
    no_of_skills === 1
      ? { skills: [{ skill_id, article_id }] }
      : ((parseText(json_data) as Skills) ?? {});
  const { condition, values } = await readFilters(filters);

  const questions = new Map<Id, Question>();
  const articles: number[] = [];
  let article: Id = 0;
  for (const skill of skills) {
    // A skill without an article asks about the one before it.
    article = skill.article_id ?? article;
    if (isSet(article)) articles.push(Number(article));
    const found = await read<Question>(
      buildSkillQuestionsQuery(condition, isRandom, isSet(article)),
      { ...values, skill_id: skill.skill_id, article_id: article, limit },
    );
    for (const question of found) {
      if (!questions.has(question.id)) questions.set(question.id, question);
    }
  }
  return {
    questions: [...questions.values()].slice(0, limit),
    articles: await findArticles(articles),
  };
}

/** Everything that the player needs to ask a person; nothing for an id that is none. */
export async function getAssessmentData(
  id: Id | undefined,
  { user_id, institution_id, showQuestions }: Tested,
): Promise<{ error_code: 0; data: AssessmentData } | undefined> {
  if (!(Number(id) >= 1)) {
    console.error("Invalid content id to getAssessmentData", id);
    return;
  }
  const own = { id, user_id, institution_id };
  // A full device can still ask: it just cannot keep the answers so far.
  await dbConn
    .write(
      `INSERT INTO assessments_attempts (institution_id, assessment_id, user_id, is_completed,
         questions_attempted, total_questions)
       SELECT @institution_id, @id, @user_id, 0, 0, 10
       WHERE NOT EXISTS (SELECT 1 FROM assessments_attempts WHERE ${OWN_ATTEMPT});`,
      own,
    )
    .catch(console.error);
  const [assessment] = await read<Assessment>(
    `SELECT content_assessments.*, is_completed, bookmarking_data
     FROM content_assessments
       LEFT JOIN (SELECT is_completed, bookmarking_data FROM assessments_attempts
         WHERE ${OWN_ATTEMPT}) ON 1
     WHERE content_assessments.id = @id;`,
    own,
  );
  if (!assessment) {
    const data = { title: "", is_option_randomization: 0 as const, questions: [], articles: [] };
    return { error_code: 0, data };
  }

  const { title, is_option_randomization, show_questions, bookmarking_data } = assessment;
  const bookmark = parseText(bookmarking_data) as Bookmark | undefined;
  const { questions, articles } = bookmark
    ? await resume(bookmark)
    : await choose(assessment, showQuestions ?? show_questions);
  // Nobody can answer questions about a text that is not here.
  const isReadable = articles.length > 0 || !questions.some((row) => isSet(row.article_id));
  return {
    error_code: 0,
    data: {
      title,
      is_option_randomization: is_option_randomization === 1,
      questions: isReadable ? await withLocalFiles(questions) : [],
      ...(bookmark && { bookmarking_data: bookmarking_data! }),
      articles: await withLocalFiles(articles),
    },
  };
}

const withLocalFiles = async <Found>(rows: Found[]): Promise<Found[]> =>
  JSON.parse(await localizeFileUrls(JSON.stringify(rows)));

export async function clearBookmarking(user_id: Id | undefined, id: Id): Promise<void> {
  await dbConn.write(
    `UPDATE assessments_attempts SET bookmarking_data = NULL
     WHERE user_id = @user_id AND assessment_id = @id;`,
    { user_id, id },
  );
}

type Saved = Result & { is_bookmarking?: number; json_data?: unknown };

/** Keeps what is answered so far, or records the result. */
export async function saveAssessmentData(
  result: Saved,
  id: string,
  person: Person,
  context: ResultContext,
): Promise<void> {
  const { user_id, institution_id } = person;
  const { is_bookmarking, json_data } = result;
  const isUnfinished = Number(is_bookmarking) === 1;
  // Some players send what they keep as JSON text already.
  const bookmark = typeof json_data === "string" ? json_data : JSON.stringify(json_data);
  const keep = applyParams(
    `UPDATE assessments_attempts SET bookmarking_data = ${isUnfinished ? "@bookmark" : "NULL"}
     WHERE ${OWN_ATTEMPT};`,
    { id, user_id, institution_id, bookmark },
  );
  // The answers are there until the result is.
  const isRecorded =
    !isUnfinished &&
    (await saveContentAttempt(result, `1${id}`, person, context, "assessment", keep));
  if (!isRecorded) await storeSurely(keep);
}

type ClassResult = {
  json_data: {
    clickerData: { clickerStudentsData: { user_id: Id; data: { dto: string } }[] };
  };
};

/** The results of a class that has answered with clickers; the server makes their lessons of them. */
export async function saveClickerAssessmentData(
  { json_data }: ClassResult,
  id: string,
  teacher: Person,
  { class_id, course: known }: ResultContext,
): Promise<void> {
  const course = known ?? (await courseOf(class_id));
  const place = { class_id, content_id: `1${id}` };
  const attempts = json_data.clickerData.clickerStudentsData.map(({ user_id, data }) => {
    const result = parseText(data.dto) as Result | undefined;
    if (!result) return "";
    const content_status = judgeModule(result, "assessment", course);
    const attempt = attemptOf(result, place, { ...teacher, user_id }, content_status);
    return insertion("users_content_attempts", attempt);
  });
  const { user_id, institution_id } = teacher;
  const closing = applyParams(
    `UPDATE assessments_attempts SET bookmarking_data = NULL, is_completed = 1
     WHERE ${OWN_ATTEMPT};`,
    { id, user_id, institution_id },
  );
  await storeResults(attempts.join("\n") + closing);
}
