import { getLang } from "../core/language";
import type { Id } from "../core/records";
import { type Figure, toFixedTwoDecimalPlace } from "../core/values/numbers";
import { isSameId } from "../core/values/same-id";

/** What a learner and the teachers write to each other about an assignment. */
export type AssignmentPost = {
  id: Id;
  sender_id: Id;
  receiver_id: Id;
  /** Of the sender. */
  full_name: string;
  profile_image?: string | null;
  text?: string | null;
  /** JSON text of a list of addresses. */
  attachments?: string | null;
  /** UTC. */
  posted_on: string;
  is_submission: number;
  /** A teacher's remark on the work; there is one at most. */
  is_remark?: number;
};

declare module "../core/events" {
  interface EventDetails {
    DELETE_ASSIGNMENT_POST: AssignmentPost;
  }
}

/** The entry that heads the posts once the work has been given back: who gave which mark, when. */
export type Grade = Pick<AssignmentPost, "full_name" | "profile_image" | "posted_on"> & {
  line: string;
};

/** What stands behind the name: "graded this assignment 8.5/10". */
export function gradeLine(
  isAutoGraded: boolean,
  earned_score: Figure,
  total_score: Figure,
): string {
  const deed = getLang(isAutoGraded ? "graded_assignment_autograded" : "graded_assignment");
  return `${deed} ${toFixedTwoDecimalPlace(earned_score, 2)}/${total_score}`;
}

type Written = { text: string; attachments: string[]; assignment_id: Id };

declare module "../core/server/api" {
  interface Operations {
    get_assignment_posts: {
      sends: { assignment_id: Id; receiver_id?: Id };
      gives: AssignmentPost[];
    };
    create_assignment_post: {
      sends: Written & { is_submission: 0 | 1; is_remark?: 0 | 1; receiver_id?: Id };
      gives: unknown;
    };
    update_assignment_post: { sends: Written & { post_id: Id }; gives: unknown };
    delete_assignment_post: { sends: { post_id: Id }; gives: unknown };
  }
}

/**
 * A learner's submission, then what the learner and the teachers have written, in its order. Who hands
 * in again replaces what was handed in before: only the latest of the submissions is there.
 */
export function withOneSubmission(posts: AssignmentPost[], learner: Id | undefined) {
  const isLearner = (id: Id) => isSameId(id, learner);
  // A reply may also hold what classmates have written.
  const own = posts.filter(
    ({ sender_id, receiver_id }) => isLearner(sender_id) || isLearner(receiver_id),
  );
  const [latest] = own
    .filter(({ is_submission }) => is_submission === 1)
    .sort((first, second) => second.posted_on.localeCompare(first.posted_on));
  const others = own.filter(({ is_submission }) => is_submission === 0);
  return latest ? [latest, ...others] : others;
}
