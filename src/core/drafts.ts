import { get } from "svelte/store";
import { drafts, userStore } from "./stores";

/**
 * Something that the signed-in person is writing. It stays on the device until it is sent or left,
 * whatever becomes of the page or the session meanwhile.
 */
export function ownDraft<Draft>(name: string) {
  const key = `${get(userStore).user_id} ${name}`;
  return {
    kept: () => get(drafts)[key] as Draft | undefined,
    keep: (draft: Draft) => drafts.update((all) => ({ ...all, [key]: draft })),
    forget: () => drafts.update((all) => ({ ...all, [key]: undefined })),
  };
}
