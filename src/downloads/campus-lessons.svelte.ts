import { get } from "svelte/store";
import { lessonDefaultContentTypes } from "../core/content/content-types";
import type { DownloadRecord, Id } from "../core/records";
import { downloadsStore } from "../core/stores";
import { checkAllContentDownloaded } from "../offline/download-records";
import { type GradeItem, organizeLessonsByGrades } from "../offline/grade-downloads";
import { askForRows } from "../core/server/ask";
import { Loadable } from "../ui/loadable.svelte";

/** A course of the campus. */
type CourseRow = { grade: string; subject: string; cms_course_id: Id };

declare module "../core/server/api" {
  interface Operations {
    campus_lessons: { sends: object; gives: CourseRow[] };
  }
}

/** The downloads as far as their courses are really on the device. */
function narrowDownloads(records: DownloadRecord[], held: string[]): DownloadRecord[] {
  return records.map((record) => ({
    ...record,
    courses: record.courses.filter(({ course_id }) => held.includes(String(course_id))),
  }));
}

/** The courses of a campus by grade, and what of them the device has. */
export class CampusLessons {
  readonly courses = new Loadable(() => askForRows("campus_lessons", {}));
  /** Nothing until the database has been asked: the list of downloads is then taken as it is. */
  #held = $state.raw<string[]>();
  #records = $state.raw<DownloadRecord[]>([]);

  readonly downloads = $derived(
    this.#held ? narrowDownloads(this.#records, this.#held) : this.#records,
  );
  readonly rows = $derived(
    (this.courses.value ?? []).map((row) => ({
      ...row,
      content_types: [...lessonDefaultContentTypes],
    })),
  );
  /** Nothing until they have come. */
  readonly cards: GradeItem[] | undefined = $derived(
    this.courses.value && organizeLessonsByGrades(this.rows),
  );
  readonly isAllAsked = $derived(
    this.downloads.length > 0 &&
      this.rows.length > 0 &&
      checkAllContentDownloaded([{ subjects: this.rows }], this.downloads),
  );

  /** Follows the list of downloads; returns what ends that. */
  follow(): () => void {
    return downloadsStore.subscribe((records) => (this.#records = records));
  }

  load(): void {
    void this.refresh();
    void this.courses.load();
  }

  /** Asks the database again which courses are here; gives the downloads as they are then. */
  async refresh(): Promise<DownloadRecord[]> {
    try {
      const { getDownloadedCourses } = await import("../offline/sync/synchronisation");
      const courses = await getDownloadedCourses();
      this.#held = courses.map(({ cms_course_id }) => String(cms_course_id));
    } catch (error) {
      console.error("The courses on this device could not be read.", error);
    }
    this.#records = get(downloadsStore);
    return this.downloads;
  }
}
