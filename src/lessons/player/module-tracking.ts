import type { ModuleRecord } from "../../core/records";
import { findContentFrame } from "../../core/content/content-frame";
import { isTrackableModule } from "../../content/content-launch";
import { isTypeOf, placeOfModule } from "./lesson-modules";
import type { ModuleList } from "./module-list.svelte";
import { moduleProgress } from "./module-progress";
import type { ModuleStage } from "./module-stage.svelte";
import { followVideo } from "./video-players";

/** What the lesson player tells `moduleProgress` about the module that a learner has open. */

/** The content says by itself when it is completed. */
export const isTrackable = ({ isAssignmentMode }: ModuleList, row: ModuleRecord): boolean =>
  isTrackableModule(row) && !(isAssignmentMode && isTypeOf(row, "video"));

export function trackInLesson(modules: ModuleList, index: number): void {
  const row = modules.items[index];
  const place = placeOfModule(row, modules.context);
  void moduleProgress.trackModuleStatus(row, isTrackable(modules, row), place, () =>
    modules.completeModule(row),
  );
}

const assignmentTracking = ({ context, trackingData }: ModuleList, index: number) => ({
  assignment_id: context.assignment_id,
  entries: trackingData,
  entry: trackingData[index],
});

export function trackInAssignment(modules: ModuleList, index: number): void {
  const row = modules.items[index];
  const tracking = assignmentTracking(modules, index);
  void moduleProgress.trackAssignmentModule(row, isTrackable(modules, row), tracking, () =>
    modules.markModuleCompleted(row),
  );
}

/** The open content has said that it is done. */
export async function completeInAssignment(modules: ModuleList, index: number): Promise<void> {
  const row = modules.items[index];
  const isKept = await moduleProgress.completeAssignmentModule(assignmentTracking(modules, index));
  if (isKept) modules.markModuleCompleted(row);
}

function lessonVideo(modules: ModuleList, index: number) {
  const row = modules.items[index];
  const { content_status, content_type, time_spent_in_seconds } = row;
  return moduleProgress.startVideoTracking(
    {
      ...placeOfModule(row, modules.context),
      content_status,
      content_type,
      time_spent_in_seconds,
    },
    () => modules.completeModule(row),
  );
}

/** In an assignment it counts that a video was played at all. */
function assignmentVideo(modules: ModuleList, index: number) {
  moduleProgress.openAssignmentVideo();
  let isTracked = false;
  const played = () => {
    if (!isTracked) trackInAssignment(modules, index);
    isTracked = true;
  };
  return { played, notFollowed: played, stopped() {}, measured() {} };
}

/** Follows the video that the content frame has just loaded. */
export async function trackVideo(
  modules: ModuleList,
  index: number,
  stage: ModuleStage,
): Promise<void> {
  const { opening, iframeUrl } = stage;
  const isCurrent = () => opening === stage.opening;
  const follower = (modules.isAssignmentMode ? assignmentVideo : lessonVideo)(modules, index);
  const isFollowed = await followVideo(iframeUrl, () => (isCurrent() ? findContentFrame() : null), {
    played: () => isCurrent() && follower.played(),
    stopped: () => isCurrent() && follower.stopped(),
    measured: (seconds) => isCurrent() && follower.measured(seconds),
  });
  if (!isFollowed && isCurrent()) follower.notFollowed();
}
