import { get } from "svelte/store";
import type { TextKey } from "../../core/language";
import type { Id } from "../../core/records";
import type { Sent } from "../../core/server/api";
import { lookUp } from "../../core/server/ask";
import { send } from "../../core/server/send.svelte";
import { userStore } from "../../core/stores";
import { isWrittenBy, type PostAttachment, readPost } from "./posts";

type NewPost = Sent<"create_post">;

/** The newest ones with the same words and files. */
async function findAlike({ text, class_id, attachments }: NewPost): Promise<{ post_id: Id }[]> {
  const { result } = await lookUp("stream_posts", { class_id, page: 1 });
  const user = get(userStore);
  const hasSameFiles = (files: PostAttachment[]) =>
    files.length === attachments.length &&
    files.every((file) => attachments.includes(file.attachment_path));
  return (result ?? [])
    .map(readPost)
    .filter(
      (post) =>
        isWrittenBy(user, post) &&
        (post.post_text ?? "") === text &&
        hasSameFiles(post.attachments),
    )
    .map(({ post_id }) => ({ post_id }));
}

/**
 * Writes into the discussion of a class; gives nothing when the post isn't there. `known` are all posts
 * that were there before, or nothing where the page doesn't have them.
 */
export function writePost(post: NewPost, known: { post_id: Id }[] | undefined, done?: TextKey) {
  const isNew = ({ post_id }: { post_id: Id }) => !known?.some((one) => one.post_id === post_id);
  const find = async (sent: NewPost) => (await findAlike(sent)).find(isNew);
  return send("create_post", post, { done, ...(known ? { find } : { alike: findAlike }) });
}
