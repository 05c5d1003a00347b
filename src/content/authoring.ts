import { get } from "svelte/store";
import { IS_HALVEX_HOST } from "../core/editions";
import { CONTENT_HOST, HALVEX_API_PATH } from "../core/settings";
import { userStore } from "../core/stores";

/**
 * The content service's site on which lessons are written, and its picker. They know the user by the
 * token in their address: none of these may be logged.
 */
export const AUTHORING_SITE = `${CONTENT_HOST}cms/`;

const api = IS_HALVEX_HOST ? HALVEX_API_PATH : "";
const token = () => get(userStore).auth_token ?? "";

/** The site with all its rights, or to make one content; it takes the values as they are. */
export const authoringAddress = (full_access: 0 | 1) =>
  `${AUTHORING_SITE}?isLms=1&isTeacher=1&full_access=${full_access}&endpoint_url=1` +
  `&redirect_url=1&lms_api=${api}&token=${token()}`;

/** The course ids are joined by commas. */
export function pickerAddress(grade: string, subject: string, cms_course_ids: string): string {
  const value = encodeURIComponent;
  return (
    `${AUTHORING_SITE}content-picker?isLms=1&isTeacher=1&endpoint_url=1&redirect_url=1` +
    `&grade=${value(grade)}&subject=${value(subject)}&multi_grade=0&lms_api=${value(api)}` +
    `&is_cms_full_access=${get(userStore).is_cms_full_access ?? ""}` +
    `&cms_course_ids=${value(cms_course_ids)}&token=${value(token())}`
  );
}
