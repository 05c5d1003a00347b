import { get } from "svelte/store";
import { getLang } from "../../core/language";
import type { Id } from "../../core/records";
import { ask, askForPage, lookUp } from "../../core/server/ask";
import { send } from "../../core/server/send.svelte";
import { userStore } from "../../core/stores";
import { showToast } from "../../core/toast";
import { getAllFirstUniqueByKey } from "../../core/values/lists";
import { getUTCSyncDate } from "../../core/values/time";
import { ReportList, type ReportPage } from "../../reports/report-list.svelte";
import { countPost, mayPost } from "./post-limit";
import {
  type CommentRecord,
  findTextFault,
  isWrittenBy,
  type Post,
  type PostAttachment,
  readPost,
} from "./posts";
import { writePost } from "./write-post";

const pinnedFirst = (posts: Post[]): Post[] => [
  ...posts.filter(({ is_pinned }) => is_pinned),
  ...posts.filter(({ is_pinned }) => !is_pinned),
];

/** Posts written meanwhile move others to the next page, which then brings them again. */
const join = (held: Post[], added: Post[]) =>
  pinnedFirst(getAllFirstUniqueByKey([...held, ...added], "post_id"));

/** The posts of a class and what is done to them. Whatever the server refuses is told at once. */
export class Discussion {
  /** The post that somebody came for is shown alone. */
  #only = $state<Id>();
  readonly list = new ReportList<Post>((page) => this.#loadPage(page), { join });

  readonly isMissing = $derived(this.#only !== undefined && this.list.state.rows?.length === 0);

  constructor(private readonly class_id: Id | undefined) {}

  show(post_id: Id | undefined): Promise<void> {
    this.#only = post_id;
    return this.list.load();
  }

  async #loadPage(page: number): Promise<ReportPage<Post> | undefined> {
    if (this.#only !== undefined) {
      const reply = await ask("stream_post", { post_id: this.#only });
      return reply && { rows: reply.result ? [readPost(reply.result)] : [], total_pages: 1 };
    }
    if (!this.class_id) return;
    const found = await askForPage("stream_posts", { class_id: this.class_id, page });
    return found && { ...found, rows: found.rows.map(readPost) };
  }

  #replace(change: (posts: Post[]) => Post[]): void {
    const { rows } = this.list.state;
    if (rows) this.list.state = { ...this.list.state, rows: pinnedFirst(change(rows)) };
  }

  #change(post_id: Id, change: (post: Post) => Partial<Post>): void {
    this.#replace((posts) =>
      posts.map((post) => (post.post_id === post_id ? { ...post, ...change(post) } : post)),
    );
  }

  /** They come newest first: one behind those that are known was there before, and may say the same. */
  async #findComment(
    post_id: Id,
    isMeant: (comment: CommentRecord) => boolean,
    known: CommentRecord[] = [],
  ) {
    const isKnown = ({ id }: CommentRecord) => known.some((one) => one.id === id);
    for (let page = 1, last = 1; page <= last; page++) {
      const { result, total_pages } = await lookUp("get_post_comments", { post_id, page });
      const found = result?.find((comment) => isKnown(comment) || isMeant(comment));
      if (found) return isKnown(found) ? undefined : found;
      last = total_pages ?? 1;
    }
  }

  /** Whether the post is there; if not, what was written has to be kept. */
  async write(text: string, attachments: PostAttachment[]): Promise<boolean> {
    const { class_id } = this;
    if (!class_id) return false;
    const fault = mayPost(class_id) ? findTextFault(text) : "post_limit_reached";
    if (fault) {
      showToast(getLang(fault));
      return false;
    }
    const addresses = attachments.map(({ attachment_path }) => attachment_path);
    const known = this.#only === undefined ? this.list.state.rows : undefined;
    const written = await writePost({ text, class_id, attachments: addresses }, known);
    if (!written) return false;
    countPost(class_id);
    const post: Post = {
      post_id: written.data.post_id,
      author_id: get(userStore).user_id!,
      post_created_on: getUTCSyncDate(),
      post_text: text,
      attachments,
      comments: [],
      is_pinned: 0,
      is_liked: 0,
      total_likes: 0,
      total_comments: 0,
    };
    // On a slow line a reload may have brought it already; so it is with comments.
    this.#replace((posts) => getAllFirstUniqueByKey([post, ...posts], "post_id"));
    return true;
  }

  async pin({ post_id, is_pinned }: Post): Promise<void> {
    const done = is_pinned ? "post_is_unpinned" : "post_is_pinned";
    if (!(await send("pin_post", { post_id, is_pinned: !is_pinned }, { done }))) return;
    this.#change(post_id, () => ({ is_pinned: is_pinned ? 0 : 1 }));
  }

  /** The same request likes a post and takes that back. */
  async like({ post_id, is_liked }: Post): Promise<void> {
    if (!this.class_id) return;
    const find = async () => {
      const { result } = await lookUp("stream_post", { post_id });
      return Boolean(result?.is_liked) !== Boolean(is_liked);
    };
    // Taking it back is another deed, though it is the same request.
    const manner = { find, about: [post_id, Boolean(is_liked)] };
    if (!(await send("like_post", { post_id, class_id: this.class_id }, manner))) return;
    // Of two presses the first has shown it, and a reload may have.
    this.#change(post_id, (post) => {
      if (Boolean(post.is_liked) !== Boolean(is_liked)) return post;
      return is_liked
        ? { is_liked: 0, total_likes: post.total_likes - 1 }
        : { is_liked: 1, total_likes: post.total_likes + 1 };
    });
  }

  /** Whether the post is gone. */
  async delete(post_id: Id): Promise<boolean> {
    const find = async () => !(await lookUp("stream_post", { post_id })).result;
    if (!(await send("delete_post", { post_id }, { done: "post_delete_success", find })))
      return false;
    if (this.#only !== undefined) return true;
    this.#replace((posts) => posts.filter((post) => post.post_id !== post_id));
    void this.list.restart();
    return true;
  }

  /** The first page of all comments takes the place of those that came with the post. */
  async showComments({ post_id, commentPage }: Post): Promise<void> {
    const page = (commentPage ?? 0) + 1;
    const reply = await ask("get_post_comments", { post_id, page });
    if (!reply) return;
    const { result, total_pages } = reply;
    this.#change(post_id, (post) => {
      // Asked for twice, or the posts have been loaded anew.
      if (post.commentPage !== commentPage) return post;
      const held = page === 1 ? [] : post.comments;
      const comments = getAllFirstUniqueByKey([...held, ...(result ?? [])], "id");
      return { comments, commentPage: page, commentPages: total_pages };
    });
  }

  /** Whether the comment is there; if not, its text has to be kept. */
  async comment(post_id: Id, text: string): Promise<boolean> {
    if (!this.class_id) return false;
    const user = get(userStore);
    const known = this.list.state.rows?.find((post) => post.post_id === post_id)?.comments ?? [];
    const find = async () => {
      const found = await this.#findComment(
        post_id,
        (comment) => comment.text === text && isWrittenBy(user, comment),
        known,
      );
      return found && { comment_id: found.id };
    };
    const fields = { post_id, text, class_id: this.class_id };
    const reply = await send("comment_on_post", fields, { find });
    if (!reply) return false;
    const { user_id, full_name, profile_image } = user;
    const comment: CommentRecord = {
      id: reply.data.comment_id,
      post_id,
      text,
      created_on: getUTCSyncDate(),
      author_id: user_id!,
      author_full_name: full_name,
      author_profile_image: profile_image,
    };
    this.#change(post_id, ({ comments, total_comments }) => ({
      comments: getAllFirstUniqueByKey([comment, ...comments], "id"),
      total_comments: total_comments + 1,
    }));
    return true;
  }

  async changeComment({ id, post_id }: CommentRecord, text: string): Promise<boolean> {
    if (!(await send("update_post_comments", { comment_id: id, text }, { changes: id })))
      return false;
    this.#change(post_id, ({ comments }) => ({
      comments: comments.map((comment) => (comment.id === id ? { ...comment, text } : comment)),
    }));
    return true;
  }

  async deleteComment({ id, post_id }: CommentRecord): Promise<void> {
    const manner = {
      done: "comment_deleted",
      find: async () => !(await this.#findComment(post_id, (comment) => comment.id === id)),
    } as const;
    if (!(await send("delete_comment", { post_id, comment_id: id }, manner))) return;
    this.#change(post_id, ({ comments }) => ({
      comments: comments.filter((comment) => comment.id !== id),
    }));
    await this.list.restart();
  }
}
