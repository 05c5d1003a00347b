import type { ClassOfGrade } from "../../class-list/class-grades";
import type { Option } from "../../core/records";
import { codesOf, latestCode, readClassCode } from "../class-codes";
import type { LearnerPlace } from "./user-record";

/** The classes of a campus as the form of a user offers them. */
export type CampusClass = ClassOfGrade;

const codeOf = ({ class_code = "" }: CampusClass) => class_code;
/** A class without a start has a code that tells it. */
export const yearOf = (room: CampusClass) =>
  Number(room.start_date?.slice(0, 4)) || readClassCode(codeOf(room)).year;

const byText = new Intl.Collator("en", { numeric: true }).compare;

export const distinct = <Value extends string | number>(values: Value[]): Option<Value>[] =>
  [...new Set(values)].map((value) => ({ label: String(value), value }));
/** Some classes lack a grade or a section. */
const sorted = (values: (string | number | null)[]) =>
  distinct(values.flatMap((value) => (value ? String(value) : [])).sort(byText));

const inGrade = (grade: string) => (room: CampusClass) => !grade || String(room.grade) === grade;

export const gradeOptions = (classes: CampusClass[]) => sorted(classes.map((room) => room.grade));
export const sectionOptions = (classes: CampusClass[], grade: string) =>
  sorted(classes.filter(inGrade(grade)).map((room) => room.section));
export const sessionOptions = (classes: CampusClass[], { grade, section }: LearnerPlace) =>
  distinct(
    classes
      .filter(inGrade(grade))
      .filter((room) => !section || room.section === section)
      .map(yearOf)
      .filter(Boolean),
  );

export const isComplete = ({ grade, section, session }: LearnerPlace) =>
  Boolean(grade && section && session);

/** The classes of a grade, section and session; none while one of them is missing. */
export function classesAt(classes: CampusClass[], place: LearnerPlace, anySection = false) {
  if (!isComplete(place)) return [];
  return classes.filter(
    (room) =>
      String(room.grade) === place.grade &&
      (anySection || room.section === place.section) &&
      yearOf(room) === place.session,
  );
}

export const classOptions = (classes: CampusClass[]): Option<string>[] =>
  classes
    .map((room) => ({ label: room.alias || codeOf(room), value: codeOf(room) }))
    .sort((one, other) => byText(one.value, other.value));

/** Where a learner learns whose record doesn't say it: in the class that began last. */
export function placeOf(classes: CampusClass[], joined: string): LearnerPlace | undefined {
  const latest = latestCode(codesOf(joined));
  const room = classes.find((one) => latest && codeOf(one) === latest);
  return room && { grade: String(room.grade), section: room.section, session: yearOf(room) };
}

/**
 * The classes of a user after the ticks in a list have changed. They take the place of all that the
 * form has shown as ticked, as when a learner moves; what it has not shown stays.
 */
export function withTicks(held: {
  /** What the record held and the form did not show when it opened. */
  hidden: string[];
  codes: string[];
  listed: string[];
  ticked: string[];
}): string[] {
  const { hidden, codes, listed, ticked } = held;
  const kept = hidden.filter((code) => codes.includes(code) && !listed.includes(code));
  return [...kept, ...ticked];
}
