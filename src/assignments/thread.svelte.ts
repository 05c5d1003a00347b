import { get } from "svelte/store";
import { answerTo } from "../core/server/lost-line";
import { callWebAPI, type Sent } from "../core/server/api";
import { getLang } from "../core/language";
import type { Id } from "../core/records";
import { send } from "../core/server/send.svelte";
import { RequestFailure } from "../core/server/transport";
import { userStore } from "../core/stores";
import { showToast } from "../core/toast";
import { getAllFirstUniqueByKey } from "../core/values/lists";
import { askForRows } from "../core/server/ask";
import { Loadable } from "../ui/loadable.svelte";
import { attachedAddresses } from "./attachments";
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

const isLike = (post: AssignmentPost, sent: Sent<"create_assignment_post">) =>
  String(post.sender_id) === String(get(userStore).user_id) &&
  post.is_submission === sent.is_submission &&
  (post.text ?? "") === sent.text &&
  attachedAddresses(post.attachments).join() === sent.attachments.join();

/** The private talk about an assignment between a learner and the teachers. */
export class AssignmentThread extends Loadable<[receiver_id: Id], AssignmentPost[]> {
  /** `onposts` hears of all that comes. */
  constructor(assignment_id: Id, onposts?: (posts: AssignmentPost[]) => void) {
    super(async (receiver_id) => {
      const fields = { assignment_id, receiver_id };
      const rows = await askForRows("get_assignment_posts", fields);
      const posts = rows && getAllFirstUniqueByKey(rows, "id");
      if (posts) onposts?.(posts);
      return posts;
    });
  }

  /** Whether it is there; if not, what was written has to stay. */
  async write(post: Sent<"create_assignment_post">): Promise<boolean> {
    const known = this.value ?? [];
    const find = async () => {
      await this.refresh(post.receiver_id!);
      if (this.hasFailed) throw new RequestFailure();
      return this.value?.some((one) => isLike(one, post) && !known.some(({ id }) => id === one.id));
    };
    return Boolean(await send("create_assignment_post", post, { find }));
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
