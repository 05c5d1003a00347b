import { EnumRoles } from "../../core/enums";
import type { TextKey } from "../../core/language";
import type { Id, UserSession } from "../../core/records";
import type { TenantConfig } from "../../core/tenant";
import { readList } from "../../core/values/lists";
import { findEmptyElements } from "../../core/values/markup";
import { isSameId } from "../../core/values/same-id";
import { getDifferenceInDurationTime, getDuration } from "../../core/values/time";

/** What the members of a class write to each other. All times are UTC. */

export type PostAttachment = {
  /** The extension of the file. */
  type: string;
  attachment_path: string;
  file_name: string;
};

export type PostDraft = { value: string; attachments: PostAttachment[] };

export type CommentRecord = {
  id: Id;
  post_id: Id;
  text: string;
  created_on: string;
  author_id: Id;
  author_full_name?: string;
  author_profile_image?: string | null;
  /** Some records name the author by these. */
  full_name?: string;
  profile_image?: string | null;
};

export type PostRecord = {
  post_id: Id;
  author_id: Id;
  author_full_name?: string;
  author_profile_image?: string | null;
  post_created_on: string;
  post_text?: string | null;
  is_pinned: number;
  is_liked?: number;
  total_likes: number;
  total_comments: number;
  /** JSON texts. */
  attachments?: string | null;
  comments?: string | null;
};

export type Post = Omit<PostRecord, "attachments" | "comments"> & {
  attachments: PostAttachment[];
  comments: CommentRecord[];
  /** The last page of its comments that has come, once somebody has asked for all of them. */
  commentPage?: number;
  commentPages?: number;
};

declare module "../../core/events" {
  interface EventDetails {
    OPEN_DELETE_POST_MODAL: Post;
    OPEN_DELETE_COMMENT_MODAL: CommentRecord;
  }
}

declare module "../../core/server/api" {
  interface Operations {
    stream_posts: {
      sends: { class_id: Id; page: number };
      gives: { result: PostRecord[]; total_pages: number };
    };
    stream_post: { sends: { post_id: Id }; gives: { result: PostRecord | null } };
    create_post: {
      /** `attachments` are addresses. */
      sends: { text: string; class_id: Id; attachments: string[] };
      gives: { post_id: Id };
    };
    pin_post: { sends: { post_id: Id; is_pinned: boolean }; gives: unknown };
    like_post: { sends: { post_id: Id; class_id: Id }; gives: unknown };
    /** `result` is 0 when the post is still there. */
    delete_post: { sends: { post_id: Id }; gives: { result: number } };
    get_post_comments: {
      sends: { post_id: Id; page: number };
      gives: { result: CommentRecord[]; total_pages: number };
    };
    comment_on_post: {
      sends: { post_id: Id; text: string; class_id: Id };
      gives: { comment_id: Id };
    };
    update_post_comments: { sends: { comment_id: Id; text: string }; gives: unknown };
    delete_comment: { sends: { post_id: Id; comment_id: Id }; gives: unknown };
  }
}

export const readPost = (record: PostRecord): Post => ({
  ...record,
  attachments: readList(record.attachments),
  comments: readList(record.comments),
});

/** Where everybody can sign up, learners write only if the institution lets them. */
export const mayWritePosts = ({ active_role }: UserSession, tenant: Partial<TenantConfig> = {}) =>
  active_role?.toLowerCase() !== EnumRoles.LEARNER ||
  !tenant.is_b2c_enabled ||
  Boolean(tenant.is_learner_stream_enabled);

type Written = { author_id: Id };

export const isWrittenBy = ({ user_id }: UserSession, { author_id }: Written) =>
  isSameId(author_id, user_id);

/** Who may take away a post or a comment, or pin a post. */
export const isManagedBy = (user: UserSession, written: Written) =>
  isWrittenBy(user, written) || user.active_role === EnumRoles.TEACHER;

/** By the extension of a file. */
export const isPicture = (extension: string) => ["jpg", "jpeg", "png"].includes(extension);

export const timeText = (date: string) => getDifferenceInDurationTime(getDuration(date), date);

const LONGEST_TEXT = 1000;
/** An element that begins and ends on one line. */
const ELEMENT = /<([a-z][a-z\d]*)\b[^>]*>.*<\/\1>/i;

/** The key of what is wrong with the text of a new post. */
export function findTextFault(text: string): TextKey | undefined {
  if (text.length > LONGEST_TEXT) return "post_length_invalid";
  // The head of a document is always empty.
  if (ELEMENT.test(text) && findEmptyElements(text).length > 1) return "invalid_html";
}
