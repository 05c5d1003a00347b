import type { ModuleRecord } from "../../src/core/records";
import { type Assignment, TIME, workOf } from "../assignments";
import type { Handlers } from "../operation";
import type { School } from "../per-school";
import type { Account } from "../people";
import { assignmentBy } from "./assignments";
import { tracking } from "./lesson-player";
import { attemptsAt, attemptsOf, questionsOf, scoreSummary } from "./lesson-report";

/** What a teacher reads of one learner's work in an assignment, down to the answers. */

/** What the player told of them, or all of them once they are handed in. */
export function playedModules(
  school: School,
  learner: Pick<Account, "user_id">,
  entry: Assignment,
): Pick<ModuleRecord, "title" | "content_type" | "cms_content_id" | "cms_container_guid">[] {
  const told = tracking(school, learner).get(String(entry.id));
  if (told) return JSON.parse(told);
  if (!workOf(school, learner, entry).attempted_on) return [];
  return entry.modules.map((module) => ({
    ...module,
    content_type: module.content_type.toLowerCase(),
  }));
}

/** A learner's part in an assignment has the number 903001 for learner 1 in assignment 903. */
function attemptsIn(school: School, part: number) {
  const learner = { user_id: part % 1000 };
  const entry = assignmentBy(school, Math.floor(part / 1000));
  if (!entry) return [];
  const { attempted_on, earned_score = 0 } = workOf(school, learner, entry);
  return playedModules(school, learner, entry).map(({ cms_content_id }) => {
    const id = Number(cms_content_id);
    const known = attemptsAt(school, learner.user_id, entry.class_id, id);
    // Of what was handed in before the school opened, only the mark is known.
    return known.length || !attempted_on
      ? known
      : attemptsOf(learner.user_id, id, {
          attempts: 1,
          accuracy: earned_score,
          time_spent_in_seconds: 60 + ((id * 13) % 400),
          attempted_on: attempted_on.format(TIME),
        });
  });
}

export const handlers: Handlers = {
  /** The attempts of a part are numbered in the order of its modules. */
  assignment_user_attempt({ params, school }) {
    const ids = params.users_content_attempts_ids.split(",").filter(Boolean).map(Number);
    return {
      result: ids.flatMap((id) =>
        (attemptsIn(school, Math.floor(id / 100))[id % 100] ?? []).map((attempt) => ({
          ...attempt,
          id,
        })),
      ),
    };
  },

  learner_assignment_summary({ params, school }) {
    const attempts = attemptsIn(school, Number(params.users_assignment_id)).flat();
    const { game_avg_accuracy, assessment_avg_accuracy } = scoreSummary(attempts);
    return {
      summary: { games_accuracy: game_avg_accuracy, assessment_accuracy: assessment_avg_accuracy },
    };
  },

  non_lesson_assessment_questions: ({ params }) => ({
    questions: questionsOf(Number(params.container_id)),
  }),
};
