import { get } from "svelte/store";
import { EnumRoles } from "../../core/enums";
import type { Id } from "../../core/records";
import { postStore, userStore } from "../../core/stores";
import { isSameId } from "../../core/values/same-id";
import { getUTCSyncDate } from "../../core/values/time";

/** How often somebody may write into the discussion of a class. */

export const POST_LIMITED_ROLES: readonly string[] = [EnumRoles.LEARNER];
export const POST_LIMIT_COUNT = 1;
export const POST_LIMIT_INTERVAL_MS = 60_000;

const isLimited = () => POST_LIMITED_ROLES.includes(get(userStore).active_role ?? "");

/** A post may lie ahead: its device's clock has been set back since. */
const isRecent = ({ postDate }: { postDate: string }) =>
  Math.abs(Date.now() - new Date(`${postDate}Z`).getTime()) < POST_LIMIT_INTERVAL_MS;

export function mayPost(class_id: Id): boolean {
  if (!isLimited()) return true;
  const posts = get(postStore).postIntervals ?? [];
  const recent = posts.filter((post) => isSameId(post.id, class_id) && isRecent(post));
  return recent.length < POST_LIMIT_COUNT;
}

/** Called once a post has been accepted. */
export function countPost(id: Id): void {
  if (!isLimited()) return;
  postStore.update((kept) => {
    const recent = (kept.postIntervals ?? []).filter(isRecent);
    return { ...kept, postIntervals: [...recent, { id, postDate: getUTCSyncDate() }] };
  });
}
