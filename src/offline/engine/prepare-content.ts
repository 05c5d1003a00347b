import type { DownloadCourseSpec, Id } from "../../core/records";
import { downloadContentStructure } from "./download";
import type { OnStart } from "./files";

/** What a page of downloads chooses: a subject may have several courses. */
export type ChosenSubject = Omit<DownloadCourseSpec, "course_id" | "content_ids"> & {
  cms_course_id: Id | Id[];
  /** Without any, the whole course. */
  cms_content_id?: Id[];
};

/**
 * Starts a download. Resolves when it needs no waiting for: its files are coming, which `onStart`
 * has heard by then, or it has failed. With false when another download stands in the way, or when
 * nothing was chosen.
 */
export function prepareContent(subjects: ChosenSubject[], onStart?: OnStart): Promise<boolean> {
  const courses = subjects.flatMap(({ cms_course_id, cms_content_id = [], ...subject }) =>
    [cms_course_id].flat().map((course_id) => ({
      ...subject,
      course_id,
      content_ids: cms_content_id,
    })),
  );
  return new Promise((resolve, reject) => {
    downloadContentStructure({ courses }, (...answer) => {
      onStart?.(...answer);
      resolve(true);
    }).then(resolve, reject);
  });
}
