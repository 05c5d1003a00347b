import { writable } from "svelte/store";
import { persist, session } from "../core/persist";
import type { LessonRecord } from "../core/records";

/** The list from which the open lesson was chosen; the player takes the next lesson from it. */
export const lessonsStore = persist(writable<{ data?: LessonRecord[] }>({}), session, "lessons");
