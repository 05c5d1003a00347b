import { get } from "svelte/store";
import type { Id } from "../core/records";
import type { Sent } from "../core/server/api";
import { askForRows, lookUpRows } from "../core/server/ask";
import { send } from "../core/server/send.svelte";
import { userStore } from "../core/stores";
import { getAllFirstUniqueByKey } from "../core/values/lists";
import { isSameId } from "../core/values/same-id";
import { Loadable } from "../ui/loadable.svelte";
import { attachedAddresses } from "./attachments";
import type { AssignmentPost } from "./posts";

const isLike = (post: AssignmentPost, sent: Sent<"create_assignment_post">) =>
  isSameId(post.sender_id, get(userStore).user_id) &&
  post.is_submission === sent.is_submission &&
  (post.text ?? "") === sent.text &&
  attachedAddresses(post.attachments).join() === sent.attachments.join();

/** The private talk about an assignment between a learner and the teachers. */
export class AssignmentThread extends Loadable<[receiver_id: Id], AssignmentPost[]> {
  /** `onposts` hears of all that comes. */
  constructor(
    private readonly assignment_id: Id,
    private readonly onposts?: (posts: AssignmentPost[]) => void,
  ) {
    super(async (receiver_id) =>
      this.#take(await askForRows("get_assignment_posts", { assignment_id, receiver_id })),
    );
  }

  #take(rows: AssignmentPost[] | undefined): AssignmentPost[] | undefined {
    const posts = rows && getAllFirstUniqueByKey(rows, "id");
    if (posts) this.onposts?.(posts);
    return posts;
  }

  /** The posts as they are now, without a word to anybody. Rejects when they don't come. */
  async lookAgain(receiver_id: Id): Promise<AssignmentPost[]> {
    const { assignment_id } = this;
    const rows = await lookUpRows("get_assignment_posts", { assignment_id, receiver_id });
    return (this.value = this.#take(rows)!);
  }

  /** Whether it is there; if not, what was written has to stay. */
  async write(post: Sent<"create_assignment_post"> & { receiver_id: Id }): Promise<boolean> {
    const { receiver_id } = post;
    // The same may have been written before.
    const known = this.value;
    const alike = async () =>
      (await this.lookAgain(receiver_id))
        .filter((one) => isLike(one, post))
        .map(({ id }) => ({ id }));
    const find = async () =>
      (await alike()).some((found) => !known?.some(({ id }) => id === found.id));
    return Boolean(await send("create_assignment_post", post, known ? { find } : { alike }));
  }

  async delete({ id: post_id, receiver_id }: AssignmentPost): Promise<void> {
    const find = async () => !(await this.lookAgain(receiver_id)).some(({ id }) => id === post_id);
    const manner = { done: "comment_deleted", find } as const;
    if (!(await send("delete_assignment_post", { post_id }, manner))) return;
    this.value = this.value?.filter(({ id }) => id !== post_id);
  }
}
