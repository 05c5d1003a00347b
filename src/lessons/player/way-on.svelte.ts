import { get } from "svelte/store";
import type { LessonRecord } from "../../core/records";
import { Enum_Routs } from "../../core/routes";
import { askForReply } from "../../core/server/ask";
import { stepUp } from "../../core/step-down";
import { isSameId } from "../../core/values/same-id";
import { lessonsStore } from "../lessons.store";
import { isModuleCompleted } from "./lesson-modules";
import { setLessonRouteOrGoto } from "../../core/lesson-navigation";
import type { ModuleList } from "./module-list.svelte";
import type { OpenModule } from "./open-module.svelte";

declare module "../../core/server/api" {
  interface Operations {
    learner_recommendations: { sends: object; gives: { lessons: LessonRecord[] } };
  }
}

/** Leads a learner from a completed module or lesson to the next. */
export class WayOn {
  readonly #modules: ModuleList;
  readonly #opened: OpenModule;

  isToastDismissed = $state(false);

  constructor(modules: ModuleList, opened: OpenModule) {
    this.#modules = modules;
    this.#opened = opened;
  }

  get showCompletionToast(): boolean {
    const { isAssignmentMode, isTeacher, isLessonCompleted } = this.#modules;
    if (isAssignmentMode || isTeacher || this.isToastDismissed) return false;
    const { isTrackable, isModuleCompleted, stage } = this.#opened;
    const isVideo = stage.selectedContentType === "video";
    return isLessonCompleted || (isTrackable && isModuleCompleted && !isVideo);
  }

  async goToNextLesson(): Promise<void> {
    const { items, isLessonCompleted, back_url, context } = this.#modules;
    const unfinished = items.findIndex((row) => !isModuleCompleted(row));
    if (!isLessonCompleted && unfinished !== -1) {
      this.#opened.selectModule(unfinished);
    } else if (back_url === Enum_Routs.LEARNER_DASHBOARD.link) {
      await this.#goToRecommendedLesson();
    } else {
      const rows = get(lessonsStore).data ?? [];
      const position = rows.findIndex((row) => row.lesson_guid === context.lesson_guid);
      const next = rows.at(position + 1);
      // Reports open lessons without a list: the last one may be that of another class.
      const isOfCourse = isSameId(next?.course_id || next?.cms_course_id, context.course_id);
      await this.#goOn(position === -1 && !isOfCourse ? undefined : next);
    }
  }

  async #goToRecommendedLesson() {
    const { place, context } = this.#modules;
    const reply = await askForReply("learner_recommendations");
    if (reply?.error_code !== 0 || place !== this.#modules.place) return;
    const lesson = reply.data.lessons.find((row) => row.subject === context.subject);
    await this.#goOn(lesson);
  }

  /** The way back from there leads past the module that was open here. */
  async #goOn(lesson: LessonRecord | undefined) {
    const { back_url } = this.#modules;
    await stepUp();
    setLessonRouteOrGoto(lesson, back_url);
  }
}
