import { vi } from "vitest";
import type { Database } from "@sqlite.org/sqlite-wasm";
import type { Device } from "../../core/host/host";
import { apis } from "../../core/server/operations";
import type { ApiRequest } from "../../core/server/transport";
import { dbConn } from "../database/connection";
import { useDevice } from "../database/device.fixture";
import { insertion } from "../database/put-query";
import { extractQueries } from "../database/statements";
import type { TableName } from "../database/schema";
import { offlineAPIHandler } from ".";

/**
 * A small school on a device: one class of Science with two learners and a teacher, whose course has
 * three lessons, and a class of Maths. The answers' tests add what they are about.
 */
const SCHOOL = { institution_id: 1, school_family_id: 2 };

export const zarmina = { user_id: 11, ...SCHOOL, prole: 0 } as const;
export const idris = { ...zarmina, user_id: 12 } as const;
export const farid = { user_id: 20, ...SCHOOL, prole: 1 } as const;

export const SCIENCE = { class_id: 501, course_id: 71 };
export const MATHS = { class_id: 502, course_id: 72 };

type Row = Record<string, unknown>;

/** Rows as a synchronisation stores them: a missing value becomes the text "null". */
export const put = (table: TableName, ...rows: Row[]) =>
  dbConn.write(rows.map((row) => insertion(table, row)).join("\n"));

export const day = (distance: number) =>
  new Date(Date.now() + distance * 86_400_000).toISOString().slice(0, 10);

const person = (id: number, name: string, role: string) => ({
  id,
  username: name,
  full_name: name,
  email: `${name}@school.test`,
  pwd: `digest of ${name}`,
  active_role: role,
  roles: role,
  profile_image: null,
  ...SCHOOL,
});

const lesson = (cms_course_id: number, lesson_num: number, lesson_name: string) => ({
  cms_course_id,
  lesson_num,
  lesson_name,
  lesson_guid: `${cms_course_id}-${lesson_num}`,
  topic_name: "Basics",
  total_modules: 3,
});

/** Lesson 71-1 has the modules 3110, 1111 and 2112: a video, a test and a game; so have the others. */
const modulesOf = ({ lesson_guid, cms_course_id, lesson_num }: ReturnType<typeof lesson>) =>
  ["video", "assessment", "crossword"].map((content_type, index) => ({
    cms_content_id: Number(`${[3, 1, 2][index]}${lesson_num + (cms_course_id - 71) * 5}1${index}`),
    content_type,
    module_order: index + 1,
    lesson_guid,
    cms_course_id,
  }));

const lessons = [
  lesson(71, 1, "Cells"),
  lesson(71, 2, "Leaves"),
  lesson(71, 3, "Food chains"),
  lesson(72, 1, "Fractions"),
];
const modules = lessons.flatMap(modulesOf);

const schoolClass = (id: number, cms_course_id: number, subject: string, fields: Row = {}) => ({
  id,
  cms_course_id,
  subject,
  class_code: `${subject.toUpperCase()}7A`,
  grade: "7",
  section: "A",
  start_date: day(-100),
  end_date: day(0),
  total_students: 2,
  alias: null,
  institution_id: 1,
  ...fields,
});
const course = (cms_course_id: number, subject: string, total_lessons: number) => ({
  cms_course_id,
  subject,
  total_lessons,
  title: `${subject} 7`,
  grade: "7",
  image: null,
  institution_id: 1,
});

/** Puts a new device with the school under the program. */
export async function openSchool(files?: Partial<Device>): Promise<Database> {
  vi.spyOn(console, "log").mockImplementation(() => {});
  const database = useDevice({
    // Like a desktop it says what is wrong with a statement.
    queryDatabase: async (text) =>
      extractQueries(text).map((sql) =>
        database.exec({ sql, rowMode: "object", returnValue: "resultRows" }),
      ),
    ...files,
  });
  await put("users", person(11, "zarmina", "learner"), person(12, "idris", "learner"), {
    ...person(20, "farid", "teacher"),
    roles: "teacher,learner",
  });
  await put(
    "classes",
    schoolClass(501, 71, "Science"),
    schoolClass(502, 72, "Maths", { alias: "Numbers" }),
    schoolClass(503, 72, "History", { end_date: day(-1) }),
  );
  const link = (user_id: number, class_id: number, role: number) => ({
    user_id,
    class_id,
    role,
    institution_id: 1,
  });
  await put(
    "users_classes",
    link(11, 501, 0),
    link(11, 502, 0),
    link(11, 503, 0),
    link(12, 501, 0),
    link(20, 501, 1),
    link(20, 502, 2),
  );
  await put("courses", course(71, "Science", 3), course(72, "Maths", 1));
  await put("courses_lessons", ...lessons);
  await put(
    "lessons_content",
    ...modules.map(({ content_type, ...place }) => ({ ...place, module_alias: null })),
  );
  await put(
    "content",
    ...modules.map(({ cms_content_id, content_type }) => ({
      cms_content_id,
      content_type,
      title: `${content_type} ${cms_content_id}`,
      direct_url: null,
    })),
  );
  return database;
}

/** The data of an answer, asked for as the program does it in offline mode. */
export async function ask(name: keyof typeof apis, fields: object, user_data: object = zarmina) {
  const request = { api: apis[name].api, params: { ...fields, user_data } } as unknown;
  // Each test knows what it has asked for.
  // eslint-disable-next-line @typescript-eslint/no-explicit-any
  return (await offlineAPIHandler(request as ApiRequest)).data as any;
}
