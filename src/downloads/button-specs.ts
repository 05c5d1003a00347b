import { DELETE_FROM_OFFLINE, DOWNLOAD_ALL_LESSONS } from "../core/events";
import type { PageButtonSpec } from "../ui/PageTitle.svelte";

/**
 * The two buttons with which learners manage the lessons on their device. A page shows a copy, with
 * the text in the language of the moment.
 */

export const downloadButtonSpec: Readonly<PageButtonSpec> = {
  iconBefore: true,
  layout: "primary",
  icon: "ri-download-line",
  action: DOWNLOAD_ALL_LESSONS,
  isVisible: true,
  disabled: true,
};

export const deleteLessonsButtonSpec: Readonly<PageButtonSpec> = {
  iconBefore: true,
  layout: "primary",
  icon: "ri-delete-bin-line",
  action: DELETE_FROM_OFFLINE,
  isVisible: false,
  disabled: false,
};
