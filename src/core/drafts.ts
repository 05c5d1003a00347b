import { onDestroy } from "svelte";
import { get } from "svelte/store";
import { readAgain } from "./persist";
import type { Id } from "./records";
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

/** By the names of the fields; each with the text of what stood there before. */
type Changes = Record<string, { before: string; value: unknown }>;

type FormOptions = {
  /** Tells forms of one address apart. */
  about?: Id;
  isSaved?: () => boolean;
};

/**
 * Whoever has to sign in again finds in a form what they had changed, unless it `isSaved` by then or
 * somebody else has changed the same since. Called while the form is created.
 */
export function outlastSession<Values extends object>(
  values: Values,
  { about = "", isSaved = () => false }: FormOptions = {},
) {
  const textsOf = () =>
    Object.entries(values).map(([name, value]) => [name, String(JSON.stringify(value))] as const);
  const initial = new Map(textsOf());
  const draft = ownDraft<Changes>(`${location.pathname} ${about}`);
  const kept = draft.kept();
  if (kept) {
    for (const [name, { before, value }] of Object.entries(kept)) {
      if (initial.get(name) === before) Object.assign(values, { [name]: value });
    }
    draft.forget();
  }

  const keep = () => {
    // The window in which the session ended comes first: the same form may be open in others.
    if (isSaved() || draft.kept()) return;
    const changed = textsOf().filter(
      ([name, text]) => text !== initial.get(name) && name !== "password",
    );
    const entries = changed.map(([name]) => [
      name,
      { before: initial.get(name), value: values[name as keyof Values] },
    ]);
    if (entries.length) draft.keep(Object.fromEntries(entries));
  };
  openForms.add(keep);
  onDestroy(() => openForms.delete(keep));
}

/** Before a session ends that nobody has signed out of here. */
export function keepOpenForms(): void {
  // Another window may have kept its own since.
  readAgain(drafts);
  openForms.forEach((keep) => keep());
}
