import type { ModuleTrackingEntry } from "../../src/lessons/player/module-progress";
import { type Handlers, type School } from "../operation";
import { assignments } from "../assignments";
import { tracking } from "./lesson-player";
import { attemptsAt, questionsOf, scoreSummary } from "./lesson-report";

/** What a teacher reads of one learner's work in an assignment, down to the answers. */

/** A learner's part in an assignment is number 903001 for learner 1 in assignment 903. */
function played(school: School, part: number) {
  const user_id = part % 1000;
  const assignment = assignments(school).find(({ id }) => id === Math.floor(part / 1000));
  const text = assignment && tracking(school, { user_id }).get(String(assignment.id));
  const modules: ModuleTrackingEntry[] = JSON.parse(text ?? "[]");
  return modules.map(({ cms_content_id }) =>
    attemptsAt(school, user_id, assignment!.class_id, Number(cms_content_id)),
  );
}

export const handlers: Handlers = {
  /** The attempts of a part are numbered in the order of its modules. */
  assignment_user_attempt({ params, school }) {
    const ids = params.users_content_attempts_ids.split(",").filter(Boolean).map(Number);
    return {
      result: ids.flatMap((id) =>
        (played(school, Math.floor(id / 100))[id % 100] ?? []).map((attempt) => ({
          ...attempt,
          id,
        })),
      ),
    };
  },

  learner_assignment_summary({ params, school }) {
    const attempts = played(school, Number(params.users_assignment_id)).flat();
    const { game_avg_accuracy, assessment_avg_accuracy } = scoreSummary(attempts);
    return {
      summary: { games_accuracy: game_avg_accuracy, assessment_accuracy: assessment_avg_accuracy },
    };
  },

  non_lesson_assessment_questions: ({ params }) => ({
    questions: questionsOf(Number(params.container_id)),
  }),
};
