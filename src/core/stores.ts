import { get, type Writable, writable } from "svelte/store";
import { EnumRoles } from "./enums";
import { local, persist, session } from "./persist";
import type {
  Attachment,
  ClassOption,
  DownloadRecord,
  NavigationContext,
  Option,
  UserSession,
} from "./records";
import { isSameId } from "./values/same-id";

/** Lays fields over a record store. */
function merge<Value extends object>(store: Writable<Value>) {
  return (fields: Partial<Value>) => store.update((value) => ({ ...value, ...fields }));
}

// The session

export const userStore = persist(
  writable<UserSession>({
    user_id: 0,
    institution_id: 0,
    userTableData: {},
    auth_token: "",
    username: "",
    full_name: "",
    active_role: "",
  }),
  local,
  "user",
);
export const updateUserStore = merge(userStore);

const NO_TEMPORARY_SESSION: UserSession = {
  institution_id: 0,
  auth_token: "",
  active_role: "",
};

/** A campus or school opened from a sign-in link; while it holds a token, that token counts. */
export const temporaryUserStore = persist(
  writable<UserSession>(NO_TEMPORARY_SESSION),
  session,
  "user",
);

/** `emailURLCode` is the `code` of the e-mail link that opened the program. */
export const emailStore = persist(
  writable<{ emailURLCode?: string; classes?: string }>({}),
  session,
  "email",
);

// Connection and offline work

type OfflineState = {
  /** Server operations are answered from the local database. */
  offline_mode: boolean;
  online_last_sync_structure_date?: string;
  offline_last_sync_content_date?: string;
  learner_sync_structure_date?: { id: number | string; date: string }[];
  offlineModuleStatusUpdateContentId?: number | string;
  isLessonsAvailable?: boolean;
};
export const offlineStore = persist(
  writable<OfflineState>({ offline_mode: false }),
  local,
  "offlinestore",
);
export const updateOfflineStore = merge(offlineStore);

type InternetState = {
  internetStatus: boolean;
  offlineModeAllowed: boolean;
  /** A newer phone app can be had at `apkDownloadUrl`. */
  isAndroidAppUpdate: boolean;
  apkDownloadUrl: string;
  isStructureIntrupted: boolean;
  isSyncInProgress?: boolean;
  /** A banner lies along the bottom edge of a learner's page. */
  showBanner?: boolean;
  isShowOfflinePage?: boolean;
  isShowInternetChangePopup?: boolean;
  isRefreshPage?: boolean;
  isRefreshPlayer?: boolean;
  internetDisruptionPause?: boolean;
  contentLaunchStatus?: unknown;
};
export const internetStore = persist(
  writable<InternetState>({
    internetStatus: false,
    offlineModeAllowed: false,
    isAndroidAppUpdate: false,
    isStructureIntrupted: false,
    apkDownloadUrl: "",
  }),
  local,
  "internetstore",
);
export const updateInternetStore = merge(internetStore);

export const downloadsStore = persist(writable<DownloadRecord[]>([]), local, "downloads");

type SyncDownload = { size: number; totalDownloadSize: number; isSyncDownloaded?: boolean };
export const syncDownloadStore = persist(
  writable<{ syncDownloadData?: SyncDownload | null }>({}),
  local,
  "sync_download",
);

export type UnsentReport = {
  id: string;
  /** Only this person's session sends it. */
  user_id: string;
  /** The operation, and what it is to tell the server. */
  name: string;
  fields: Record<string, unknown>;
};
/** What learners did and the server has not heard of yet; it outlives a sign-out. */
export const unsentProgress = persist(writable<UnsentReport[]>([]), local, "progress", {
  isShared: true,
});

export type AssignmentDraft = {
  text: string;
  /** The newest first. */
  attachments: Attachment[];
  /** What the server was sent and has not answered, and how many like it had reached it before. */
  sent?: { text: string; attachments: string[]; is_submission: 0 | 1; copies: number };
};
/**
 * What learners have typed and attached and not handed in, by "<user id> <assignment id>"; it
 * outlives a sign-out.
 */
export const assignmentDrafts = persist(
  writable<Record<string, AssignmentDraft | undefined>>({}),
  local,
  "assignment_drafts",
  { isShared: true },
);

export type GradingDraft = {
  /** They count as long as the server has marks that they replace: of several, any may be there. */
  marks?: { given: number; replaced: (number | null)[] };
  remark?: string;
  attachments?: Attachment[];
  comment?: string;
};
/**
 * What teachers have given and written for a learner's work and the server has not, by "<user id>
 * <assignment id> <learner's id>"; it outlives a sign-out.
 */
export const gradingDrafts = persist(
  writable<Record<string, GradingDraft | undefined>>({}),
  local,
  "grading_drafts",
  { isShared: true },
);

/** What people are writing otherwise, through `ownDraft`; it outlives a sign-out. */
export const drafts = persist(writable<Record<string, unknown>>({}), local, "drafts", {
  isShared: true,
});

/** On a narrow window the lesson player shows a module, and the way back is to its list. */
export const isModuleOverList = writable(false);

// What pages hand to each other and find again

export const routerStore = persist(writable<NavigationContext>({}), local, "router", {
  isOwn: true,
});
export const updateRouterStore = merge(routerStore);

/** A campus that a link has opened has filters of its own: the next one opened begins without them. */
const placeOfFilters = () =>
  get(temporaryUserStore).active_role === EnumRoles.CAMPUS_ADMIN ? session : local;

/** Written through `persistFilter`; null after a sign-out. */
export const filterStore = persist(
  writable<Record<string, unknown> | null>({}),
  {
    getItem: (key) => placeOfFilters().getItem(key),
    setItem: (key, value) => placeOfFilters().setItem(key, value),
  },
  "filter",
);

type CommonState = {
  searchString?: string;
  post_id?: number | string;
  class_grade?: string;
  class_subject?: string;
  coursesToDownload?: unknown;
};
export const commonStore = persist(writable<CommonState>({}), local, "common");

export const pageStateStore = persist(writable<Record<string, unknown>>({}), local, "pagestate");
export const gradesStore = persist(writable<Option[]>([]), session, "grades");
export const regionsStore = persist(writable<Option[]>([]), session, "regions");

/** Null after a sign-out. */
export const subjectsStore = persist(
  writable<{ assignments?: ClassOption[] } | null>({}),
  session,
  "subjects",
);

/** `nomenclature` is JSON text: {"is_custom_nomenclature": 0 or 1}. */
export const nomenclatureStore = persist(
  writable<{ nomenclature?: string }>({ nomenclature: "" }),
  local,
  "nomenclature",
);

/** "class_<class id>_<user id>" is true once that user has seen that class's certificate notice. */
export const certificateShownStore = persist(
  writable<Record<string, boolean>>({}),
  local,
  "certificate_shown_store",
);

export const postStore = persist(
  writable<{ postIntervals?: { id: number | string; postDate: string }[] }>({}),
  local,
  "post",
);

export const clickerAttendance = persist(
  writable<{ class_id: number | string; value: unknown; expiry: number }[]>([]),
  local,
  "clickerAttendance",
);

// Remembered sign-in data: the passwords are in the host's protected storage, never here

export const NOTHING_REMEMBERED = { is_remember: false, email: "" };
export const rememberstore = persist(writable(NOTHING_REMEMBERED), local, "rememberstore");
export const credentialsStore = persist(writable({ email: "" }), local, "credentialsStore");

// Who works in this window

/** Forgets what this window alone holds of its user. */
export function forgetInWindow(): void {
  temporaryUserStore.set(NO_TEMPORARY_SESSION);
  subjectsStore.set(null);
  gradesStore.set([]);
  regionsStore.set([]);
}

/**
 * Stores the session of a sign-in. Not everybody signs out before the next one comes, who must not
 * get the rights of a session that came by a link, nor go on with somebody else's work.
 */
export function setUserStore(user: UserSession): void {
  const { auth_token, user_id } = get(userStore);
  const isSomebodyElse = auth_token && !isSameId(user_id, user.user_id);
  if (isSomebodyElse || get(temporaryUserStore).auth_token) {
    forgetInWindow();
    routerStore.set({});
    filterStore.set(null);
  }
  userStore.set(user);
}
