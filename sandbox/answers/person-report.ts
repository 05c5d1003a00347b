import { EnumRoles } from "../../src/core/enums";
import { groupBy } from "../../src/core/values/lists";
import {
  assignmentFigures,
  figures,
  overTime,
  type Room,
  roomsOf,
  type Work,
  workBy,
} from "../network";
import { type Asking, type Handlers, has } from "../operation";
import type { School } from "../per-school";
import { accounts, classmates } from "../people";
import { everyClass } from "./classes";
import { inRanking, type lessonResults, resultsOf } from "./performance";
import { schoolOf, workFor } from "./principal";

/** What principals and teachers read of one person of the school. */

type AskedPerson = Parameters<typeof workFor>[1] & { user_id: unknown; is_teacher?: number };

const learnerWork = (call: Asking, asked: AskedPerson) =>
  workFor(call, asked).filter(({ learner }) => learner.user_id === Number(asked.user_id));
const teacherWork = (call: Asking, asked: AskedPerson) =>
  workFor(call, asked).filter(({ room }) => room.teacher.user_id === Number(asked.user_id));

const byClass = (work: Work[]) =>
  workBy(work, ({ room }) => room.class_id).map(([, all]) => ({ room: all[0].room, work: all }));

export const handlers: Handlers = {
  mystudent_summary({ params, ...call }) {
    const { completion, score, attendance, assignment } = figures(learnerWork(call, params));
    return {
      report: [
        {
          lessons_completion: completion,
          lessons_avg_accuracy: score,
          avg_attendance: attendance,
          assignments_avg_accuracy: assignment,
        },
      ],
    };
  },

  myteacher_summary({ params, ...call }) {
    const { completion, score, attendance, assignment } = figures(teacherWork(call, params));
    return {
      report: [
        {
          lessons_completions: completion,
          lessons_avg_accuracy: score,
          avg_attendance: attendance,
          assessment_avg_accuracy: assignment,
        },
      ],
    };
  },

  mystudent_time_spent({ params, ...call }) {
    const work = (params.is_teacher ? teacherWork : learnerWork)(call, params);
    return {
      ...overTime(work, params, "date", (done) => ({
        total_time_spent_in_seconds: figures(done).seconds,
      })),
      total_time_spent_in_seconds: figures(work).seconds,
    };
  },

  mystudent_subjects_performance: ({ params, ...call }) => ({
    report: byClass(learnerWork(call, params)).map(({ room, work }) => {
      const { completion, score, attendance, assignment } = figures(work);
      return {
        subject: room.subject,
        teachers: JSON.stringify([{ full_name: room.teacher.full_name }]),
        lesson_completions: completion,
        avg_accuracy_lessons: score,
        avg_attendance: attendance,
        avg_accuracy_assignments: assignment,
      };
    }),
  }),

  myteacher_classwise_performance: ({ params, ...call }) => ({
    report: byClass(teacherWork(call, params)).map(({ room, work }) => {
      const { completion, score } = figures(work);
      const { given, turnedIn, graded } = assignmentFigures(work);
      const { subject, alias, grade, section } = room;
      return {
        subject,
        alias,
        grade,
        section,
        avg_lesson_completion: completion,
        avg_lesson_accuracy: score,
        assignments_total: given,
        avg_assignments_turnedin: turnedIn,
        total_assignments_graded: graded,
      };
    }),
  }),

  /** Administrators hear of the classes of former years, too. */
  principal_users_classes({ params, ...call }) {
    const user_id = Number(params.user_id);
    const person = accounts(call.school).find((one) => one.user_id === user_id);
    const rooms: (Omit<Room, "teacher" | "learners"> & { class_code?: string })[] =
      call.account.active_role === EnumRoles.PRINCIPAL
        ? roomsOf(call.school, schoolOf(call)).filter(({ learners }) =>
            learners.some((learner) => learner.user_id === user_id),
          )
        : everyClass(call.school).filter((room) =>
            person?.learner_class_codes.includes(room.class_code),
          );
    return rooms.map(({ class_id, class_code, alias, subject, grade, section }) => ({
      id: class_id,
      class_code,
      alias,
      subject,
      grade,
      section,
      start_date: "2026-03-21",
      end_date: "2030-12-31",
    }));
  },

  learner_class_summary({ params, ...call }) {
    const { completion, score, assessments, seconds } = figures(learnerWork(call, params));
    return {
      summary: {
        lessons_completion: completion,
        lessons_avg_accuracy: score,
        assessments_taken: assessments,
        time_spent_in_seconds: seconds,
      },
    };
  },

  learner_performance_trend: ({ params, ...call }) =>
    overTime(learnerWork(call, params), params, "date_range", (work) => ({
      data_avg: figures(work).score,
    })),

  learner_class_lesson_stats: ({ params, school }) => inRanking(lessonsOf(school, params)),

  learner_class_lesson_report({ params, school }) {
    const lessons = lessonsOf(school, params).map((lesson) => ({
      ...lesson,
      avg_completion: lesson.completion,
    }));
    return {
      topics: [...groupBy(lessons, "topic_name")]
        .filter(([topic_name]) => has(topic_name, params.topic_name))
        .map(([topic_name, rows]) => ({ topic_name, lessons: rows })),
    };
  },
};

/** The best first. */
function lessonsOf(
  school: School,
  { user_id, class_id, ...period }: AskedPerson,
): ReturnType<typeof lessonResults> {
  const people = [...accounts(school), ...classmates];
  const learner = people.find((person) => person.user_id === Number(user_id));
  if (!learner) return [];
  return resultsOf(school, learner, period, class_id).sort(
    (first, second) => (second.avg_accuracy ?? -1) - (first.avg_accuracy ?? -1),
  );
}
