import { roomsOf } from "../network";
import { type Handlers, has, pageOf, refuse } from "../operation";
import type { School } from "../per-school";
import { classCode } from "../past-classes";
import { accounts, INSTITUTION_ID } from "../people";
import { isDay, rowsOf, workbook } from "../workbook";
import {
  classes,
  everyClass,
  optionalClasses,
  otherClasses,
  type SchoolClass,
  schoolClass,
} from "./classes";

/** What administrators do with the classes of a campus. */

const CLASSES_ON_A_PAGE = 10;

const COLUMNS = [
  "grade",
  "subject",
  "section",
  "alias",
  "start_date",
  "end_date",
  "is_active",
] as const;

const classesAt = (school: School, institution_id: unknown) =>
  everyClass(school).filter((room) => room.institution_id === Number(institution_id));

const find = (school: School, id: unknown) =>
  everyClass(school).find(({ class_id }) => class_id === Number(id));

type NewClass = Pick<SchoolClass, "subject" | "grade" | "section" | "start_date"> &
  Partial<SchoolClass>;

/** Two classes of one code are refused. */
function add(school: School, fields: NewClass) {
  const { subject, grade, section, start_date, institution_id = INSTITUTION_ID } = fields;
  const class_code = classCode(subject, grade, section, start_date);
  if (classesAt(school, institution_id).some((room) => room.class_code === class_code)) {
    return refuse(-4, `There is a class ${class_code} already.`);
  }
  const class_id = Math.max(...everyClass(school).map((room) => room.class_id)) + 1;
  const list = institution_id === INSTITUTION_ID ? classes(school) : otherClasses(school);
  list.push(schoolClass(school, { ...fields, class_id, class_code }));
}

export const handlers: Handlers = {
  archive_class() {},

  get_class({ params, school }) {
    const found = classesAt(school, params.institution_id).filter(
      (room) =>
        has(room.class_code, params.name) &&
        has(room.section, params.section) &&
        (!params.grade || room.grade === params.grade) &&
        (!params.subject || room.subject === params.subject) &&
        (params.is_active === "" || room.is_active === Number(params.is_active)) &&
        (!params.is_no_lesson_listing || (room.is_active && !room.cms_course_id)),
    );
    const rows = found.map(({ class_id, cms_course_id, start_date, ...room }) => ({
      ...room,
      id: class_id,
      course: cms_course_id,
      start_date: `${start_date}T00:00:00.000Z`,
    }));
    return pageOf(rows, params.page, CLASSES_ON_A_PAGE);
  },

  get_institutes_classes({ params, school }) {
    const real = classesAt(school, params.institution_id).filter((room) => room.is_active);
    const isReal = (id: number) => real.some(({ class_id }) => class_id === id);
    const rooms = roomsOf(school, Number(params.institution_id));
    return [...real, ...rooms.filter(({ class_id }) => !isReal(class_id))];
  },

  add_class({ params, school }) {
    const { course, is_active, is_stream_disabled, institution_id, ...fields } = params;
    return add(school, {
      ...fields,
      cms_course_id: course,
      is_active: is_active ? 1 : 0,
      is_stream_disabled: is_stream_disabled ? 1 : 0,
      institution_id: Number(institution_id),
    });
  },

  update_class({ params, school }) {
    const room = find(school, params.class_id);
    if (!room) return refuse(-4, "There is no such class.");
    const { start_date, end_date, alias, default_language } = params;
    Object.assign(room, { start_date, end_date, alias, default_language });
    room.cms_course_id = Number(params.course);
    room.is_active = params.is_active ? 1 : 0;
  },

  /** Nobody is left in a class that is gone. */
  delete_class({ params, school }) {
    const room = find(school, params.class_id);
    if (!room) return refuse(-4, "There is no such class.");
    for (const list of [classes(school), optionalClasses(school), otherClasses(school)]) {
      const place = list.indexOf(room);
      if (place !== -1) list.splice(place, 1);
    }
    const isLeft = (code: string) => code !== room.class_code;
    for (const person of accounts(school)) {
      person.learner_class_codes = person.learner_class_codes.filter(isLeft);
      person.teacher_class_codes = person.teacher_class_codes.filter(isLeft);
    }
  },

  export_class: ({ params, school }) =>
    workbook([
      ["class_code", ...COLUMNS],
      ...classesAt(school, params.institution_id).map((room) => [
        room.class_code,
        ...COLUMNS.map((name) => room[name]),
      ]),
    ]),

  /** A class that is there already is changed. */
  async import_class({ params, school }) {
    const rows = await rowsOf(params.file, COLUMNS, (row) => {
      const missing = (["grade", "subject", "section"] as const).find((name) => !row[name]);
      if (missing) return `no ${missing}`;
      const wrong = (["start_date", "end_date"] as const).find((name) => !isDay(row[name]));
      return wrong !== undefined && `no ${wrong} such as 2026-03-21`;
    });
    if (!Array.isArray(rows)) return rows;
    for (const { grade, subject, section, start_date, alias, end_date, is_active } of rows) {
      const institution_id = Number(params.institution_id);
      const code = classCode(subject, grade, section, start_date);
      const known = classesAt(school, institution_id).find((room) => room.class_code === code);
      const changes = { alias, end_date, is_active: is_active === "0" ? 0 : 1 } as const;
      if (known) Object.assign(known, changes);
      else add(school, { grade, subject, section, start_date, institution_id, ...changes });
    }
  },
};
