import { EnumRoles } from "../../src/core/enums";
import type { Period } from "../../src/reports/ranges";
import {
  assignmentFigures,
  figures,
  inOrder,
  inPeriod,
  overTime,
  type Work,
  workBy,
  workInClass,
  workOf,
} from "../network";
import { type Asking, type Handlers, has, pageOf } from "../operation";
import { INSTITUTION_ID } from "../people";
import { timeText } from "../progress";

/** What a principal reads of the school: the one of the token. */

type Asked = Period & { grade?: string; subject?: string; class_id?: unknown };

const PAGE_SIZE = 12;

export const schoolOf = ({ account }: Asking) => account.institution_id ?? INSTITUTION_ID;
export const allWork = (call: Asking) => workOf(call.school, schoolOf(call));

export function workFor(call: Asking, { grade = "-1", subject = "", class_id, ...period }: Asked) {
  const isOneClass = Number(class_id) > 0;
  const isOfTeacher = call.account.active_role === EnumRoles.TEACHER;
  // A teacher's other reports of the class count what was really done in it.
  const work =
    isOneClass && isOfTeacher ? workInClass(call.school, Number(class_id)) : allWork(call);
  return inPeriod(work, period).filter(
    ({ room }) =>
      (isOneClass
        ? room.class_id === Number(class_id)
        : grade === "-1" || room.grade === String(grade)) &&
      (!subject || room.subject === subject),
  );
}

/** Everybody with their work, as a page of a list. */
function listOf<Figures extends object>(
  work: Work[],
  who: "learner" | "teacher",
  asked: ListAsked,
  tell: (work: Work[]) => Figures,
) {
  const personIn = ({ learner, room }: Work) => (who === "learner" ? learner : room.teacher);
  const rows = workBy(work, (done) => personIn(done).user_id)
    .map(([user_id, all]) => ({ user_id, full_name: personIn(all[0]).full_name, ...tell(all) }))
    .filter(({ full_name }) => has(full_name, asked.name));
  return pageOf(inOrder(rows, asked.sort_by), asked.page, PAGE_SIZE);
}
type ListAsked = { name: string; page: number; sort_by: string };

function ofLearner(work: Work[]) {
  const { completion, score, attendance, assignment, assessments } = figures(work);
  return {
    avg_lessons_completion: completion,
    lessons_avg_accuracy: score,
    avg_attendance: attendance,
    assignments_avg_accuracy: assignment,
    assessments_taken: assessments,
  };
}

export const handlers: Handlers = {
  dashboard_performance_summary({ params, ...call }) {
    const { completion, score, assignment, attendance } = figures(workFor(call, params));
    return {
      summary: [
        { lessons_completions: completion, lessons_avg_accuracy: score },
        { avg_assignment_accuracy: assignment },
        { attendance_avg: attendance },
      ],
    };
  },

  dashboard_subject_performance: ({ params, ...call }) => ({
    report: workBy(workFor(call, params), ({ room }) => room.subject).map(([subject, done]) => {
      const { score, completion } = figures(done);
      return { subject, avg_accuracy_lessons: score, lesson_completions: completion };
    }),
  }),

  dashboard_assignment_stats({ params, ...call }) {
    const { given, turnedIn, graded } = assignmentFigures(workFor(call, params));
    return {
      report: [
        {
          assignments_total: given,
          avg_assignments_turnedin: turnedIn,
          assignments_total_completed: graded,
        },
      ],
    };
  },

  dashboard_performance_trend: ({ params, ...call }) =>
    overTime(workFor(call, params), params, "date_range", (work) => ({
      data_avg: figures(work).score,
    })),

  principal_dashboard_summary({ params, ...call }) {
    const { score, completion, seconds } = figures(workFor(call, params));
    return {
      summary: {
        lessons_avg_accuracy: score,
        lessons_completions: completion,
        time_spent_in_seconds: seconds,
      },
    };
  },

  principal_last_sync_date: () => ({ synced_on: timeText(Date.now() - 3_600_000) }),

  principal_mysudents({ params, ...call }) {
    const { result, total_pages } = listOf(workFor(call, params), "learner", params, ofLearner);
    return { report: result, total_pages };
  },
  principal_students_performance({ params, ...call }) {
    const { result, total_pages } = listOf(workFor(call, params), "learner", params, ofLearner);
    return { report: result, total_pages };
  },

  myteachers_performance({ params, ...call }) {
    const { result, total_pages } = listOf(workFor(call, params), "teacher", params, (work) => {
      const { given, turnedIn, graded } = assignmentFigures(work);
      return {
        lessons_avg_accuracy: figures(work).score,
        assignments_given: given,
        turned_in: turnedIn,
        graded,
      };
    });
    return { summary: result, total_pages };
  },

  myteachers_summary({ params, ...call }) {
    const work = workFor(call, params);
    const { given, graded } = assignmentFigures(work);
    return {
      summary: [
        { total_teachers: new Set(work.map(({ room }) => room.teacher.user_id)).size },
        { assignments_total: given, assignments_total_graded: graded },
      ],
    };
  },

  subjectwise_summary({ params, ...call }) {
    const work = workFor(call, params);
    const { completion, score, assessments, questions, videos, games, seconds } = figures(work);
    return {
      summary: [
        {
          avg_lesson_completion: completion,
          lesson_avg_accuracy: score,
          total_classes: new Set(work.map(({ room }) => room.class_id)).size,
        },
        {
          assessments_attempted: assessments,
          attempted_qs: questions,
          videos_watched: videos,
          games_played: games,
          time_spent_in_seconds: seconds,
        },
      ],
    };
  },

  subjectwise_grades_report({ params, ...call }) {
    const work = workFor(call, { ...params, grade: undefined });
    const rows = workBy(work, ({ room }) => room.grade).map(([grade, done]) => {
      const { score, completion, assessments } = figures(done);
      return {
        grade,
        lesson_avg_accuracy: score,
        avg_lesson_completion: completion,
        assessments_attempted: assessments,
      };
    });
    return { summary: inOrder(rows, params.sort_by) };
  },

  principal_subject_summary({ params, ...call }) {
    const work = workFor(call, params);
    const { score, completion } = figures(work);
    return {
      summary: {
        lesson_completions: completion,
        avg_accuracy_lessons: score,
        total_learners: new Set(work.map(({ learner }) => learner.user_id)).size,
      },
    };
  },
};
