import type { ApiReply, DownloadCourseSpec, Id } from "../../core/records";
import { callWebAPI } from "../../core/server/api";
import { RequestFailure } from "../../core/server/transport";
import { checkIfNull } from "../../core/values/numbers";
import { isSameId } from "../../core/values/same-id";
import { dbConn } from "../database/connection";
import { generatePutQuery } from "../database/put-query";
import { applyParams, sanitize } from "../database/statements";
import { sinceMark } from "../marks";
import type { Run } from "./state";
import { downloadableNames } from "./tables";

declare module "../../core/server/api" {
  interface Operations {
    /** What of a course has changed since a time, UTC; ids and types are joined by commas. */
    contentservice_download: {
      sends: {
        cms_course_ids: string;
        content_types: string;
        content_ids: string;
        updated_on: string;
      };
      gives: CourseContent;
    };
  }
}

/** Rows of the tables of the same name, except for `content`. */
type CourseContent = {
  content_assessments?: object[];
  content?: object[];
  content_articles?: object[];
  content_generic?: object[];
  skills_content?: object[];
};

/** The server answered, and said no. */
export class Refusal extends Error {
  constructor({ error_code }: ApiReply) {
    super(`The server refused with ${error_code}.`);
  }
}

/** The data of a reply; a refusal fails like a request, so that nobody takes it for "no changes". */
export function acceptedData<Data>(reply: ApiReply<Data>): Data {
  if (!(reply.error_code >= 0)) throw new Refusal(reply);
  return reply.data;
}

export const isServerAtFault = (failure: unknown) =>
  failure instanceof Refusal ||
  (failure instanceof RequestFailure && Number(failure.status) >= 500);

/** What of a course was asked for, joined by commas, and up to when it has come. */
export type AskedCourse = {
  cms_course_id: Id;
  content_types: string;
  content_ids: string;
  date?: string | null;
};

/**
 * Writes down what is asked for; a course that is asked for in another way begins anew. Files that
 * failed before are worth new tries.
 */
export function rememberCourses(courses: DownloadCourseSpec[]): Promise<void> {
  const script = courses.map(({ course_id, content_types, content_ids }) =>
    applyParams(
      `INSERT OR REPLACE INTO content_download (cms_course_id, content_types, content_ids)
       SELECT @course_id, @types, @ids WHERE NOT EXISTS (SELECT 1 FROM content_download
         WHERE cms_course_id = @course_id AND content_types = @types AND content_ids = @ids);`,
      { course_id, types: content_types.join(","), ids: content_ids.join(",") },
    ),
  );
  const retries = downloadableNames.map(
    (table) => `UPDATE ${table} SET client_retries = 0 WHERE is_ready = 0;`,
  );
  return dbConn.write([...script, ...retries].join("\n"));
}

/** What was asked for of a download's courses, in their order. */
export async function askedCourses(courses: DownloadCourseSpec[]): Promise<AskedCourse[]> {
  const ids = courses.map(({ course_id }) => sanitize(course_id)).join(", ");
  const rows = await dbConn.query<AskedCourse>(
    `SELECT * FROM content_download WHERE cms_course_id IN (${ids});`,
  );
  return courses.flatMap(
    ({ course_id }) => rows.find((row) => isSameId(row.cms_course_id, course_id)) ?? [],
  );
}

async function scriptOf(content: CourseContent): Promise<string> {
  const byUpdate = { date_column_name: "updated_on" };
  const scripts = [
    ["content_assessments", content.content_assessments, byUpdate],
    ["cms_content", content.content, { date_column_name: "modified_on", is_ready: true }],
    ["content_articles", content.content_articles, { ...byUpdate, is_ready: true }],
    ["content_generic", content.content_generic, { ...byUpdate, is_ready: true }],
    ["skills_content", content.skills_content, {}],
  ] as const;
  let script = "";
  for (const [table, rows, options] of scripts) {
    if (rows?.length) script += await generatePutQuery(rows, table, options);
  }
  return script;
}

/**
 * Brings the content records of a course: all of them, or what has changed since its date. They are
 * stored together with the new date or not at all: a program that ends in between asks again.
 */
export async function fetchCourse(run: Run, course: AskedCourse, date: string): Promise<void> {
  const { cms_course_id, content_types, content_ids } = course;
  const reply = await callWebAPI("contentservice_download", {
    cms_course_ids: String(cms_course_id),
    content_types,
    content_ids,
    updated_on: sinceMark(checkIfNull(course.date, "")),
    isForcedOnline: true,
  });
  const script = await scriptOf(acceptedData(reply) ?? {});
  // A cancelled course must not come back.
  if (run.signal.aborted) return;
  const mark = "UPDATE content_download SET date = @date WHERE cms_course_id = @cms_course_id;";
  await dbConn.write(script + applyParams(mark, { date, cms_course_id }));
}
