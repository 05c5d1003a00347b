import { onDestroy } from "svelte";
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

const openForms = new Set<() => void>();

/**
 * Whoever has to sign in again finds in a form what they had changed, unless it `isSaved` by then. Called
 * while the form is created; says whether there was something.
 */
export function outlastSession<Values extends object>(values: Values, isSaved = () => false) {
  const textsOf = () =>
    Object.entries(values).map(([name, value]) => [name, JSON.stringify(value)] as const);
  const initial = new Map(textsOf());
  const draft = ownDraft<Partial<Values>>(location.pathname);
  const kept = draft.kept();
  if (kept) {
    Object.assign(values, kept);
    draft.forget();
  }

  const keep = () => {
    if (isSaved()) return;
    const changed = textsOf().filter(
      ([name, text]) => text !== initial.get(name) && name !== "password",
    );
    const entries = changed.map(([name]) => [name, values[name as keyof Values]]);
    if (entries.length) draft.keep(Object.fromEntries(entries));
  };
  openForms.add(keep);
  onDestroy(() => openForms.delete(keep));
  return Boolean(kept);
}

/** Before a session ends that nobody has signed out of. */
export const keepOpenForms = () => openForms.forEach((keep) => keep());
