import { get } from "svelte/store";
import { isAnsweredHere, usesDeviceData } from "../../core/server/offline";
import { EnumLanguage } from "../../core/enums";
import { listenToFrame, messageIn } from "../../core/content/frame-messages";
import { host } from "../../core/host/host";
import type { ModuleRecord } from "../../core/records";
import { currentStep, stepDown, stepUp } from "../../core/step-down";
import { internetStore, updateInternetStore } from "../../core/stores";
import { isWide } from "../../ui/wide";
import { findContentFrame } from "../../core/content/content-frame";
import { isModuleCompleted, isTypeOf } from "./lesson-modules";
import type { ModuleList } from "./module-list.svelte";
import { moduleProgress } from "./module-progress";
import { ModuleStage } from "./module-stage.svelte";
import {
  completeInAssignment,
  isTrackable,
  trackInAssignment,
  trackInLesson,
  trackVideo,
} from "./module-tracking";

/** From more than this on, the first module opens by itself. */
const LIST_ONLY_WIDTH = 992;

/** The module that a narrow window shows in the place of the list. */
const steppedInto = () => currentStep() as { index: number } | undefined;

/** Which module of the list is open, and what people do with it. */
export class OpenModule {
  readonly stage: ModuleStage;
  readonly #modules: ModuleList;

  currentModuleIndex = $state(0);
  selectedLanguage = $state<string>(EnumLanguage.ENGLISH);
  /** On a narrow window the list lies over the module, whose content has ended. */
  #isCovered = $state(false);
  /** The module was completed already when it was opened. */
  #wasCompleted = $state(false);

  constructor(modules: ModuleList) {
    this.#modules = modules;
    this.stage = new ModuleStage(modules.isTeacher);
  }

  get isShown(): boolean {
    return this.stage.isOpen && !this.#isCovered;
  }

  get selectedItem(): ModuleRecord | undefined {
    return this.stage.isOpen ? this.#modules.items[this.currentModuleIndex] : undefined;
  }

  get languageVariants(): ModuleRecord[] {
    return this.selectedItem ? this.#modules.variantsOf(this.selectedItem) : [];
  }

  get isShowLanguage(): boolean {
    return this.stage.selectedContentType === "video" && this.languageVariants.length > 1;
  }

  get isTrackable(): boolean {
    return this.selectedItem !== undefined && isTrackable(this.#modules, this.selectedItem);
  }

  /** Completed since it was opened. */
  get isModuleCompleted(): boolean {
    const row = this.selectedItem;
    return row !== undefined && isModuleCompleted(row) && !this.#wasCompleted;
  }

  /** Follows the window, the connection and what the content says; returns what ends it. */
  listen(): () => void {
    const reconnected = () => {
      if (this.stage.isDisconnected && this.isShown) this.selectModule(this.currentModuleIndex);
    };
    addEventListener("online", reconnected);
    const followHistory = () => {
      const step = steppedInto();
      if (step) this.selectModule(step.index);
      else this.showModuleList();
    };
    addEventListener("popstate", followHistory);
    const ends = [
      () => removeEventListener("online", reconnected),
      () => removeEventListener("popstate", followHistory),
      isWide.subscribe((wide) => {
        // Beside its list a module is no step, and in the list's place it is one.
        if (wide) void stepUp();
        else if (this.isShown) stepDown({ index: this.currentModuleIndex });
        // The list that covered a narrow window had ended the content.
        if (wide && !this.isShown) this.selectModule(this.currentModuleIndex);
      }),
      internetStore.subscribe((state) => {
        if (host.followsConnection && state.isShowOfflinePage) this.#stop();
      }),
      listenToFrame(findContentFrame, (data) => this.#hear(data)),
    ];
    return () => ends.forEach((end) => end());
  }

  /** The list has come, perhaps once more: an open video stands in it in its language too. */
  listed() {
    if (this.selectedItem) {
      if (this.isShowLanguage) this.#inChosenLanguage(this.selectedItem);
      return;
    }
    const step = steppedInto();
    this.currentModuleIndex = step?.index ?? this.#modules.startModuleIndex;
    if (step || document.documentElement.clientWidth > LIST_ONLY_WIDTH) {
      this.selectModule(this.currentModuleIndex);
    }
  }

  /** Opens the module at an index of the list, also the one that is open. */
  selectModule(index: number) {
    const listed = this.#modules.items[index];
    if (!listed) return;
    const { isAssignmentMode } = this.#modules;
    const { selectedContentType } = this.stage;
    const isSameVideo = selectedContentType === "video" && this.currentModuleIndex === index;
    if (index !== this.currentModuleIndex) this.#askAboutLeft();
    if (!isSameVideo) this.selectedLanguage = EnumLanguage.ENGLISH;

    moduleProgress.stopTimeTracking();
    moduleProgress.forgetAssignmentModule();
    const isPackage = isTypeOf(listed, "zip", "html_zip");
    if (!isAssignmentMode && (get(usesDeviceData) || isPackage)) {
      moduleProgress.cancelModuleCompletion();
    }
    updateInternetStore({
      contentLaunchStatus: !get(isAnsweredHere),
      isShowInternetChangePopup: false,
    });

    if (!get(isWide)) stepDown({ index });
    this.currentModuleIndex = index;
    this.#isCovered = false;
    this.#wasCompleted = isModuleCompleted(listed);
    this.stage.open(this.#inChosenLanguage(listed), isAssignmentMode);
  }

  #inChosenLanguage(listed: ModuleRecord): ModuleRecord {
    const row = this.#modules.putInLanguage(listed, this.selectedLanguage);
    // Without the chosen language the video plays in its own.
    if (row !== listed) this.selectedLanguage = row.language ?? EnumLanguage.ENGLISH;
    return row;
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
    if (!this.#modules.isTeacher) trackInLesson(this.#modules, this.currentModuleIndex);
  }

  async onFrameLoaded() {
    // A page that the content itself goes on to is no new opening.
    if (this.stage.iframeLoaded) return;
    this.stage.iframeLoaded = true;
    if (!(await this.stage.hasAppeared())) return;
    const { isAssignmentMode, isTeacher } = this.#modules;
    const isVideo = this.stage.selectedContentType === "video";
    // In an assignment a video counts from its first play on.
    if (!(isVideo && isAssignmentMode)) this.#track();
    if (isVideo && !isTeacher) void trackVideo(this.#modules, this.currentModuleIndex, this.stage);
  }

  #track() {
    if (this.#modules.isTeacher) return;
    const track = this.#modules.isAssignmentMode ? trackInAssignment : trackInLesson;
    track(this.#modules, this.currentModuleIndex);
  }

  #hear(data: unknown) {
    const message = messageIn(data);
    if (this.#modules.isTeacher) return;
    if (message === "module-completed") this.#contentCompleted();
    const inner = (message as { message?: unknown } | undefined)?.message;
    if (inner === "reload_assessment_offline") this.selectModule(this.currentModuleIndex);
  }

  /** The content has told the server; the lesson's list says what became of it. */
  #contentCompleted() {
    if (!this.selectedItem || isModuleCompleted(this.selectedItem)) return;
    if (this.#modules.isAssignmentMode) {
      void completeInAssignment(this.#modules, this.currentModuleIndex);
    } else {
      void this.#modules.askAboutLesson();
    }
  }

  /** Content that is left right after its end has told the server, but no longer this window. */
  #askAboutLeft() {
    const { isAssignmentMode, isTeacher } = this.#modules;
    const row = this.isShown && !isTeacher && !isAssignmentMode && this.selectedItem;
    // How long a video was watched is known here.
    if (!row || isTypeOf(row, "video") || isModuleCompleted(row)) return;
    if (this.isTrackable) void this.#modules.askAboutLesson();
  }

  #stop() {
    this.stage.clear();
    moduleProgress.stopTimeTracking();
  }

  /** Its list gives way to another one. */
  close() {
    this.#stop();
    this.stage.isOpen = false;
    this.#isCovered = false;
  }

  /** On a narrow window the list covers the content, which ends. */
  showModuleList() {
    if (get(isWide)) return;
    // Once the history is there, this is called again.
    if (steppedInto()) return void stepUp();
    this.#askAboutLeft();
    this.#isCovered = true;
    this.#stop();
  }

  /** The connection has changed under the open module: go on with it in the other mode, or not. */
  handleConnectivityChoice(isSwitchWanted: boolean) {
    updateInternetStore({ isShowInternetChangePopup: false, isRefreshPlayer: false });
    if (isSwitchWanted) this.selectModule(this.currentModuleIndex);
    // The answers in an open test would go with it.
    else if (!this.isTrackable) this.showModuleList();
  }
}
