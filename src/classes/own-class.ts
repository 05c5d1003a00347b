import { keepContext } from "../core/page-context.svelte";

/** Called by the pages of a class, before they read it. */
export const keepOwnClass = () =>
  keepContext(
    "class_id",
    "class_title",
    "alias",
    "subject",
    "grade",
    "course_id",
    "back_url_classes",
    "activeClassIndex",
    "classesLength",
  );
