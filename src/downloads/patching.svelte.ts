import { PATCH_FILTER, SELECTED_LESSONS } from "../core/constants";
import { EnumDownloadFilterStatus } from "../choices/administration";
import { lessonDefaultContentTypes } from "../core/content/content-types";
import { EnumDownloadStatus } from "../core/enums";
import { getPersistedFilter, keptFilter, persistFilter } from "../core/filters";
import type { DownloadRecord, Id } from "../core/records";
import { ask } from "../core/server/ask";
import { getAllFirstUniqueByKey } from "../core/values/lists";
import { isSameId } from "../core/values/same-id";
import { Loadable } from "../ui/loadable.svelte";
import { chosenPage, type PageChoice } from "../ui/paging";

/** A course that the server offers for patching. */
export type PatchLesson = { cms_course_id: Id; title: string; grade: string; subject: string };

declare module "../core/server/api" {
  interface Operations {
    patch_lessons: {
      sends: { title?: string; grade?: string; subject?: string };
      gives: { results: PatchLesson[] };
    };
  }
}

export type PatchFilter = { title: string; grade: string; subject: string; downloadStatus: string };
export const EVERY_LESSON: PatchFilter = { title: "", grade: "", subject: "", downloadStatus: "" };

const { NOT_DOWNLOADED, DOWNLOADING, DOWNLOADED } = EnumDownloadFilterStatus;
const { CANCEL, COMPLETED } = EnumDownloadStatus;
const PAGE_SIZE = 30;

/** "All" and nothing let every value pass. */
const allows = (wanted: string, value: string) => !wanted || wanted === "All" || wanted === value;

const byGrade = (lessons: PatchLesson[]) =>
  [...lessons].sort((first, second) => Number(first.grade) - Number(second.grade) || 0);

/** The courses that are offered, and those that are chosen of them, over all pages and filters. */
export class Patching {
  readonly lessons = new Loadable(async () => {
    const fields = { title: "", grade: "", subject: "", isForcedOnline: true };
    const reply = await ask("patch_lessons", fields);
    return reply && getAllFirstUniqueByKey(reply.results ?? [], "cms_course_id");
  });
  #chosen = $state.raw<PatchLesson[]>(getPersistedFilter<PatchLesson[]>(SELECTED_LESSONS) || []);
  #page = $state(1);
  filter = $state.raw<PatchFilter>(
    keptFilter<{ detail: PatchFilter }>(PATCH_FILTER).detail ?? EVERY_LESSON,
  );
  #downloads: () => DownloadRecord[];

  constructor(downloads: () => DownloadRecord[]) {
    this.#downloads = downloads;
  }

  #isIn({ cms_course_id }: PatchLesson, isWanted: (status: number) => boolean): boolean {
    return this.#downloads().some(
      ({ status, courses }) =>
        isWanted(status) && courses.some(({ course_id }) => isSameId(course_id, cms_course_id)),
    );
  }
  isDownloaded = (lesson: PatchLesson) => this.#isIn(lesson, (status) => status === COMPLETED);
  isDownloading = (lesson: PatchLesson) =>
    this.#isIn(lesson, (status) => status !== COMPLETED && status !== CANCEL);
  #isFree = (lesson: PatchLesson) => !this.isDownloaded(lesson) && !this.isDownloading(lesson);

  /** What has come to the device since it was chosen is chosen no more. */
  readonly chosen = $derived(byGrade(this.#chosen.filter(this.#isFree)));
  /** Of these nothing can be chosen. */
  readonly isAboutDownloads = $derived(
    [DOWNLOADING, DOWNLOADED].some((status) => status === this.filter.downloadStatus),
  );

  readonly #found = $derived.by(() => {
    const { title, grade, subject, downloadStatus } = this.filter;
    const status = { [NOT_DOWNLOADED]: this.#isFree, [DOWNLOADING]: this.isDownloading };
    const hasStatus = { ...status, [DOWNLOADED]: this.isDownloaded }[downloadStatus];
    return this.lessons.value?.filter(
      (lesson) =>
        allows(grade, lesson.grade) &&
        allows(subject, lesson.subject) &&
        lesson.title.toLowerCase().includes(title.toLowerCase()) &&
        (hasStatus?.(lesson) ?? true),
    );
  });
  #isChosen = ({ cms_course_id }: PatchLesson) =>
    this.#chosen.some((lesson) => lesson.cms_course_id === cms_course_id);
  readonly #offered = $derived(
    this.isAboutDownloads ? this.#found : this.#found?.filter((lesson) => !this.#isChosen(lesson)),
  );

  readonly paging = $derived.by(() => {
    const total_pages = Math.ceil((this.#offered?.length ?? 0) / PAGE_SIZE);
    // With its last lesson chosen, a page is gone.
    return { total_pages, page: Math.min(this.#page, total_pages || 1) };
  });
  /** Those of the page. */
  readonly shown = $derived.by(() => {
    const end = this.paging.page * PAGE_SIZE;
    return this.#offered && byGrade(this.#offered.slice(end - PAGE_SIZE, end));
  });

  turn(choice: PageChoice): void {
    this.#page = chosenPage(choice, this.paging);
  }

  apply(filter: PatchFilter): void {
    this.filter = filter;
    this.#page = 1;
    persistFilter({ detail: filter }, PATCH_FILTER);
  }

  choose(lessons: PatchLesson[]): void {
    this.#chosen = lessons;
    persistFilter(lessons, SELECTED_LESSONS);
  }

  toggle(lesson: PatchLesson): void {
    const others = this.chosen.filter(
      ({ cms_course_id }) => cms_course_id !== lesson.cms_course_id,
    );
    this.choose(this.#isChosen(lesson) ? others : [...others, lesson]);
  }

  /** All that the filter finds, on every page, beside what is chosen already. */
  chooseAll(): void {
    const added = (this.#found ?? []).filter(
      (lesson) => !this.#isChosen(lesson) && this.#isFree(lesson),
    );
    this.choose([...this.chosen, ...added]);
  }

  /** As the download engine takes them: whole courses. */
  readonly request = $derived(
    this.chosen.map(({ cms_course_id, grade, subject }) => ({
      cms_course_id,
      content_types: [...lessonDefaultContentTypes],
      grade,
      subject,
    })),
  );
}
