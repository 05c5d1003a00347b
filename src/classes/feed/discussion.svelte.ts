import { get } from "svelte/store";
import { answerTo } from "../../core/server/lost-line";
import { getLang } from "../../core/language";
import type { Id } from "../../core/records";
import { callWebAPI, dataOf } from "../../core/server/api";
import { userStore } from "../../core/stores";
import { showToast } from "../../core/toast";
import { getAllFirstUniqueByKey } from "../../core/values/lists";
import { getUTCSyncDate } from "../../core/values/time";
import { load } from "../../reports/load";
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

const pinnedFirst = (posts: Post[]): Post[] => [
  ...posts.filter(({ is_pinned }) => is_pinned),
  ...posts.filter(({ is_pinned }) => !is_pinned),
];

/** Posts written meanwhile move others to the next page, which then brings them again. */
const join = (held: Post[], added: Post[]) =>
  pinnedFirst(getAllFirstUniqueByKey([...held, ...added], "post_id"));

/** For what somebody has pressed a button. */
const carryOut: typeof load = (...call) => answerTo(load(...call));

/** The posts of a class and what is done to them. Whatever the server refuses is told at once. */
export class Discussion {
  /** The post that somebody came for is shown alone. */
  #only = $state<Id>();
  /** The last post got no reply, and the line was still gone when it was looked for. */
  #isLost = false;
  readonly list = new ReportList<Post>((page) => this.#loadPage(page), { join });

  readonly isMissing = $derived(this.#only !== undefined && this.list.state.rows?.length === 0);

  constructor(private readonly class_id: Id | undefined) {}

  show(post_id: Id | undefined): Promise<void> {
    this.#only = post_id;
    return this.list.load();
  }

  async #loadPage(page: number): Promise<ReportPage<Post> | undefined> {
    if (this.#only !== undefined) {
      const reply = await load("stream_post", { post_id: this.#only });
      return reply && { rows: reply.result ? [readPost(reply.result)] : [], total_pages: 1 };
    }
    if (!this.class_id) return;
    const reply = await load("stream_posts", { class_id: this.class_id, page });
    return (
      reply && { rows: (reply.result ?? []).map(readPost), total_pages: reply.total_pages ?? 1 }
    );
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

  /** A post may have arrived though its reply was lost: nobody shall write it twice. */
  async #findLost(text: string): Promise<{ post_id: Id } | undefined> {
    const { rows } = this.list.state;
    if (!rows) return;
    const fields = { class_id: this.class_id!, page: 1, isMute: true };
    const data = await dataOf(callWebAPI("stream_posts", fields));
    this.#isLost = !data;
    return data?.result?.find(
      (post) =>
        isWrittenBy(get(userStore), post) &&
        (post.post_text ?? "") === text &&
        !rows.some(({ post_id }) => post_id === post.post_id),
    );
  }

  async #send(text: string, attachments: string[]): Promise<{ post_id: Id } | undefined> {
    const found = this.#isLost && (await this.#findLost(text));
    if (found) return found;
    const fields = { text, class_id: this.class_id!, attachments };
    const reply = await answerTo(callWebAPI("create_post", fields));
    if (!reply) return this.#findLost(text);
    if (reply.error_code >= 0) return reply.data;
    showToast(getLang("system_error"));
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
    const written = await this.#send(text, addresses);
    if (!written) return false;
    countPost(class_id);
    const post: Post = {
      post_id: written.post_id,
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
    if (!(await carryOut("pin_post", { post_id, is_pinned: !is_pinned }))) return;
    this.#change(post_id, () => ({ is_pinned: is_pinned ? 0 : 1 }));
    showToast(getLang(is_pinned ? "post_is_unpinned" : "post_is_pinned"), true);
  }

  async like({ post_id }: Post): Promise<void> {
    if (!this.class_id || !(await carryOut("like_post", { post_id, class_id: this.class_id })))
      return;
    this.#change(post_id, ({ is_liked, total_likes }) =>
      is_liked
        ? { is_liked: 0, total_likes: total_likes - 1 }
        : { is_liked: 1, total_likes: total_likes + 1 },
    );
  }

  /** Whether the post is gone. */
  async delete(post_id: Id): Promise<boolean> {
    const reply = await carryOut("delete_post", { post_id });
    if (!reply) return false;
    if (reply.result === 0) {
      showToast(getLang("system_error"));
      return false;
    }
    showToast(getLang("post_delete_success"), true);
    if (this.#only === undefined) void this.list.restart();
    return true;
  }

  /** The first page of all comments takes the place of those that came with the post. */
  async showComments({ post_id, commentPage }: Post): Promise<void> {
    const page = (commentPage ?? 0) + 1;
    const reply = await load("get_post_comments", { post_id, page });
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
    const reply = await carryOut("comment_on_post", { post_id, text, class_id: this.class_id });
    if (!reply) return false;
    const { user_id, full_name, profile_image } = get(userStore);
    const comment: CommentRecord = {
      id: reply.comment_id!,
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
    if (!(await carryOut("update_post_comments", { comment_id: id, text }))) return false;
    this.#change(post_id, ({ comments }) => ({
      comments: comments.map((comment) => (comment.id === id ? { ...comment, text } : comment)),
    }));
    return true;
  }

  async deleteComment({ id, post_id }: CommentRecord): Promise<void> {
    if (!(await carryOut("delete_comment", { post_id, comment_id: id }))) return;
    showToast(getLang("comment_deleted"), true);
    await this.list.restart();
  }
}
