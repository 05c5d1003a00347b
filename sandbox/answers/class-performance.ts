/*
 * Works out how a class did in a period from the results of its learners. Learners without results
 * in that time drop out first; the others are averaged by lesson or by learner. The lesson rows
 * serve two requests, one ranked and one cut into pages, so a change to them shows in both.
 */
import type { Period } from "../../src/reports/ranges";
import { groupBy } from "../../src/core/values/lists";
import { lessonsOf } from "../courses";
import { type Handlers, pageOf } from "../operation";
import type { School } from "../per-school";
import { assignmentsOf, submissionsOf, submittedWork } from "./assignments";
import { classes, learnersOf } from "./classes";
import { averageOf, inRanking, isCompleted, mean, resultsOf } from "./performance";

/** What teachers read of a class: the results of all who learn in it. */

const PAGE_SIZE = 7;

type InClass = Period & { class_id: unknown };

/** Who has learned something in that time, with what they did. */
const activeLearners = (school: School, fields: InClass) =>
  learnersOf(school, fields.class_id)
    .map((learner) => ({
      learner,
      results: resultsOf(school, learner, fields, fields.class_id),
    }))
    .filter(({ results }) => results.length > 0);

/** The lessons that somebody has begun, in the order of the course. */
function classLessons(school: School, fields: InClass) {
  const room = classes(school).find(({ class_id }) => class_id === Number(fields.class_id));
  const results = activeLearners(school, fields).flatMap((learner) => learner.results);
  const byLesson = groupBy(results, "lesson_guid");
  return lessonsOf(room?.cms_course_id).flatMap(({ lesson_guid, lesson_name }) => {
    const rows = byLesson.get(lesson_guid);
    // A lesson without results is left out. This also keeps the division below from meeting zero:
    // a row can only come from a learner of this class, so total_students is at least 1. Three
    // completed rows among four learners give 75.
    if (!rows) return [];
    return {
      lesson_guid,
      lesson_name,
      avg_accuracy: averageOf(rows),
      completed_by: (rows.filter(isCompleted).length / room!.total_students) * 100,
    };
  });
}

export const handlers: Handlers = {
  performance_teacher({ params, account, school }) {
    const learners = activeLearners(school, params);
    const given = assignmentsOf(school, account, params.class_id);
    // Scores come from everybody on the class list, not just from the learners counted as active
    // above.
    const scores = learnersOf(school, params.class_id)
      .flatMap((learner) => submittedWork(school, learner, params, params.class_id))
      .map(({ earned_score }) => earned_score);
    return {
      report: [
        { active_users: learners.length },
        { lessons_avg_accuracy: averageOf(learners.flatMap(({ results }) => results)) },
        { total_assignments: given.length, assignment_accuracy: mean(scores) },
      ],
      total_turnedIn: given.map(({ entry, room }) => ({
        total_submissions:
          (submissionsOf(school, entry).total_submissions / room.total_students) * 100,
      })),
    };
  },

  performance_lessons_summary: ({ params, school }) => inRanking(classLessons(school, params)),

  class_performance_summary: ({ params, school }) => ({
    result: activeLearners(school, params).flatMap(({ learner: { full_name }, results }) => {
      const avg_accuracy = averageOf(results);
      // Only null, no average at all, drops the learner; the strict comparison keeps an average of
      // 0.
      return avg_accuracy === null ? [] : { type: "lesson", full_name, avg_accuracy };
    }),
  }),

  teacher_class_performance: ({ params, school }) =>
    pageOf(classLessons(school, params), params.page, PAGE_SIZE),
};
