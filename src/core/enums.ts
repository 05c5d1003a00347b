/** Codes shared with the server, the stores and the local tables. */

export const EnumContentStatus = {
  NOT_STARTED: 0,
  IN_PROGRESS: 1,
  COMPLETED: 2,
  FAILED: 3,
} as const;

export const EnumAssignmentStatus = {
  NOT_SUBMITTED: 0,
  SUBMITTED: 1,
  COMPLETED: 2,
  RESUBMISSION: 3,
} as const;

export const EnumAssignmentType = {
  AUTO_GRADED: 0,
  UNGRADED: 1,
  GRADED: 2,
  EVENT: 3,
} as const;

export const EnumDownloadStatus = {
  CANCEL: 0,
  START: 1,
  PAUSE: 2,
  IN_PROGRESS: 3,
  COMPLETED: 4,
} as const;

export const LoginTypeEnum = {
  LMSBasic: 0,
  WebGoogle: 1,
  WebFacebook: 2,
  WebApple: 3,
  MobileAppGoogle: 4,
  PhoneLogin: 6,
} as const;

/** Some people come from another system, which keeps their names and passwords. */
export const isKeptElsewhere = ({ login_type }: { login_type?: unknown }) =>
  Number(login_type) === 5;

/** How the move of a user to a new section or campus ended, as the sign-in reply says it. */
export const MigrationTypeE = {
  None: "-1",
  LearnerSection: "0",
  LearnerCampus: "1",
  TeacherSection: "2",
  TeacherCampus: "3",
} as const;

export const TollanStatusEnum = { ONGOING: 1, COMPLETED: 2, CANCELLED: 3 } as const;

/** How far a learner's marks are, as text keys. */
export const EnumScoreStatus = {
  DRAFT: "score_draft",
  SAVING: "score_saving",
  SAVED: "score_saved",
  UNSAVED: "score_unsaved",
} as const;

/** Languages of a lesson's video. */
export const EnumLanguage = {
  ENGLISH: "english",
  URDU: "urdu",
  PASHTO: "pashto",
  DARI: "dari",
} as const;

export const TollanContentType = { SIMULATION: "Simulation", PASTPAPER: "PastPaper" } as const;

export const EnumRoles = {
  TEACHER: "teacher",
  LEARNER: "learner",
  SCHOOL_ADMIN: "schooladmin",
  CAMPUS_ADMIN: "campusadmin",
  ADMIN: "admin",
  PRINCIPAL: "principal",
  NETWORK_HEAD: "networkhead",
  REGION_HEAD: "regionhead",
} as const;
export type Role = (typeof EnumRoles)[keyof typeof EnumRoles];

export const CMS_ROLES_ENUM = {
  CONTENT_DEVELOPER: "cd",
  CONTENT_REVIEWER: "cr",
  MASTER_REVIEWER: "cr3",
} as const;

export const EnumNotificationSupportedRoles: readonly string[] = [
  EnumRoles.TEACHER,
  EnumRoles.LEARNER,
];

/** Learners and teachers; the case of a stored role is ignored. */
export function isLearning(role: string | undefined): boolean {
  return EnumNotificationSupportedRoles.includes(role?.toLowerCase() ?? "");
}

/** Learners, teachers and visitors have their own language; every other role works in English. */
export function worksInEnglish(role: string | undefined): boolean {
  return Boolean(role) && !isLearning(role);
}

export const EnumPrincipalTableType = {
  PERFORMANCE: "performance",
  PERFORMANCE_DETAIL: "performance_detail",
  SUBJECT_SPECIFIC: "subject_specific",
  LEARNER_LESSON_BASED: "learner_lesson_based",
} as const;

const AUTHORING_ROLES = ["cd", "cr", "cr1", "cr2", "cr3", "cd3"];

/** The roles that a person can switch to: authoring rights are no role of this program. */
export function RolesFilter(roles: string[] | undefined): string[] | undefined {
  return roles?.filter((role) => !AUTHORING_ROLES.includes(role.toLowerCase()));
}

type Option<Value = string | number> = { label: string; value: Value };

export const ROLES_ENUM: readonly Option[] = [
  { label: "Learner", value: "learner" },
  { label: "Campus Admin", value: "campusadmin" },
  { label: "School Admin", value: "schooladmin" },
  { label: "Teacher", value: "teacher" },
];

export const CAMPUS_SORT_ENUM: readonly Option<string>[] = [
  { label: "Newest", value: "id-desc" },
  { label: "Oldest", value: "id-asc" },
];

export const CAMPUS_ORDER_ENUM: readonly Option[] = [
  { label: "Order By", value: "" },
  { label: "Asc", value: "asc" },
  { label: "Desc", value: "desc" },
];

export const THEME_COLORS_ENUM: readonly Option[] = [
  { label: "Red", value: "#eb2128" },
  { label: "Blue", value: "#336BFF" },
  { label: "Pink", value: "#FF3386" },
  { label: "Light Pink", value: "#ffdfdf" },
  { label: "Orange", value: "#FF5733" },
  { label: "Dark Grey", value: "#3D434F" },
  { label: "Green", value: "#9faa28" },
  { label: "Light Blue", value: "#a3f0f4" },
  { label: "Dark Blue", value: "#4c7da6" },
];

export const OFFLINE_SERVER_MODEL: readonly Option[] = [
  { label: "None", value: 0 },
  { label: "Teacher only", value: 1 },
  { label: "Student and teacher only", value: 2 },
];

export const OFFLINE_SERVER_MODEL_TYPE: readonly Option[] = [
  { label: "Offline", value: 0 },
  { label: "Online", value: 1 },
  { label: "Hybrid", value: 2 },
];
