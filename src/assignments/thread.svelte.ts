import { callWebAPI, replyOf, type Sent } from "../core/server/api";
import { checkInternetStatus } from "../core/server/connectivity";
import { getLang } from "../core/language";
import type { Id } from "../core/records";
import { showToast } from "../core/toast";
import { latest } from "../core/values/latest";
import type { AssignmentPost } from "./posts";

/** Whether the server agreed; nothing when it never answered. Everything but a yes is told. */
export async function isAccepted(
  call: Promise<{ error_code: number }>,
  isYes: (error_code: number) => boolean = (error_code) => error_code === 0,
): Promise<boolean | undefined> {
  const reply = await replyOf(call);
  if (!reply) {
    // Of a device without a network nobody else speaks.
    if (!checkInternetStatus()) showToast(getLang("unable_to_connect"));
    return;
  }
  if (!isYes(reply.error_code)) showToast(getLang("system_error"));
  return isYes(reply.error_code);
}

/** The private talk about an assignment between a learner and the teachers. */
export class AssignmentThread {
  /** As the server gives them; nothing until they have come. */
  posts = $state.raw<AssignmentPost[]>();

  readonly #newest = latest((receiver_id: Id) =>
    replyOf(callWebAPI("get_assignment_posts", { assignment_id: this.id, receiver_id })),
  );

  constructor(private readonly id: Id) {}

  /** The posts to and from somebody; only the last call counts. */
  async load(receiver_id: Id): Promise<void> {
    const reply = await this.#newest(receiver_id);
    if (reply?.error_code === 0) this.posts = reply.data ?? [];
    else if (reply) showToast(getLang("system_error"));
  }

  write(post: Sent<"create_assignment_post">): Promise<boolean | undefined> {
    return isAccepted(callWebAPI("create_assignment_post", post));
  }

  rewrite(post: Sent<"update_assignment_post">): Promise<boolean | undefined> {
    return isAccepted(callWebAPI("update_assignment_post", post));
  }

  async delete(post_id: Id): Promise<void> {
    if (!(await isAccepted(callWebAPI("delete_assignment_post", { post_id })))) return;
    this.posts = this.posts?.filter(({ id }) => id !== post_id);
    showToast(getLang("comment_deleted"), true);
  }
}
