import { get } from "svelte/store";
import { callWebAPI, dataOf, replyOf } from "../../core/server/api";
import { deviceAnswers } from "../../core/server/offline";
import { EnumContentStatus, EnumLanguage } from "../../core/enums";
import { listenToFrame, messageIn } from "../../core/content/frame-messages";
import { host } from "../../core/host/host";
import { compareAndReplace, readList } from "../../core/values/lists";
import type { Id, LessonRecord, ModuleRecord, NavigationContext } from "../../core/records";
import { roleHome } from "../../core/session/role-home";
import { path } from "../../core/router";
import { Enum_Routs } from "../../core/routes";
import {
  internetStore,
  offlineStore,
  routerStore,
  updateInternetStore,
  updateOfflineStore,
  updateRouterStore,
  userStore,
} from "../../core/stores";
import { LoadState } from "../../ui/loadable.svelte";
import { isWide } from "../../ui/wide";
import { applyTrackingStatuses, buildTrackingData } from "./assignment-tracking";
import { isTrackableModule } from "../../content/content-launch";
import { findContentFrame } from "../../core/content/content-frame";
import {
  addReports,
  annotateAlone,
  arrangeLesson,
  completed,
  filterTeacherOnlyModules,
  isModuleCompleted,
  isSameModule,
  isTypeOf,
  languageVariantsOf,
  numberModules,
  shareCompletion,
} from "./lesson-modules";
import {
  navigateWithBackUrl,
  setComingFromLessonPlayer,
  setLessonRouteOrGoto,
} from "../../core/lesson-navigation";
import { lessonsStore } from "../lessons.store";
import { moduleProgress, type ModuleTrackingEntry } from "./module-progress";
import { ModuleStage } from "./module-stage.svelte";
import {
  completeInAssignment,
  trackInAssignment,
  trackInLesson,
  trackVideo,
} from "./module-tracking";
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
    learner_recommendations: { sends: object; gives: { lessons: LessonRecord[] } };
  }
}

/** From more than this on, the first module opens by itself. */
const LIST_ONLY_WIDTH = 992;

type LoadedModules = { rows: ModuleRecord[]; saved: ModuleTrackingEntry[] };

/** What the context says about whose modules are shown. */
function placeOf(context: NavigationContext): string {
  const { is_assignment, assignment_id, module_index, lesson_guid, course_id, class_id } = context;
  return JSON.stringify(
    is_assignment ? [assignment_id, module_index] : [lesson_guid, course_id, class_id],
  );
}

/**
 * What the lesson player shows and does. It follows `routerStore`: another lesson or assignment
 * there is another one here.
 */
export class LessonPlayer extends LoadState {
  readonly stage = new ModuleStage();
  readonly isTeacher = this.stage.isTeacher;

  // The lesson or assignment
  modules = $state.raw<{ items: ModuleRecord[]; isLoading: boolean }>({
    items: [],
    isLoading: true,
  });
  isAssignmentMode = $state(false);
  lessonTitle = $state("");
  topicName = $state("");
  back_url = $state("");
  trackingData = $state.raw<ModuleTrackingEntry[]>([]);
  isLessonCompleted = $state(false);
  /** The modules of the place that the context names. */
  isThere = $state(false);

  // The open module
  currentModuleIndex = $state(0);
  languageVariants = $state.raw<ModuleRecord[]>([]);
  selectedLanguage = $state<string>(EnumLanguage.ENGLISH);
  isModuleCompleted = $state(false);
  isTrackable = $state(false);

  // The page
  isFullScreenMode = $state(false);
  isSidebarOpen = $state(true);
  isToastDismissed = $state(false);

  /** The server is to be asked whether the lesson is complete. */
  #isLessonDue = false;
  /** Every row of the lesson, all languages included. */
  #allModuleRows: ModuleRecord[] = [];
  /** Modules that are already chosen for a new assignment. */
  #assignedModules: ModuleRecord[] = [];
  /** Whose modules are shown; empty once the player is left. Late replies go by it. */
  #place = "";
  #unsubscribe: (() => void)[] = [];

  readonly selectedItem = $derived<ModuleRecord | undefined>(
    this.modules.items[this.currentModuleIndex],
  );
  readonly isShowLanguage = $derived(
    this.stage.selectedContentType === "video" && this.languageVariants.length > 1,
  );
  readonly showCompletionToast = $derived(
    !this.isAssignmentMode &&
      !this.isTeacher &&
      !this.isToastDismissed &&
      (this.isLessonCompleted ||
        (this.isTrackable && this.isModuleCompleted && this.stage.selectedContentType !== "video")),
  );

  /** Begins to follow the context; returns what ends it when the page is left. */
  open(): () => void {
    const { pathname } = location;
    const reconnected = () => this.#reconnected();
    addEventListener("online", reconnected);
    this.#unsubscribe = [
      // Known before the next page is made, which reads the context at once.
      path.subscribe((current) => {
        if (current !== pathname) this.#leave(current);
      }),
      isWide.subscribe((wide) => this.#fitWidth(wide)),
      routerStore.subscribe((context) => this.#follow(context ?? {})),
      offlineStore.subscribe((state) =>
        this.#completedOffline(state?.offlineModuleStatusUpdateContentId),
      ),
      internetStore.subscribe((state) => {
        if (host.followsConnection && state?.isShowOfflinePage) this.#stop();
      }),
      listenToFrame(findContentFrame, (data) => this.#hear(data)),
      isProgressWaiting.subscribe((isWaiting) => {
        if (this.#isLessonDue && !isWaiting) void this.#askAboutLesson();
      }),
      () => removeEventListener("online", reconnected),
    ];
    return () => this.#leave(Enum_Routs.REFRESH.link);
  }

  // The lesson

  #follow(context: NavigationContext) {
    if (context.androidBackBtnPressed) {
      this.showModuleList();
      updateRouterStore({ androidBackBtnPressed: false });
      return;
    }
    const { lesson_guid, assignment_id, module_index = 0 } = context;
    this.isAssignmentMode = Boolean(context.is_assignment);
    this.back_url = context.back_url || roleHome(get(userStore)?.active_role);
    this.lessonTitle = (this.isAssignmentMode ? context.assignment_title : context.title) ?? "";
    this.topicName = (!this.isAssignmentMode && context.topic_name) || "";
    this.#assignedModules = (!this.isAssignmentMode && context.assign_modules) || [];

    // Whatever else changes in the context leaves the open module alone: it may be a test.
    const isOther = !this.isThere || this.#place !== placeOf(context);
    this.#place = placeOf(context);
    if (this.isAssignmentMode ? assignment_id : lesson_guid) {
      void this.#load(isOther, context.items ?? [], module_index);
    } else {
      this.modules = { items: [], isLoading: false };
    }
  }

  #requestLesson(isMute?: boolean) {
    const { course_id, lesson_guid, class_id } = get(routerStore);
    const lesson = { course_id, lesson_guid, class_id, ...(isMute && { isMute }) };
    return replyOf(callWebAPI("lesson_modules", lesson));
  }

  /**
   * The rows of the lesson or the assignment, with the learner's progress. What waits to be
   * reported when the server is asked is not in its reply, whenever it arrives there.
   */
  async #requestModules(assigned: ModuleRecord[]): Promise<LoadedModules | undefined> {
    const { assignment_id, class_id } = get(routerStore);
    if (!this.isAssignmentMode) {
      const waiting = waitingReports("set_module_status");
      const reply = await this.#requestLesson();
      if (!reply || reply.error_code < 0) return;
      return { rows: shareCompletion(addReports(reply.data, waiting, class_id)), saved: [] };
    }
    const waiting = waitingReports("set_assignment_module_status").findLast(
      (report) => String(report.assignment_id) === String(assignment_id),
    );
    const progress = await dataOf(callWebAPI("assignment_tracking_data", { assignment_id }));
    const saved = waiting?.tracking_data ?? readList(progress?.[0]?.tracking_data);
    return progress && { rows: assigned, saved };
  }

  #load(isOther: boolean, assigned: ModuleRecord[], module_index: number) {
    if (isOther) {
      this.#stop();
      this.stage.isOpen = false;
      this.isSidebarOpen = true;
      this.isModuleCompleted = false;
      this.isLessonCompleted = false;
      this.#isLessonDue = false;
      this.isThere = false;
      this.modules = { items: [], isLoading: true };
    }
    return this.ask(
      () => this.#requestModules(assigned),
      (found) => this.#show(found, isOther, module_index),
    );
  }

  #show({ rows, saved }: LoadedModules, isOther: boolean, module_index: number) {
    // The player may have been left meanwhile.
    if (!this.#place) return;
    this.isThere = true;
    const visible = this.isTeacher ? rows : filterTeacherOnlyModules(rows);
    const items = this.isAssignmentMode
      ? this.#listAssignment(visible, isOther, saved)
      : this.#listLesson(visible);
    this.#allModuleRows = this.isAssignmentMode ? items : visible;
    this.modules = { items, isLoading: false };
    if (isOther) this.#start(this.isAssignmentMode ? visible.indexOf(rows[module_index]) : 0);
    // The open video stands in the new list in its language too.
    else if (this.isShowLanguage && this.selectedItem) this.#inChosenLanguage(this.selectedItem);
  }

  #listLesson(rows: ModuleRecord[]): ModuleRecord[] {
    const items = numberModules(arrangeLesson(rows));
    // A teacher who comes back from assignment creation finds the modules chosen.
    const chosen = this.#assignedModules.filter((row) => row.content_sub_type !== "assignment");
    compareAndReplace(chosen, items, "id");
    return compareAndReplace(chosen, items, "cms_content_id");
  }

  #listAssignment(
    rows: ModuleRecord[],
    isOther: boolean,
    saved: ModuleTrackingEntry[],
  ): ModuleRecord[] {
    const items = numberModules(
      rows.map((row) => ({ ...row, content_type: (row.content_type ?? "").toLowerCase() })),
    );
    // While the assignment is open, its list here is the one that is saved.
    this.trackingData = buildTrackingData(items, isOther ? saved : this.trackingData);
    return shareCompletion(applyTrackingStatuses(items, this.trackingData));
  }

  #start(index: number) {
    this.currentModuleIndex = Math.max(index, 0);
    if (document.documentElement.clientWidth > LIST_ONLY_WIDTH) {
      this.selectModule(this.currentModuleIndex);
    }
  }

  // The open module

  /** Opens the module at an index of the list, also the one that is open. */
  selectModule(index: number) {
    const listed = this.modules.items[index];
    if (!listed) return;
    const { selectedContentType } = this.stage;
    const isSameVideo = selectedContentType === "video" && this.currentModuleIndex === index;
    if (!isSameVideo) this.selectedLanguage = EnumLanguage.ENGLISH;

    moduleProgress.stopTimeTracking();
    moduleProgress.forgetAssignmentModule();
    const isPackage = isTypeOf(listed, "zip", "html_zip");
    if (!this.isAssignmentMode && (get(deviceAnswers) || isPackage)) {
      moduleProgress.cancelModuleCompletion();
    }
    updateInternetStore({
      contentLaunchStatus: !get(deviceAnswers),
      isShowInternetChangePopup: false,
    });

    this.currentModuleIndex = index;
    this.isModuleCompleted = false;
    this.isSidebarOpen = get(isWide);
    const row = this.#inChosenLanguage(listed);
    this.isTrackable = isTrackableModule(row) && !(this.isAssignmentMode && isTypeOf(row, "video"));
    this.stage.open(row, this.isAssignmentMode);
  }

  /** A video takes its place in the list in the chosen language, if it has that one. */
  #inChosenLanguage(listed: ModuleRecord): ModuleRecord {
    this.languageVariants = languageVariantsOf(listed, this.#allModuleRows);
    if (listed.content_type !== "video" || this.languageVariants.length < 2) return listed;
    const variant = this.languageVariants.find(
      ({ cms_course_id, language }) =>
        cms_course_id === listed.cms_course_id && language === this.selectedLanguage,
    );
    const chosen = annotateAlone({ ...(variant ?? listed), is_checked: listed.is_checked });
    this.selectedLanguage = chosen.language ?? EnumLanguage.ENGLISH;
    const items = this.modules.items.map((row) => (row === listed ? chosen : row));
    this.modules = { ...this.modules, items };
    return chosen;
  }

  startModule() {
    if (this.stage.selectedContentType !== "link") {
      this.stage.showAssessmentBox = true;
      return;
    }
    this.stage.openLink();
    this.#track();
  }

  changeVideoLanguage({ language }: ModuleRecord) {
    if (language === this.selectedLanguage) return;
    this.selectedLanguage = language ?? EnumLanguage.ENGLISH;
    this.selectModule(this.currentModuleIndex);
  }

  downloadDocumentModule() {
    this.stage.downloadLocal();
    if (!this.isTeacher) trackInLesson(this);
  }

  async onFrameLoaded() {
    // A page that the content itself goes on to is no new opening.
    if (this.stage.iframeLoaded) return;
    this.stage.iframeLoaded = true;
    if (!(await this.stage.hasAppeared())) return;
    const isVideo = this.stage.selectedContentType === "video";
    // In an assignment a video counts from its first play on.
    if (!(isVideo && this.isAssignmentMode)) this.#track();
    if (isVideo && !this.isTeacher) void trackVideo(this);
  }

  #track() {
    if (this.isTeacher) return;
    if (this.isAssignmentMode) trackInAssignment(this);
    else trackInLesson(this);
  }

  /** Wherever the module is now: its list may have been loaded again since it was opened. */
  markModuleCompleted(module: Partial<ModuleRecord>) {
    const languages = this.#allModuleRows
      .filter((row) => isSameModule(row, module))
      .flatMap((row) => [row, ...languageVariantsOf(row, this.#allModuleRows)]);
    const isDone = (row: ModuleRecord) => languages.some((done) => isSameModule(row, done));
    const complete = (row: ModuleRecord) => (isDone(row) ? completed(row) : row);
    if (this.selectedItem && isDone(this.selectedItem)) this.isModuleCompleted = true;
    this.#allModuleRows = this.#allModuleRows.map(complete);
    this.modules = { ...this.modules, items: this.modules.items.map(complete) };
  }

  /** A module of a lesson is done, and with it perhaps the lesson. */
  completeModule(module: ModuleRecord) {
    this.markModuleCompleted(module);
    void this.#askAboutLesson();
  }

  /** The server says which modules are done, and whether the lesson is. */
  async #askAboutLesson() {
    const place = this.#place;
    // What it has not heard of may still complete the lesson.
    this.#isLessonDue = get(isProgressWaiting);
    const reply = await this.#requestLesson(true);
    if (place !== this.#place) return;
    if (!reply || reply.error_code < 0) {
      this.#isLessonDue = true;
      return;
    }
    this.isLessonCompleted ||= reply.lesson?.completion_type === EnumContentStatus.COMPLETED;
    const done = reply.data.filter(isModuleCompleted);
    this.#allModuleRows
      .filter((row) => !isModuleCompleted(row) && done.some((other) => isSameModule(row, other)))
      .forEach((row) => this.markModuleCompleted(row));
  }

  #completedOffline(content_id: Id | undefined) {
    if (!content_id) return;
    if (!this.selectedItem || !isModuleCompleted(this.selectedItem)) {
      this.markModuleCompleted({ cms_content_id: content_id });
    }
    updateOfflineStore({ offlineModuleStatusUpdateContentId: 0 });
  }

  #hear(data: unknown) {
    const message = messageIn(data);
    if (this.isTeacher) return;
    if (message === "module-completed") this.#contentCompleted();
    const inner = (message as { message?: unknown } | undefined)?.message;
    if (inner === "reload_assessment_offline") this.selectModule(this.currentModuleIndex);
  }

  /** The content has told the server; the lesson's list says what became of it. */
  #contentCompleted() {
    if (!this.selectedItem || isModuleCompleted(this.selectedItem)) return;
    if (this.isAssignmentMode) void completeInAssignment(this);
    else void this.#askAboutLesson();
  }

  // On to the next

  hideToast() {
    this.isToastDismissed = true;
  }

  async goToNextLesson() {
    const unfinished = this.modules.items.findIndex((row) => !isModuleCompleted(row));
    if (!this.isLessonCompleted && unfinished !== -1) {
      this.selectModule(unfinished);
    } else if (this.back_url === Enum_Routs.LEARNER_DASHBOARD.link) {
      await this.#goToRecommendedLesson();
    } else {
      const rows = get(lessonsStore)?.data ?? [];
      const position = rows.findIndex((row) => row.lesson_guid === get(routerStore).lesson_guid);
      setLessonRouteOrGoto(rows[position + 1], this.back_url);
    }
  }

  async #goToRecommendedLesson() {
    const place = this.#place;
    const reply = await replyOf(callWebAPI("learner_recommendations"));
    if (reply?.error_code !== 0 || place !== this.#place) return;
    const { subject } = get(routerStore);
    const lesson = reply.data.lessons.find((row) => row.subject === subject);
    setLessonRouteOrGoto(lesson, this.back_url);
  }

  // The page

  #fitWidth(wide: boolean) {
    const wasCovered = wide && this.isSidebarOpen;
    this.isSidebarOpen = wide || !this.stage.isOpen;
    // The list that covered a narrow window had ended the content.
    if (wasCovered) this.selectModule(this.currentModuleIndex);
  }

  #reconnected() {
    if (this.#isLessonDue) void this.#askAboutLesson();
    const isCovered = this.isSidebarOpen && !get(isWide);
    if (this.stage.isDisconnected && !isCovered) this.selectModule(this.currentModuleIndex);
  }

  #stop() {
    this.stage.clear();
    moduleProgress.stopTimeTracking();
  }

  /** On a narrow window the list covers the content, which ends. */
  showModuleList() {
    this.isSidebarOpen = true;
    if (!get(isWide)) this.#stop();
  }

  /** The connection has changed under the open module: go on with it in the other mode, or not. */
  handleConnectivityChoice(isSwitchWanted: boolean) {
    updateInternetStore({ isShowInternetChangePopup: false, isRefreshPlayer: false });
    if (isSwitchWanted) this.selectModule(this.currentModuleIndex);
    // The answers in an open test would go with it.
    else if (!this.isTrackable) this.showModuleList();
  }

  goBack() {
    navigateWithBackUrl(this.stage.isOpen, this.back_url);
  }

  #leave(next: string) {
    if (this.#unsubscribe.length === 0) return;
    this.#unsubscribe.splice(0).forEach((unsubscribe) => unsubscribe());
    this.#place = "";
    this.stage.clear();
    moduleProgress.leavePlayer();
    // The page is only made anew: it needs its context.
    if (next === Enum_Routs.REFRESH.link) return;

    setComingFromLessonPlayer(next);
    if (this.back_url === Enum_Routs.LEARNER_ASSIGNMENT_DETAILS.link) {
      updateRouterStore({
        back_url: get(routerStore)?.previous_back_url,
        ...(this.isAssignmentMode && { is_assignment: false, items: [] }),
      });
    } else if (
      this.back_url === Enum_Routs.TEACHER_CLASS_DASHBOARD.link &&
      this.#assignedModules.length
    ) {
      updateRouterStore({ assign_modules: [] });
    }
  }
}
