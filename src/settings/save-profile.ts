import { get } from "svelte/store";
import { loadClasses } from "../class-list/class-list";
import { classOptions } from "../class-list/class-options";
import { LEARNER_PERFORMANCE } from "../core/constants";
import { persistFilter } from "../core/filters";
import { getLang } from "../core/language";
import type { Sent } from "../core/server/api";
import { send } from "../core/server/send.svelte";
import { metadataWithGrade } from "../core/session/learner-grade";
import { subjectsStore, updateUserStore, userStore } from "../core/stores";

/** Saves a profile, which the session then knows, too; resolves with whether it was taken. */
export async function saveProfile(
  profile: Sent<"user_profile_update">,
  hasNewPicture: boolean,
): Promise<boolean> {
  const text = hasNewPicture ? "profile_image_upload_success_message" : "profile_updated_success";
  const reply = await send("user_profile_update", profile, {
    done: text,
    refusal: () => getLang("system_error"),
  });
  if (!reply) return false;
  updateUserStore({
    ...reply.data?.result?.[0],
    ...(hasNewPicture && { profile_image: profile.profile_image }),
    metadata: metadataWithGrade(get(userStore), profile.grade),
  });
  return true;
}

/** Another grade has other classes. */
export async function renewClasses(): Promise<void> {
  const classes = await loadClasses();
  if (!classes) return;
  subjectsStore.update((shared) => ({ ...shared, assignments: classOptions(classes) }));
  persistFilter(null, LEARNER_PERFORMANCE);
}
