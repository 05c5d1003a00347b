import { get } from "svelte/store";
import { askForReply, askForRows, rowsOf } from "../../core/server/ask";
import { onceAnsweredAgain, onceSendable } from "../../core/server/connectivity";
import { EnumContentStatus, EnumRoles } from "../../core/enums";
import { compareAndReplace, readList } from "../../core/values/lists";
import type { Id, ModuleRecord, NavigationContext } from "../../core/records";
import { roleHome } from "../../core/session/role-home";
import { offlineStore, updateOfflineStore, userStore } from "../../core/stores";
import { isSameId } from "../../core/values/same-id";
import { LoadState } from "../../ui/loadable.svelte";
import {
  applyTrackingStatuses,
  buildTrackingData,
  type ModuleTrackingEntry,
} from "./assignment-tracking";
import {
  addReports,
  annotateAlone,
  arrangeLesson,
  completed,
  filterTeacherOnlyModules,
  isModuleCompleted,
  isSameModule,
  languageVariantsOf,
  numberModules,
  shareCompletion,
} from "./lesson-modules";
import { isProgressWaiting, waitingReports } from "./progress-queue";

declare module "../../core/server/api" {
  interface Operations {
    lesson_modules: {
      sends: {
        course_id: Id | undefined;
        lesson_guid: string | undefined;
        class_id: Id | undefined;
      };
      gives: ModuleRecord[];
      beside: { lesson?: { completion_type?: number } };
    };
    /** `tracking_data` is JSON text: a list of `ModuleTrackingEntry`. */
    assignment_tracking_data: {
      sends: { assignment_id: Id | undefined };
      gives: { tracking_data?: string | null }[];
    };
  }
}

type LoadedModules = { rows: ModuleRecord[]; saved: ModuleTrackingEntry[] };

/** What the context says about whose modules are shown. */
function placeOf(context: NavigationContext): string {
  const { is_assignment, assignment_id, module_index, lesson_guid, course_id, class_id } = context;
  return JSON.stringify(
    is_assignment ? [assignment_id, module_index] : [lesson_guid, course_id, class_id],
  );
}

/** The modules of the open lesson or assignment, and how far the learner is with them. */
export class ModuleList extends LoadState {
  readonly isTeacher = get(userStore).active_role === EnumRoles.TEACHER;

  context = $state.raw<NavigationContext>({});
  items = $state.raw<ModuleRecord[]>([]);
  isThere = $state(false);
  isLessonCompleted = $state(false);
  /** Of an assignment, an entry for each of the items. */
  trackingData: ModuleTrackingEntry[] = [];
  /** Whose modules these are; empty once the player is left. Late replies go by it. */
  place = "";

  /** Every row, all languages included. */
  #rows = $state.raw<ModuleRecord[]>([]);
  /** The server is to be asked whether the lesson is complete. */
  #isLessonDue = false;

  readonly isAssignmentMode = $derived(Boolean(this.context.is_assignment));
  readonly lessonTitle = $derived(
    (this.isAssignmentMode ? this.context.assignment_title : this.context.title) ?? "",
  );
  readonly topicName = $derived((!this.isAssignmentMode && this.context.topic_name) || "");
  readonly back_url = $derived(this.context.back_url || roleHome(get(userStore).active_role));
  /** Modules that are already chosen for a new assignment. */
  readonly assignedModules = $derived(
    (!this.isAssignmentMode && this.context.assign_modules) || [],
  );
  /** Nothing of it has come yet. */
  readonly isAwaited = $derived(this.isLoading && !this.isThere);

  /** Hears what becomes complete outside the open module; returns what ends it. */
  listen(): () => void {
    const askWhenDue = () => {
      if (this.#isLessonDue) void this.askAboutLesson();
    };
    addEventListener("online", askWhenDue);
    const lookAgain = () => {
      if (document.visibilityState === "visible") void this.#takeProgress();
    };
    document.addEventListener("visibilitychange", lookAgain);
    // Of two windows side by side, both are visible.
    addEventListener("focus", lookAgain);
    const ends = [
      () => document.removeEventListener("visibilitychange", lookAgain),
      () => removeEventListener("focus", lookAgain),
      () => removeEventListener("online", askWhenDue),
      isProgressWaiting.subscribe((isWaiting) => {
        if (!isWaiting) askWhenDue();
      }),
      offlineStore.subscribe((state) => {
        const cms_content_id = state.offlineModuleStatusUpdateContentId;
        if (!cms_content_id) return;
        this.markModuleCompleted({ cms_content_id });
        updateOfflineStore({ offlineModuleStatusUpdateContentId: 0 });
      }),
    ];
    return () => ends.forEach((end) => end());
  }

  /** Says whether the context names another lesson or assignment; then the list is empty. */
  follow(context: NavigationContext): boolean {
    const place = placeOf(context);
    const isOther = !this.isThere || this.place !== place;
    this.place = place;
    this.context = context;
    if (isOther) {
      this.isThere = this.isLessonCompleted = this.#isLessonDue = false;
      this.items = this.#rows = [];
      this.trackingData = [];
    }
    return isOther;
  }

  /** `listed` is called whenever the modules have come, also after a further try. */
  async load(listed: () => void): Promise<void> {
    const { place } = this;
    const { assignment_id, lesson_guid } = this.context;
    if (!(this.isAssignmentMode ? assignment_id : lesson_guid)) return;
    await this.ask(
      () => this.#request(),
      (found) => {
        if (place !== this.place) return;
        this.#show(found);
        listed();
      },
    );
  }

  #requestLesson(isMute?: boolean) {
    const { course_id, lesson_guid, class_id } = this.context;
    return askForReply("lesson_modules", {
      course_id,
      lesson_guid,
      class_id,
      ...(isMute && { isMute }),
    });
  }

  /**
   * The rows of the lesson or the assignment, with the learner's progress. What waits to be
   * reported when the server is asked is not in its reply, whenever it arrives there.
   */
  async #request(): Promise<LoadedModules | undefined> {
    const { assignment_id, class_id, items = [] } = this.context;
    if (!this.isAssignmentMode) {
      const waiting = waitingReports("set_module_status");
      const reply = await this.#requestLesson();
      const rows = reply && addReports(rowsOf<"lesson_modules">(reply), waiting, class_id);
      return rows && { rows: shareCompletion(rows), saved: [] };
    }
    const waiting = waitingReports("set_assignment_module_status").findLast((report) =>
      isSameId(report.assignment_id, assignment_id),
    );
    const progress = await askForRows("assignment_tracking_data", { assignment_id });
    const saved = waiting?.tracking_data ?? readList(progress?.[0]?.tracking_data);
    return progress && { rows: items, saved };
  }

  /** The assignment may be open in another window or on another device, too. */
  async #takeProgress(): Promise<void> {
    if (!this.isAssignmentMode || !this.isThere) return;
    const { place } = this;
    const { assignment_id } = this.context;
    const progress = await askForRows("assignment_tracking_data", { assignment_id, isMute: true });
    if (!progress || place !== this.place) return;
    const saved = readList<ModuleTrackingEntry>(progress[0]?.tracking_data);
    buildTrackingData(this.items, saved).forEach(({ content_status }, index) => {
      const own = this.trackingData[index];
      if (content_status <= own.content_status) return;
      own.content_status = content_status;
      if (isModuleCompleted(own)) this.markModuleCompleted(this.items[index]);
    });
  }

  #visible = (rows: ModuleRecord[]) => (this.isTeacher ? rows : filterTeacherOnlyModules(rows));

  #show({ rows, saved }: LoadedModules) {
    const visible = this.#visible(rows);
    this.items = this.isAssignmentMode
      ? this.#listAssignment(visible, saved)
      : this.#listLesson(visible);
    this.#rows = this.isAssignmentMode ? this.items : visible;
    this.isThere = true;
  }

  #listLesson(rows: ModuleRecord[]): ModuleRecord[] {
    const items = numberModules(arrangeLesson(rows));
    // A teacher who comes back from assignment creation finds the modules chosen.
    const chosen = this.assignedModules.filter((row) => row.content_sub_type !== "assignment");
    compareAndReplace(chosen, items, "id");
    return compareAndReplace(chosen, items, "cms_content_id");
  }

  #listAssignment(rows: ModuleRecord[], saved: ModuleTrackingEntry[]): ModuleRecord[] {
    const items = numberModules(
      rows.map((row) => ({ ...row, content_type: (row.content_type ?? "").toLowerCase() })),
    );
    // While the assignment is open, its list here is the one that is saved.
    this.trackingData = buildTrackingData(items, this.isThere ? this.trackingData : saved);
    return shareCompletion(applyTrackingStatuses(items, this.trackingData));
  }

  /** The index of the module with which it opens: of an assignment, somebody has chosen one. */
  get startModuleIndex(): number {
    const { items = [], module_index = 0 } = this.context;
    if (!this.isAssignmentMode) return 0;
    return Math.max(this.#visible(items).indexOf(items[module_index]), 0);
  }

  /** The same content in every language that it has. */
  variantsOf = (row: ModuleRecord) => languageVariantsOf(row, this.#rows);

  /** A video takes its place in the list in this language, if it has that one. */
  putInLanguage(listed: ModuleRecord, wanted: string): ModuleRecord {
    const variants = this.variantsOf(listed);
    if (listed.content_type !== "video" || variants.length < 2) return listed;
    const variant = variants.find(
      ({ cms_course_id, language }) =>
        cms_course_id === listed.cms_course_id && language === wanted,
    );
    const chosen = annotateAlone({ ...(variant ?? listed), is_checked: listed.is_checked });
    this.items = this.items.map((row) => (row === listed ? chosen : row));
    return chosen;
  }

  /** Wherever the module is now: the list may have been loaded again since it was opened. */
  markModuleCompleted(module: Partial<ModuleRecord>) {
    const languages = this.#rows
      .filter((row) => isSameModule(row, module))
      .flatMap((row) => [row, ...this.variantsOf(row)]);
    const complete = (row: ModuleRecord) =>
      languages.some((done) => isSameModule(row, done)) ? completed(row) : row;
    this.#rows = this.#rows.map(complete);
    this.items = this.items.map(complete);
  }

  /** A module of a lesson is done, and with it perhaps the lesson. */
  completeModule(module: ModuleRecord) {
    this.markModuleCompleted(module);
    void this.askAboutLesson();
  }

  /** The server says which modules are done, and whether the lesson is. */
  async askAboutLesson(tries = 1): Promise<void> {
    const { place } = this;
    // What it has not heard of may still complete the lesson.
    this.#isLessonDue = get(isProgressWaiting);
    const askedAt = Date.now();
    const reply = await this.#requestLesson(true);
    if (place !== this.place) return;
    if (!reply) {
      this.#isLessonDue = true;
      // Whoever has just finished a test waits for its tick: few lost lines are told by the browser.
      // What gets no answer five times though the server is there would get none the next time either.
      const wait = tries < 5 ? onceSendable : onceAnsweredAgain;
      wait(() => {
        if (place === this.place && this.#isLessonDue) void this.askAboutLesson(tries + 1);
      }, askedAt);
      return;
    }
    this.isLessonCompleted ||= reply.lesson?.completion_type === EnumContentStatus.COMPLETED;
    const done = rowsOf<"lesson_modules">(reply).filter(isModuleCompleted);
    this.#rows
      .filter((row) => !isModuleCompleted(row) && done.some((other) => isSameModule(row, other)))
      .forEach((row) => this.markModuleCompleted(row));
  }
}
