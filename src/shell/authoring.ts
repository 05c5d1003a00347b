import { IS_HALVEX_HOST } from "../core/editions";
import { CONTENT_HOST, HALVEX_API_PATH } from "../core/settings";

/** The content service's site on which lessons are written. */
export const AUTHORING_SITE = `${CONTENT_HOST}cms/`;

/** The site with all its rights; it takes the values as they are. */
export function authoringAddress(token: string | undefined): string {
  const api = IS_HALVEX_HOST ? HALVEX_API_PATH : "";
  return (
    `${AUTHORING_SITE}?isLms=1&isTeacher=1&full_access=1&endpoint_url=1&redirect_url=1` +
    `&lms_api=${api}&token=${token ?? ""}`
  );
}
