import { answerTo } from "../core/server/lost-line";
import { callWebAPI, type Sent } from "../core/server/api";
import { getLang } from "../core/language";
import type { Id } from "../core/records";
import { showToast } from "../core/toast";
import { getAllFirstUniqueByKey } from "../core/values/lists";
import { loadRows } from "../reports/load";
import { Loadable } from "../ui/loadable.svelte";
import type { AssignmentPost } from "./posts";

/** Whether the server agreed; nothing when it never answered. Everything but a yes is told. */
export async function isAccepted(
  call: Promise<{ error_code: number }>,
  isYes: (error_code: number) => boolean = (error_code) => error_code === 0,
): Promise<boolean | undefined> {
  const reply = await answerTo(call);
  if (!reply) return;
  if (!isYes(reply.error_code)) showToast(getLang("system_error"));
  return isYes(reply.error_code);
}

/** The private talk about an assignment between a learner and the teachers. */
export class AssignmentThread extends Loadable<[receiver_id: Id], AssignmentPost[]> {
  /** `onposts` hears of all that comes. */
  constructor(assignment_id: Id, onposts?: (posts: AssignmentPost[]) => void) {
    super(async (receiver_id) => {
      const fields = { assignment_id, receiver_id };
      const rows = await loadRows("get_assignment_posts", fields, Boolean);
      const posts = rows && getAllFirstUniqueByKey(rows, "id");
      if (posts) onposts?.(posts);
      return posts;
    });
  }

  write(post: Sent<"create_assignment_post">): Promise<boolean | undefined> {
    return isAccepted(callWebAPI("create_assignment_post", post));
  }

  rewrite(post: Sent<"update_assignment_post">): Promise<boolean | undefined> {
    return isAccepted(callWebAPI("update_assignment_post", post));
  }

  async delete(post_id: Id): Promise<void> {
    if (!(await isAccepted(callWebAPI("delete_assignment_post", { post_id })))) return;
    this.value = this.value?.filter(({ id }) => id !== post_id);
    showToast(getLang("comment_deleted"), true);
  }
}
