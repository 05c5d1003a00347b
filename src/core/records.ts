/** Records that several subjects of the program share. */

export type Id = number | string;

/** The envelope of every server reply. */
export type ApiReply<Data = unknown> = {
  /** 0 is success, a negative code a failure; -2 and -10 say that the message is a text key. */
  error_code: number;
  error_message?: string;
  data: Data;
};

/** The signed-in user as the sign-in reply gives it, with what the program adds. */
export type UserSession = {
  user_id?: Id;
  institution_id?: Id;
  auth_token?: string;
  refresh_token?: string;
  /** UTC; empty for a session that was opened without the server. */
  token_exp?: string;
  username?: string;
  full_name?: string;
  email?: string;
  profile_image?: string | null;
  active_role?: string;
  roles?: string[];
  /** 1 or 2 while the sign-up is unfinished, 3 when it is done. */
  profile_completion_step?: number;
  metadata?: unknown;
  time_zone?: string;
  migration_type?: string;
  school_family_id?: Id;
  institution_name?: string;
  attendance_mode?: number;
  is_assignment_disabled?: number | boolean;

  isB2CUser?: number | boolean;
  isSocialLogin?: boolean;
  google_token?: string;
  /** Local time of the last stored token refresh. */
  storage_time?: string;
  [field: string]: unknown;
};

export type ClassRecord = {
  class_id: number;
  class_code?: string;
  grade?: string;
  subject: string;
  section?: string;
  alias?: string;
  cms_course_id?: Id;
  start_date?: string;
  end_date?: string;
  [field: string]: unknown;
};

/** A class in a selector. */
export type ClassOption = {
  value: Id;
  label: string;
  [field: string]: unknown;
};

/** What a page hands to the next one before it navigates. */
export type NavigationContext = {
  class_id?: Id;
  course_id?: Id;
  lesson_guid?: string;
  back_url?: string;
  back_url_lessons?: string;
  back_url_classes?: string;
  isShowResumePopup?: boolean;
  showBlockingLoader?: boolean;
  [field: string]: unknown;
};

export type DownloadCourseSpec = {
  course_id: Id;
  content_types: string[];
  content_ids: Id[];
  grade?: string;
  subject?: string;
  name?: string;
};

export type DownloadRecord = {
  id: Id;
  courses: DownloadCourseSpec[];
  /** One of `EnumDownloadStatus`. */
  status: number;
  date?: string;
  progress?: number;
  total?: number;
  percentage?: number;
  fileCompletionSize?: number;
  class_id?: Id;
  classIndex?: number;
  isDownloadInterupted?: boolean;
};

/** An entry of any choice list. */
export type Option<Value = string | number> = {
  label: string | undefined;
  value: Value;
  selected?: boolean;
  [field: string]: unknown;
};
