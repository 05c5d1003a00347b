import { get } from "svelte/store";
import type { ModuleRecord } from "../../core/records";
import { routerStore } from "../../core/stores";
import { findContentFrame } from "../../core/content/content-frame";
import { placeOfModule } from "./lesson-modules";
import { moduleProgress, type ModuleTrackingEntry } from "./module-progress";
import type { ModuleStage } from "./module-stage.svelte";
import { followVideo } from "./video-players";

/** What the lesson player tells `moduleProgress` about the module that a learner has open. */

type LessonPlayer = {
  readonly stage: ModuleStage;
  readonly isAssignmentMode: boolean;
  readonly isTrackable: boolean;
  readonly selectedItem: ModuleRecord | undefined;
  readonly currentModuleIndex: number;
  readonly trackingData: ModuleTrackingEntry[];
  completeModule(row: ModuleRecord): void;
  markModuleCompleted(row: ModuleRecord): void;
};

export function trackInLesson(player: LessonPlayer): void {
  const row = player.selectedItem!;
  const place = placeOfModule(row, get(routerStore));
  void moduleProgress.trackModuleStatus(row, player.isTrackable, place, () =>
    player.completeModule(row),
  );
}

const assignmentTracking = (player: LessonPlayer) => ({
  assignment_id: get(routerStore).assignment_id,
  entries: player.trackingData,
  entry: player.trackingData[player.currentModuleIndex],
});

export function trackInAssignment(player: LessonPlayer): void {
  const row = player.selectedItem!;
  const tracking = assignmentTracking(player);
  void moduleProgress.trackAssignmentModule(row, player.isTrackable, tracking, () =>
    player.markModuleCompleted(row),
  );
}

/** The open content has said that it is done. */
export async function completeInAssignment(player: LessonPlayer): Promise<void> {
  const row = player.selectedItem!;
  const isKept = await moduleProgress.completeAssignmentModule(assignmentTracking(player));
  if (isKept) player.markModuleCompleted(row);
}

function lessonVideo(player: LessonPlayer) {
  const row = player.selectedItem!;
  const { content_status, content_type, time_spent_in_seconds } = row;
  return moduleProgress.startVideoTracking(
    {
      ...placeOfModule(row, get(routerStore)),
      content_status,
      content_type,
      time_spent_in_seconds,
    },
    () => player.completeModule(row),
  );
}

/** In an assignment it counts that a video was played at all. */
function assignmentVideo(player: LessonPlayer) {
  moduleProgress.openAssignmentVideo();
  let isTracked = false;
  const played = () => {
    if (!isTracked) trackInAssignment(player);
    isTracked = true;
  };
  return { played, notFollowed: played, stopped() {}, measured() {} };
}

/** Follows the video that the content frame has just loaded. */
export async function trackVideo(player: LessonPlayer): Promise<void> {
  const { opening, iframeUrl } = player.stage;
  const isCurrent = () => opening === player.stage.opening;
  const follower = player.isAssignmentMode ? assignmentVideo(player) : lessonVideo(player);
  const isFollowed = await followVideo(iframeUrl, () => (isCurrent() ? findContentFrame() : null), {
    played: () => isCurrent() && follower.played(),
    stopped: () => isCurrent() && follower.stopped(),
    measured: (seconds) => isCurrent() && follower.measured(seconds),
  });
  if (!isFollowed && isCurrent()) follower.notFollowed();
}
