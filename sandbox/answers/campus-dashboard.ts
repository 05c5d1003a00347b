/*
 * Answers the dashboard of a campus with totals, usage, time spent and things left to do. Most
 * reports take the campus's work, narrow it to a grade where one is asked for, and let figures add
 * it up; finer numbers are fixed shares of those sums. The list of things to do reads accounts and
 * classes directly instead. Nothing here changes the school.
 */
import type { Id } from "../../src/core/records";
import { figures, roomsOf, type Work } from "../network";
import type { Handlers } from "../operation";
import type { School } from "../per-school";
import { accounts, INSTITUTION_ID } from "../people";
import { timeText } from "../progress";
import { everyClass, isWithoutClasses } from "./classes";
import { allWork, schoolOf } from "./principal";

/** What the administrator of a campus reads of it. */

const DAY = 86_400_000;
/**
 * Worked out once when the module loads, so all rows of the actionable report carry the same time,
 * three days before that.
 */
const created_on = timeText(Date.now() - 3 * DAY);

/**
 * Leaves out classes that are no longer active, so they are not reported as lacking lessons or
 * learners.
 */
const classesOf = (school: School, institution_id: Id) =>
  everyClass(school).filter((room) => room.is_active && room.institution_id === institution_id);

/** All grades for "-1". */
const ofGrade = (work: Work[], grade: string) =>
  work.filter(({ room }) => grade === "-1" || room.grade === grade);

export const handlers: Handlers = {
  admin_dashboard_summary({ account, school }) {
    // A learner or teacher may be in several rooms; the sets below count each of them once, while
    // every room counts as a class.
    const rooms = roomsOf(school, schoolOf({ account, school }));
    const learners = rooms.flatMap((room) => room.learners.map(({ user_id }) => user_id));
    return [
      {
        total_learners: new Set(learners).size,
        total_teachers: new Set(rooms.map(({ teacher }) => teacher.user_id)).size,
        total_classes: rooms.length,
      },
    ];
  },

  admin_content_usage_report({ params, ...call }) {
    const { videos, games, questions } = figures(ofGrade(allWork(call), params.grade));
    // Only the online part is rounded and the offline part is the rest, so the two always add up
    // to the total: 11 questions give 8 and 3.
    const online = Math.round(questions * 0.7);
    return {
      total_videos_watched: videos,
      total_games_played: games,
      total_online_questions: online,
      total_offline_questions: questions - online,
      total_questions: questions,
      correct_questions: Math.round(questions * 0.6),
    };
  },

  admin_time_spend_report({ params, ...call }) {
    const { seconds } = figures(ofGrade(allWork(call), params.grade));
    // Each share is rounded by itself, to whole seconds: 0.4 of 1001 seconds is 400.
    const part = (share: number) => Math.round(seconds * share);
    return {
      videos_time_spent: part(0.4),
      games_time_spent: part(0.2),
      online_assessment_time_spent: part(0.3),
      offline_assessment_time_spent: part(0.1),
      pastpaper_time_spent_in_seconds: part(0.1),
    };
  },

  // Brings together people without classes, classes without a course and classes without learners.
  // An account that names no institution is counted under INSTITUTION_ID, as in the user list.
  admin_actionable_report({ account, school }) {
    const campus = schoolOf({ account, school });
    const named = ({ alias, class_code }: { alias: string; class_code: string }) => ({
      alias,
      class_code,
      created_on,
    });
    const rooms = classesOf(school, campus);
    return {
      users_with_no_classes: accounts(school)
        .filter(
          (person) =>
            isWithoutClasses(person) && (person.institution_id ?? INSTITUTION_ID) === campus,
        )
        .map(({ username }) => ({ username, created_on })),
      classes_with_no_lessons: rooms.filter((room) => !room.cms_course_id).map(named),
      classes_with_no_learners: rooms.filter((room) => !room.total_students).map(named),
    };
  },

  admin_simulation_summary(call) {
    const { score, assessments, seconds } = figures(allWork(call));
    const people = new Set(allWork(call).map(({ learner }) => learner.user_id)).size;
    // A score of null or 0 passes through as it is, otherwise past papers get 4 less: 80 becomes
    // 76. The average time is null without assessments, which avoids dividing by zero.
    return {
      total_learners: people,
      total_simulation_attempts: assessments,
      total_pastpaper_attempts: Math.round(assessments / 3),
      avg_simulation_score: score,
      avg_pastpaper_score: score && score - 4,
      avg_simulation_time_spent: assessments ? Math.round(seconds / assessments) : null,
    };
  },
};
