import { isConnected } from "../../core/server/offline";
import { EnumContentStatus } from "../../core/enums";
import { host } from "../../core/host/host";
import type { Id, ModuleRecord } from "../../core/records";
import { PARTNER_GAMES_HOST } from "../../core/settings";
import type { ModuleTrackingEntry } from "./assignment-tracking";
import { isTypeOf, type ModulePlace, placeKey } from "./lesson-modules";
import { reportProgress } from "./progress-queue";

/**
 * Tells the server how far a learner is: that a module was opened, how long a video is watched,
 * and for content that does not report by itself, when it counts as completed.
 */

declare module "../../core/server/api" {
  interface Operations {
    set_module_status: {
      sends: ModulePlace & { content_status: number; time_spent_in_seconds?: number };
      gives: unknown;
    };
    module_time_save: {
      sends: VideoPayload & { content_status: number | undefined; total_time_in_seconds: number };
      gives: unknown;
    };
    set_assignment_module_status: {
      sends: { assignment_id: Id | undefined; tracking_data: ModuleTrackingEntry[] };
      gives: unknown;
    };
  }
}
const { IN_PROGRESS, COMPLETED } = EnumContentStatus;

const SECOND = 1000;
const DELAYS = {
  module: 10 * SECOND,
  package: 60 * SECOND,
  partnerGame: 30 * SECOND,
  unknownVideo: 30 * SECOND,
  watchedVideo: 10,
  assignmentModule: 5 * SECOND,
  assignmentVideo: 30 * SECOND,
  assignmentMark: SECOND,
};
/** Every report of a watched video stands for this much watching. */
const HEARTBEAT = 5;

type Timer = ReturnType<typeof setTimeout>;

/** What the tracking needs of the world around it. */
type Surroundings = {
  setTimeout(run: () => void, delay: number): Timer;
  clearTimeout(timer: Timer | undefined): void;
  report: typeof reportProgress;
  isOnline(): boolean;
  followsConnection(): boolean;
};

const real: Surroundings = {
  setTimeout: (run, delay) => setTimeout(run, delay),
  clearTimeout: (timer) => clearTimeout(timer),
  report: reportProgress,
  isOnline: isConnected,
  followsConnection: () => Boolean(host.followsConnection),
};

type VideoPayload = ModulePlace & {
  content_status?: number;
  content_type: string;
  time_spent_in_seconds?: number;
  /** Added once the video's length is known. */
  total_time_in_seconds?: number;
};

type AssignmentTracking = {
  assignment_id?: Id;
  /** One for each module, in the order of the list. */
  entries: ModuleTrackingEntry[];
  /** The entry of the module that is tracked. */
  entry: ModuleTrackingEntry;
};

const isGame = (row: ModuleRecord) => isTypeOf(row, "game");
const isOnPartnerSite = ({ direct_url }: ModuleRecord) =>
  Boolean(PARTNER_GAMES_HOST && direct_url?.includes(PARTNER_GAMES_HOST));

/** Nothing for content that reports its own completion. */
function completionDelay(row: ModuleRecord, isTrackable: boolean): number | undefined {
  if (isGame(row) && isOnPartnerSite(row)) return DELAYS.partnerGame;
  if (isTrackable) return;
  return isTypeOf(row, "zip", "html_zip") ? DELAYS.package : DELAYS.module;
}

function assignmentDelay(row: ModuleRecord, isTrackable: boolean): number | undefined {
  const isPlainGame = isGame(row) && !row.content_sub_type && !row.content_subtype;
  if (isTrackable) {
    return isPlainGame || (isGame(row) && isOnPartnerSite(row)) ? DELAYS.partnerGame : undefined;
  }
  return isTypeOf(row, "video") ? DELAYS.assignmentVideo : DELAYS.assignmentModule;
}

export function createModuleProgress(surroundings: Partial<Surroundings> = {}) {
  const { setTimeout, clearTimeout, report, isOnline, followsConnection } = {
    ...real,
    ...surroundings,
  };

  /** The completions that are due or on their way. Several looks at one content are one. */
  const due = new Map<string, Timer>();
  /** The content looked at last: only its completion can be cancelled, an earlier one comes. */
  let latest = "";
  /** The same for an assignment's modules; forgotten when another module is opened. */
  let assignmentTimer: Timer | undefined;
  /** That of the last one that is no game: the next video cancels it. */
  let assignmentCompletion: Timer | undefined;
  let heartbeat: Timer | undefined;
  /** Replies that arrive after the player was left start nothing. */
  let visit = 0;

  function cancelModuleCompletion() {
    clearTimeout(due.get(latest));
    due.delete(latest);
  }

  function scheduleModuleCompletion(delay: number, place: ModulePlace, completed: () => void) {
    const content = (latest = placeKey(place));
    if (due.has(content)) return;
    const timer = setTimeout(async () => {
      const code = await report("set_module_status", {
        ...place,
        content_status: COMPLETED,
        time_spent_in_seconds: Math.round(delay / SECOND),
      });
      due.delete(content);
      // Without an answer the report waits, and will arrive.
      if ((code ?? 0) >= 0) completed();
    }, delay);
    due.set(content, timer);
  }

  /** A lesson's module is shown. */
  async function trackModuleStatus(
    row: ModuleRecord,
    isTrackable: boolean,
    place: ModulePlace,
    completed: () => void,
  ) {
    clearTimeout(assignmentTimer);
    if (due.has(placeKey(place))) return;
    if (!row.content_status) {
      const mine = visit;
      await report("set_module_status", { ...place, content_status: IN_PROGRESS });
      if (mine !== visit) return;
    } else if (row.content_status !== IN_PROGRESS) {
      return;
    }
    const delay = completionDelay(row, isTrackable);
    if (delay) scheduleModuleCompletion(delay, place, completed);
  }

  function stopTimeTracking() {
    clearTimeout(heartbeat);
    heartbeat = undefined;
  }

  /**
   * Reports the watching of one video of a lesson. The video counts as completed when half of it
   * has been watched, or after a while when nobody can say how much that is.
   */
  function startVideoTracking(payload: VideoPayload, completed: () => void) {
    const { content_id, lesson_guid, cms_course_id, class_id } = payload;
    const place = { content_id, lesson_guid, cms_course_id, class_id };
    let watchedSeconds = payload.time_spent_in_seconds ?? 0;

    function isHalfWatched() {
      const { content_status, total_time_in_seconds = 0 } = payload;
      return content_status !== COMPLETED && watchedSeconds / total_time_in_seconds >= 0.5;
    }

    return {
      measured(seconds: number) {
        if (seconds > 0) payload.total_time_in_seconds = Math.round(seconds);
      },
      played() {
        if (heartbeat !== undefined) return;
        const wasOnline = isOnline();
        const beat = () => {
          if (followsConnection() && isOnline() !== wasOnline) return stopTimeTracking();
          heartbeat = setTimeout(beat, HEARTBEAT * SECOND);
          watchedSeconds += HEARTBEAT;
          // Without the length the server cannot tell how much of the video this is.
          const { content_status, total_time_in_seconds } = payload;
          if (!total_time_in_seconds) return;
          void report("module_time_save", { ...payload, content_status, total_time_in_seconds });
          if (!isHalfWatched()) return;
          payload.content_status = COMPLETED;
          scheduleModuleCompletion(DELAYS.watchedVideo, place, completed);
        };
        heartbeat = setTimeout(beat, HEARTBEAT * SECOND);
      },
      stopped: stopTimeTracking,
      /** The address is no known player's. */
      notFollowed() {
        if (payload.content_status === COMPLETED) return;
        scheduleModuleCompletion(DELAYS.unknownVideo, place, completed);
      },
    };
  }

  /** False when the server has refused it: the entry stays as it was. */
  async function saveStatus(tracking: AssignmentTracking, content_status: number) {
    const { assignment_id, entries, entry } = tracking;
    const former = entry.content_status;
    if (former === COMPLETED) return true;
    entry.content_status = content_status;
    const fields = { assignment_id, tracking_data: entries };
    const isKept = ((await report("set_assignment_module_status", fields)) ?? 0) === 0;
    if (!isKept) entry.content_status = former;
    return isKept;
  }

  /** A module of an assignment is shown, or its video plays for the first time. */
  async function trackAssignmentModule(
    row: ModuleRecord,
    isTrackable: boolean,
    tracking: AssignmentTracking,
    completed: () => void,
  ) {
    clearTimeout(assignmentTimer);
    const mine = visit;
    if (!row.content_status) {
      if (!(await saveStatus(tracking, IN_PROGRESS)) || mine !== visit) return;
    } else if (row.content_status !== IN_PROGRESS) {
      return;
    }
    const delay = assignmentDelay(row, isTrackable);
    if (delay === undefined) return;
    assignmentTimer = setTimeout(async () => {
      // Its list may be out of date: saved now, it would undo what a later visit has saved.
      if (mine !== visit) return;
      if (await saveStatus(tracking, COMPLETED)) setTimeout(completed, DELAYS.assignmentMark);
    }, delay);
    if (!isTrackable) assignmentCompletion = assignmentTimer;
  }

  return {
    trackModuleStatus,
    cancelModuleCompletion,
    startVideoTracking,
    stopTimeTracking,
    trackAssignmentModule,
    completeAssignmentModule: (tracking: AssignmentTracking) => saveStatus(tracking, COMPLETED),
    /** What is due for the assignment's former module stays due. */
    forgetAssignmentModule: () => void (assignmentTimer = undefined),
    openAssignmentVideo: () => clearTimeout(assignmentCompletion),
    leavePlayer() {
      visit++;
      stopTimeTracking();
      cancelModuleCompletion();
      clearTimeout(assignmentTimer);
    },
  };
}

/** One for the whole program: a player that is opened again continues with the same timers. */
export const moduleProgress = createModuleProgress();
