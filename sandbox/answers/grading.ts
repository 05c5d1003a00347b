/*
 * Lists the learners of an assignment with their work, and lets a teacher score that work and hand
 * it back. Reading goes through workOf, and the three writing handlers go through change, which
 * merges a few fields into what is already known. A score, a rubric and a return can therefore
 * come one after another without wiping each other out.
 */
import dayjs from "dayjs";
import utc from "dayjs/plugin/utc";
import type { AssignmentStudentRow } from "../../src/assignments/grading/student.svelte";
import type { Id } from "../../src/core/records";
import { EnumAssignmentStatus } from "../../src/core/enums";
import { AUTHOR, TIME, work, workOf } from "../assignments";
import { type Handlers, refuse } from "../operation";
import type { School } from "../per-school";
import { personOf } from "../people";
import { SCORED } from "../progress";
import { playedModules } from "./assignment-report";
import { assignmentBy, isGivenTo } from "./assignments";
import { learnersOf } from "./classes";

dayjs.extend(utc);

/** How a teacher grades; the learner's pages read the same work. */

function change(school: School, user_id: Id, id: Id, fields: object) {
  // The ids may arrive as text, so workOf gets numbers. The new fields are spread last and win
  // over the old ones. The key is both ids with a space between, such as "12 3" for learner 12 and
  // assignment 3, and set_assignment_module_status writes under the same form.
  const done = workOf(school, { user_id: Number(user_id) }, { id: Number(id) });
  work(school).set(`${user_id} ${id}`, { ...done, ...fields });
}

export const handlers: Handlers = {
  assignment_users({ params, school }) {
    const entry = assignmentBy(school, params.assignment_id);
    if (!entry) return [];
    const teacher = personOf(school, AUTHOR);
    return learnersOf(school, entry.class_id)
      .filter((learner) => isGivenTo(entry, learner))
      .map((learner): AssignmentStudentRow => {
        const { status, earned_score, attempted_on, completed_on, entries } = workOf(
          school,
          learner,
          entry,
        );
        // Learner 12 at assignment 3 gets 3012, and the scored module at index 1 gets 301201 from
        // it.
        const id = entry.id * 1000 + learner.user_id;
        // An earned_score of 0 is a real score: it stays 0 and names the teacher, while an
        // undefined one becomes null and leaves scored_by_name out.
        return {
          id,
          user_assignment_id: id,
          user_id: learner.user_id,
          assignment_id: entry.id,
          full_name: learner.full_name,
          assignment_status: status,
          earned_score: earned_score ?? null,
          total_score: entry.total_score,
          submitted_on: attempted_on?.format(TIME) ?? null,
          completed_on: completed_on?.format(TIME) ?? null,
          tracking_data: JSON.stringify(
            playedModules(school, learner, entry).map((module, index) => ({
              ...module,
              ...(SCORED.includes(module.content_type) && {
                users_content_attempts_id: id * 100 + index,
              }),
            })),
          ),
          rubric_earned_score: entries ? JSON.stringify(entries) : null,
          ...(earned_score !== undefined && { scored_by_name: teacher.full_name }),
        };
      });
  },

  score_assignment({ params, school }) {
    const { user_id, assignment_id, score } = params;
    change(school, user_id, assignment_id, { earned_score: score });
  },

  update_rubric_user_score({ params, school }) {
    const { user_id, assignment_id, earned_score, rubric_user_data } = params;
    // The rubric arrives as JSON text and is kept parsed; assignment_users turns it into text
    // again.
    const entries = JSON.parse(rubric_user_data);
    change(school, user_id, assignment_id, { earned_score, entries });
  },

  return_assignment({ params, school }) {
    // Without any learner named there is nothing to return, so the call is refused before work is
    // touched.
    if (!params.user_ids) return refuse(-1);
    for (const user_id of params.user_ids.split(",")) {
      const completed_on = dayjs.utc();
      const status = EnumAssignmentStatus.COMPLETED;
      change(school, user_id, params.assignment_id, { status, completed_on });
    }
  },
};
