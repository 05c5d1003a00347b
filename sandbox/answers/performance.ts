import { EnumContentStatus } from "../../src/core/enums";
import { groupBy } from "../../src/core/values/lists";
import type { Period } from "../../src/reports/ranges";
import { lessonsOf, required } from "../courses";
import { type Handlers, pageOf } from "../operation";
import type { School } from "../per-school";
import type { Account } from "../people";
import { progress } from "../progress";
import { assignmentsOf, submittedWork } from "./assignments";
import { classesOf } from "./classes";

const PAGE_SIZE = 7;
const { COMPLETED } = EnumContentStatus;

export const sum = (values: number[]) => values.reduce((total, value) => total + value, 0);

/** Of the values that there are. */
export function mean(values: (number | null | undefined)[]): number | null {
  const present = values.filter((value) => typeof value === "number");
  return present.length ? sum(present) / present.length : null;
}

/** What a learner has done in the lessons of one class, or of all; the newest first. */
export function lessonResults(school: School, account: Account, class_id: unknown) {
  return classesOf(school, account)
    .filter((room) => !Number(class_id) || room.class_id === Number(class_id))
    .flatMap(({ class_id, cms_course_id, subject }) =>
      lessonsOf(cms_course_id).flatMap((lesson) => {
        const known = required(lesson.lesson_guid)
          .flat()
          .map((module) => progress(school).of(account.user_id, class_id, module.cms_content_id));
        const attempted_on = known
          .map((module) => module.attempted_on ?? "")
          .sort()
          .at(-1);
        if (!attempted_on) return [];
        const avg_accuracy = mean(known.map(({ accuracy }) => accuracy));
        return {
          ...lesson,
          ...progress(school).ofLesson(account.user_id, class_id, lesson.lesson_guid),
          id: `${class_id}-${lesson.lesson_guid}`,
          subject,
          class_id,
          course_id: cms_course_id,
          attempted_on,
          avg_accuracy,
          is_trackable_attempted: Number(avg_accuracy !== null),
          time_spent_in_seconds: sum(known.map((module) => module.time_spent_in_seconds)),
        };
      }),
    )
    .sort((first, second) => second.attempted_on.localeCompare(first.attempted_on));
}

export function resultsOf(school: School, account: Account, period: Period, class_id: unknown) {
  return lessonResults(school, account, class_id).filter(({ attempted_on }) => {
    const day = attempted_on.slice(0, 10);
    return day >= period.start_date && day <= period.end_date;
  });
}

type Result = ReturnType<typeof lessonResults>[number];
export const isCompleted = ({ completion_type }: Result) => completion_type === COMPLETED;
export const averageOf = (rows: Result[]) => mean(rows.map(({ avg_accuracy }) => avg_accuracy));

/** From the best to the weakest lesson, and back. */
export function inRanking(lessons: Pick<Result, "lesson_name" | "avg_accuracy">[]) {
  const strength = lessons
    .flatMap(({ lesson_name, avg_accuracy }) =>
      avg_accuracy === null ? [] : { lesson_name, avg_accuracy },
    )
    .sort((first, second) => second.avg_accuracy - first.avg_accuracy);
  return { strength, weakness: strength.toReversed() };
}

export const handlers: Handlers = {
  learner_stats_global({ params, account, school }) {
    const rows = resultsOf(school, account, params, 0);
    const work = submittedWork(school, account, params, 0).map((done) => ({
      ...done,
      subject: done.room.subject,
    }));
    const subjects = [...groupBy(work, "subject")];
    const given = assignmentsOf(school, account, 0).map(({ room }) => room);
    return {
      stats: {
        lessons_completed: rows.filter(isCompleted).length,
        time_spent_in_seconds: sum(rows.map(({ time_spent_in_seconds: time }) => time)),
      },
      avg_accuracy: averageOf(rows),
      assignments: subjects.map(([subject, done]) => ({
        subject,
        accuracy: mean(done.map(({ earned_score }) => earned_score)),
        total_completions: done.length,
      })),
      assignments_total: [...groupBy(given, "subject")].map(([subject, all]) => ({
        subject,
        total_assignments: all.length,
      })),
    };
  },

  learner_stats_classwise({ params, account, school }) {
    const rows = resultsOf(school, account, params, params.class_id);
    const work = submittedWork(school, account, params, params.class_id);
    return {
      report: [
        {
          lessons_completed: rows.filter(isCompleted).length,
          lessons_avg_accuracy: averageOf(rows),
        },
        {
          total_assignments: work.length,
          assignment_accuracy: mean(work.map(({ earned_score }) => earned_score)),
        },
      ],
    };
  },

  learner_stats({ params, account, school }) {
    const done = resultsOf(school, account, params, 0)
      .filter(isCompleted)
      .map(({ attempted_on }) => ({ on_date: `${attempted_on.slice(0, 10)}T00:00:00.000Z` }));
    return {
      result: [...groupBy(done, "on_date")].map(([on_date, lessons]) => ({
        on_date,
        lessons_completed: lessons.length,
      })),
    };
  },

  learner_stats_summary: ({ params, account, school }) =>
    inRanking(resultsOf(school, account, params, params.class_id)),

  lessons_report: ({ params, account, school }) =>
    pageOf(resultsOf(school, account, params, params.class_id), params.page, PAGE_SIZE),

  account_verification_status: ({ account }) => ({
    result: [
      {
        is_email_verified: Number(Boolean(account.email) && !account.isUnverified),
        is_phone_number_verified: Number(Boolean(account.hasProvedPhone)),
        login_type: account.login_type ?? 0,
      },
    ],
  }),
};
