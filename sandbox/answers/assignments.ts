import dayjs from "dayjs";
import timezone from "dayjs/plugin/timezone";
import utc from "dayjs/plugin/utc";
import type { AssignmentRow } from "../../src/assignments/assignment-list";
import { EnumAssignmentStatus, EnumAssignmentType } from "../../src/core/enums";
import type { Period } from "../../src/reports/load";
import { type Handlers, pageOf, perSchool, type School } from "../operation";
import type { Account } from "../people";
import { classesOf } from "./classes";

dayjs.extend(utc);
dayjs.extend(timezone);

const { NOT_SUBMITTED, SUBMITTED, COMPLETED } = EnumAssignmentStatus;
const PAGE_SIZE = 7;

type Assignment = {
  id: number;
  class_id: number;
  title: string;
  start_date: dayjs.Dayjs;
  due_date: dayjs.Dayjs;
  /** What the classmates without an account have done. */
  others: { submitted: number; graded: number };
};

function assignment(
  id: number,
  class_id: number,
  title: string,
  [start, due]: [number, number],
  others: Assignment["others"],
): Assignment {
  const day = (days: number) => dayjs.utc().add(days, "day").startOf("hour");
  return { id, class_id, title, start_date: day(start), due_date: day(due), others };
}

export const assignments = perSchool(() => [
  assignment(901, 501, "Draw a plant cell and name its parts", [-20, -13], {
    submitted: 23,
    graded: 23,
  }),
  assignment(902, 501, "A food chain near your home", [-9, -2], { submitted: 21, graded: 12 }),
  assignment(903, 501, "Keep a water diary for a week", [-3, 4], { submitted: 6, graded: 0 }),
  assignment(904, 501, "How do levers help at work?", [3, 10], { submitted: 0, graded: 0 }),
  assignment(905, 502, "Fractions in the kitchen", [-16, -10], { submitted: 25, graded: 25 }),
  assignment(906, 502, "Prime numbers up to 100", [-8, 0], { submitted: 17, graded: 9 }),
  assignment(907, 502, "Measure the angles of your room", [-2, 1], { submitted: 3, graded: 0 }),
]);

type Work = { status: number; earned_score?: number; attempted_on?: dayjs.Dayjs };

/** By learner and assignment. */
const work = perSchool((school) => {
  const known = new Map<string, Work>();
  const done = (user_id: number, id: number, days: number, earned_score?: number) => {
    const { due_date } = assignments(school).find((entry) => entry.id === id)!;
    known.set(`${user_id} ${id}`, {
      status: earned_score === undefined ? SUBMITTED : COMPLETED,
      earned_score,
      attempted_on: due_date.add(days, "day"),
    });
  };
  done(1, 901, -2, 85.5);
  done(1, 905, 1, 72);
  done(1, 902, -1);
  return known;
});

export const workOf = (school: School, { user_id }: Account, { id }: Assignment): Work =>
  work(school).get(`${user_id} ${id}`) ?? { status: NOT_SUBMITTED };

export function assignmentsOf(school: School, account: Account, class_id: unknown) {
  const own = classesOf(school, account).filter(
    (entry) => !Number(class_id) || entry.class_id === Number(class_id),
  );
  return assignments(school).flatMap((entry) => {
    const room = own.find((candidate) => candidate.class_id === entry.class_id);
    return room ? { entry, room } : [];
  });
}

/** A learner's submitted work of a time, the newest first. */
export function submittedWork(school: School, account: Account, period: Period, class_id: unknown) {
  return assignmentsOf(school, account, class_id)
    .map(({ entry, room }) => ({ entry, room, ...workOf(school, account, entry) }))
    .filter(({ attempted_on }) => {
      const day = attempted_on?.format("YYYY-MM-DD");
      return day && day >= period.start_date && day <= period.end_date;
    })
    .sort((first, second) => second.attempted_on!.diff(first.attempted_on));
}

const TIME = "YYYY-MM-DDTHH:mm:ss";

export const handlers: Handlers = {
  learner_assignments({ params, account, school }) {
    const { class_id, time_zone = "UTC" } = params;
    return assignmentsOf(school, account, class_id).map(({ entry, room }): AssignmentRow => {
      const { subject, alias, grade, section } = room;
      return {
        id: entry.id,
        assignment_id: entry.id,
        class_id: entry.class_id,
        title: entry.title,
        ...{ subject, alias, grade, section },
        assignment_type: EnumAssignmentType.GRADED,
        assignment_status: workOf(school, account, entry).status,
        start_date: entry.start_date.tz(time_zone).format(TIME),
        due_date: entry.due_date.tz(time_zone).format(TIME),
      };
    });
  },

  teacher_assignments({ params, account, school }) {
    const learners = [...work(school).keys()];
    const rows = assignmentsOf(school, account, params.class_id).map(
      ({ entry, room }): AssignmentRow => {
        const known = learners.flatMap((key) =>
          key.endsWith(` ${entry.id}`) ? work(school).get(key)! : [],
        );
        const graded = known.filter(({ status }) => status === COMPLETED);
        const { subject, alias, grade, section, total_students } = room;
        return {
          id: entry.id,
          class_id: entry.class_id,
          title: entry.title,
          ...{ subject, alias, grade, section, total_students },
          assignment_type: EnumAssignmentType.GRADED,
          total_submissions: entry.others.submitted + known.length,
          total_graded: entry.others.graded + graded.length,
          start_date: entry.start_date.format(TIME),
          due_date: entry.due_date.format(TIME),
        };
      },
    );
    return pageOf(rows, params.page, PAGE_SIZE);
  },

  assignments_report({ params, account, school }) {
    const rows = submittedWork(school, account, params, params.class_id).map((done) => ({
      id: done.entry.id,
      assignment_id: done.entry.id,
      title: done.entry.title,
      subject: done.room.subject,
      earned_score: done.earned_score ?? null,
      is_late_submission: Number(done.attempted_on!.isAfter(done.entry.due_date)),
    }));
    return pageOf(rows, params.page, PAGE_SIZE);
  },
};
