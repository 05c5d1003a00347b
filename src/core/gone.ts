import { get, writable } from "svelte/store";
import { persist, session } from "./persist";
import type { Id } from "./records";

/** What has a page of its own and can be deleted. */
export type Deletable = `${"assignment" | "campus" | "class" | "event" | "user"} ${Id}`;

/** Deleted in this window, whose history still leads to their pages: these lead on to their lists. */
const gone = persist(writable<Deletable[]>([]), session, "gone");

export const rememberGone = (thing: Deletable) => gone.update((all) => [...all, thing]);
export const isGone = (thing: Deletable): boolean => get(gone).includes(thing);
