/*
 * Keeps a register of attendance for each class and answers with a day, a month's sums or a
 * workbook. The marks are made up once per school from a fixed pattern and then live in one list,
 * which assign_attendance changes and the other handlers read. A client first asks for a day and
 * gets the register number and the mark ids; it sends these back to set a mark. Every class has
 * the same learners.
 */
import type { Id } from "../../src/core/records";
import type { Handlers } from "../operation";
import { perSchool, type School } from "../per-school";
import { workbook } from "../workbook";
import { classes } from "./classes";

/**
 * The first learner has the number 1, the others 101 to 108 by their place in the list.
 */
const LEARNERS = [
  "Zarmina Rahimi",
  "Yusuf Hakimi",
  "Parwana Azad",
  "Idris Barakzai",
  "Maryam Sahak",
  "Karim Stanekzai",
  "Nadia Ghafari",
  "Omar Safi",
  "Roya Latifi",
].map((full_name, index) => ({ full_name, user_id: index === 0 ? 1 : 100 + index }));

const DAY = 86_400_000;
/**
 * Gives the day in UTC, whatever the zone of the machine.
 */
const dayOf = (time: number) => new Date(time).toISOString().slice(0, 10);
/** Came into the class some days ago. */
const NEWCOMER = LEARNERS.at(-1)!.user_id;

/**
 * In status, 1 is present, 2 absent and 3 on leave, as the sums below count them.
 */
type Mark = { id: number; class_id: number; user_id: number; day: string; status: number };

/** The last weeks are marked, today is not. */
const marks = perSchool((school): Mark[] => {
  const known: Mark[] = [];
  for (const { class_id } of classes(school)) {
    // Counts from 60 days ago to yesterday, so today stays open for the teacher to mark.
    for (let ago = 60; ago > 0; ago--) {
      const day = dayOf(Date.now() - ago * DAY);
      for (const { user_id } of LEARNERS) {
        if (user_id === NEWCOMER && ago > 3) continue;
        // A remainder in place of chance, so the pattern can be repeated. Learner 1 in class 7 one
        // day ago gives 7 + 5 + 7 = 19, remainder 0, thus leave; remainders 1 and 2 mean absent,
        // the other sixteen present.
        const chance = (user_id * 7 + ago * 5 + class_id) % 19;
        const status = chance === 0 ? 3 : chance < 3 ? 2 : 1;
        known.push({ id: known.length + 1, class_id, user_id, day, status });
      }
    }
  }
  return known;
});

const marksOfMonth = (school: School, class_id: Id, month: number, year: number) =>
  marks(school).filter((mark) => {
    // The zero in front of the month is needed: an unpadded 2026-1 would also match October,
    // November and December.
    const start = `${year}-${String(month).padStart(2, "0")}`;
    return mark.class_id === Number(class_id) && mark.day.startsWith(start);
  });

const count = (known: Mark[], status: number) =>
  known.filter((mark) => mark.status === status).length;

/** The days are told by the number of the register: the class and the day in one. */
const registerOf = (class_id: Id, day: string) => Number(`${class_id}${day.replaceAll("-", "")}`);

function summarise(school: School, class_id: Id, month: number, year: number) {
  const known = marksOfMonth(school, class_id, month, year);
  return LEARNERS.map(({ user_id, full_name }) => {
    const own = known.filter((mark) => mark.user_id === user_id);
    // The order of the statuses must match the names on the left.
    const [presents, absents, leaves] = [1, 2, 3].map((status) => count(own, status));
    return { user_id, full_name, presents, absents, leaves };
  });
}

export const handlers: Handlers = {
  get_attendance({ params, school }) {
    const { class_id } = params;
    const day = params.attendance_date.slice(0, 10);
    const [year, month] = day.split("-").map(Number);
    const known = marksOfMonth(school, class_id, month, year);
    // The average is the share of present marks among all marks of the class in that month: 45 of
    // 50 give 90. A month without marks gives null, not a division by zero.
    return {
      attendance_id: registerOf(class_id, day),
      class_average_current_month: known.length ? (count(known, 1) / known.length) * 100 : null,
      result: LEARNERS.map((learner) => {
        // A learner without a mark that day still gets a row, with null for id and status.
        const mark = known.find((one) => one.day === day && one.user_id === learner.user_id);
        return {
          ...learner,
          attendance_date: day,
          enrollment_date:
            learner.user_id === NEWCOMER ? dayOf(Date.now() - 3 * DAY) : "2026-03-21",
          attendance_details_id: mark?.id ?? null,
          attendance_status: mark?.status ?? null,
        };
      }),
    };
  },

  assign_attendance({ params, school }) {
    const { attendance_date: day, attendance_status: status } = params;
    const user_id = Number(params.user_id);
    const all = marks(school);
    // Mark ids begin at 1, so a null id from an unmarked row finds nothing and leads to a new
    // mark.
    const known = all.find(({ id }) => id === Number(params.attendance_details_id));
    if (known) known.status = status;
    // Takes the eight digits of the day off the register number: 1220260305 is class 12 on
    // 2026-03-05.
    const class_id = Number(String(params.attendance_id).slice(0, -8));
    if (!known) all.push({ id: all.length + 1, class_id, user_id, day, status });
    // Ids follow the length of the list, so after the push that length is the new mark's id.
    return { user_id, attendance_detail_id: known?.id ?? all.length };
  },

  user_attendance_summary({ params, school }) {
    const { class_id, month, year } = params;
    const all = summarise(school, class_id, month, year);
    return { result: all.filter(({ user_id }) => user_id === Number(params.user_id)) };
  },

  class_attendance_summary({ params, school }) {
    const { class_id, month, year } = params;
    const rows = summarise(school, class_id, month, year);
    return workbook([
      ["Learner Name", "Presents", "Absents", "Leaves"],
      ...rows.map((row) => [row.full_name, row.presents, row.absents, row.leaves]),
    ]);
  },
};
