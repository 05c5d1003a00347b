import type { ClassRecord, ManagedUser } from "../../core/records";
import type { ReplyTo } from "../../core/server/api";
import { all, type Answers, contains, read, readPage } from "./answer";

/** The people, classes and courses of the school. */

type CourseRow = ReplyTo<"campus_lessons">["data"][number];
type PatchLesson = ReplyTo<"patch_lessons">["data"]["results"][number];

const PAGE_SIZE = 30;

/** The classes in which a user has one of the roles of `users_classes`. */
const linked = (role: number, column: string, name: string) =>
  `group_concat(CASE WHEN link.role = ${role} THEN classes.${column} END) AS ${name}`;

/**
 * The commas on both sides make whole names match: 'Teacher,Learner' becomes ',teacher,learner,',
 * which contains ',learner,'. The role given here must be in lower case.
 */
const isIn = (role: string) => `instr(',' || lower(users.roles) || ',', ',${role},') > 0`;

export const schoolAnswers: Answers = {
  async get_user(fields, { institution_id, school_family_id }) {
    const { page, class_code, username, grade, subject, email, full_name } = fields;
    // Takes both `true` and "true"; a missing field counts as false. The join below then sees
    // roles 0 and 1 alone, so `link.id IS NULL` finds users without such a link, even if they have
    // one of role 2.
    const isUnenrolled = String(fields.is_unenrolled_students) === "true";
    const users = `
      SELECT users.*,
        ${linked(0, "class_code", "learner_class_codes")},
        ${linked(1, "class_code", "teacher_class_codes")},
        ${linked(2, "grade", "class_teacher_grade")},
        ${linked(2, "section", "class_teacher_section")}
      FROM users
        LEFT JOIN users_classes AS link
          ON link.user_id = users.id ${isUnenrolled ? "AND link.role IN (0, 1)" : ""}
        LEFT JOIN classes ON classes.id = link.class_id
      WHERE ${all(
        "users.institution_id = @institution_id",
        "users.school_family_id = @school_family_id",
        "users.is_deleted = 0",
        class_code && "classes.class_code = @class_code",
        username && contains("users.username", "username"),
        grade && "classes.grade = @grade",
        subject && "classes.subject = @subject",
        email && contains("users.email", "email"),
        full_name && contains("users.full_name", "full_name"),
        isUnenrolled && `link.id IS NULL AND (${isIn("learner")} OR ${isIn("teacher")})`,
      )}
      GROUP BY users.id`;
    // The ids of the session come last, so they win over fields of the same name.
    const { result, total_pages } = await readPage<ManagedUser & { pwd: string }>(
      users,
      { size: PAGE_SIZE, page, order: "id DESC" },
      { ...fields, institution_id, school_family_id },
    );
    // `users.*` brings the `pwd` column along; it is dropped from each row here.
    return { data: { result: result.map(({ pwd, ...user }) => user), total_pages } };
  },

  // Both end dates count: a class that ends today is still listed. A class without a start or end
  // date is not, as BETWEEN with NULL is not true. CURRENT_DATE is the date in UTC.
  async classes(_, { user_id, institution_id, prole }) {
    const data = await read<ClassRecord>(
      `SELECT classes.*, link.class_id, link.user_id, link.role
       FROM users_classes AS link
         JOIN classes ON classes.id = link.class_id
           AND classes.institution_id = link.institution_id
       WHERE link.user_id = @user_id AND link.institution_id = @institution_id
         AND link.role = @prole AND is_active = 1 AND is_deleted = 0
         AND CURRENT_DATE BETWEEN date(start_date) AND date(end_date);`,
      { user_id, institution_id, prole },
    );
    return { data };
  },

  async get_class(fields) {
    // `name` is searched for in `class_code`. For `is_active` a 0 is a real filter, so it is
    // tested as text: "0" is truthy, while null and undefined become "" and add no condition.
    const { grade, subject, section, name, is_active } = fields;
    const classes = `
      SELECT id, institution_id, class_code, grade, subject, section, cms_course_id AS course,
        is_active, is_stream_disabled, start_date, end_date, total_students, alias
      FROM classes
      WHERE ${all(
        "institution_id = @institution_id",
        "is_deleted = 0",
        grade && "grade = @grade",
        subject && "subject = @subject",
        section && contains("section", "section"),
        name && contains("class_code", "name"),
        String(is_active ?? "") && "is_active = @is_active",
      )}`;
    const { page } = fields;
    return { data: await readPage(classes, { size: PAGE_SIZE, page, order: "id DESC" }, fields) };
  },

  // Several classes with the same grade, subject and course give one row. Classes whose course is
  // 0 or NULL drop out.
  async campus_lessons(_, { institution_id }) {
    const data = await read<CourseRow>(
      `SELECT DISTINCT grade, subject, cms_course_id FROM classes
       WHERE institution_id = @institution_id AND cms_course_id <> 0 AND is_active = 1
         AND is_deleted = 0;`,
      { institution_id },
    );
    return { data };
  },

  async patch_lessons(fields) {
    const { title, grade, subject } = fields;
    const filters = all(
      title && contains("title", "title"),
      grade && "grade = @grade",
      subject && "subject = @subject",
    );
    // Without a filter the condition is empty, and TRUE keeps the statement valid: every course
    // comes back.
    const results = await read<PatchLesson>(
      `SELECT * FROM courses WHERE ${filters || "TRUE"};`,
      fields,
    );
    return { data: { results } };
  },
};
