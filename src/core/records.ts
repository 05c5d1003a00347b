/** Records that several subjects of the program share. */
import type { TenantConfig } from "./tenant";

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
  /** 1 for somebody who may not change the own name. */
  is_name_disabled?: Id;
  active_role?: string;
  /** One of `LoginTypeEnum`. */
  login_type?: number;
  /** Joined by commas, or as a list. */
  roles?: string | string[];
  /** 1 or 2 while the sign-up is unfinished, 3 when it is done. */
  profile_completion_step?: number;
  metadata?: unknown;
  time_zone?: string;
  migration_type?: string;
  /** Where a user whose class or campus has moved belongs now. */
  migration_json?: {
    grade?: Id;
    current_section?: string;
    new_section?: string;
    new_institution_id?: Id;
    teacher_class_codes?: string;
  } | null;
  school_family_id?: Id;
  institution_name?: string;
  /** One of `EnumAttendanceMode`. */
  attendance_mode?: number;
  /** The class whose attendance this teacher takes, where only class teachers do. */
  class_teacher_class_id?: Id;
  is_assignment_disabled?: number | boolean;
  is_stream_disabled?: number | boolean;
  is_user_creation?: Id;
  /** Rights in the authoring site. */
  is_cms_full_access?: Id;
  cms_roles?: string;
  languages?: string;
  default_language?: Id;
  /** When the campus of a sign-in link was made. */
  institution_created_on?: string;
  // What an administrator's lists hand to their forms
  campusEdit?: TenantConfig;
  userEdit?: ManagedUser;
  classTableData?: ManagedClass[];
  /** Those that the classes of the campus can follow. */
  courses?: Course[];
  userTableData?: object;
  /** What the form of an assignment begins with, when it is changed or copied. */
  duplicateAssignmentData?: { assignmentDetails?: AssignmentRecord };

  isB2CUser?: number | boolean;
  isSocialLogin?: boolean;
  google_token?: string;
  /** Local time of the last stored token refresh. */
  storage_time?: string;
};

export type ClassRecord = {
  class_id: number;
  class_code?: string;
  grade?: string;
  subject: string;
  section?: string;
  alias?: string;
  cms_course_id?: Id;
  total_students?: Id;
  start_date?: string;
  end_date?: string;
};

/** A class as administrators keep it. */
export type ManagedClass = {
  id: Id;
  /** Subject, grade, section, and the month and year in which it begins. */
  class_code: string;
  alias?: string | null;
  grade: Id | null;
  subject: string | null;
  section: string | null;
  /** The id of its course, if it has one. */
  course?: Id | null;
  start_date: string;
  end_date?: string | null;
  is_active: Id;
  default_language?: Id | null;
};

export type Course = { cms_course_id: Id; title: string; grade?: string; subject?: string | null };

/** A user as administrators keep them. Lists are joined by commas. */
export type ManagedUser = {
  id: Id;
  username?: string | null;
  email?: string | null;
  full_name?: string | null;
  roles?: string | null;
  /** One of `LoginTypeEnum`. */
  login_type?: number;
  /** JSON text: where a learner learns and a teacher teaches at present. */
  metadata?: string | null;
  learner_class_codes?: string | null;
  teacher_class_codes?: string | null;
  class_teacher_grade?: string | null;
  class_teacher_section?: string | null;
  /** What somebody may write for in the authoring site: "All", or a list. */
  cms_grades_access?: string | null;
  cms_subjects_access?: string | null;
  current_language?: Id | null;
  gender?: Id | null;
  time_zone?: string | null;
  time_slot?: string | null;
  date_of_birth?: string | null;
};

/** A class in a selector, or all of them with the `class_id` 0. */
export type ClassOption = Omit<ClassRecord, "subject"> & {
  value: Id;
  label: string;
  selected?: boolean;
  subject?: string;
};

/** A lesson as the lesson lists give it; which of the fields are there depends on the list. */
export type LessonRecord = {
  lesson_guid: string;
  lesson_num?: number;
  lesson_name?: string;
  title?: string;
  topic_name?: string;
  subject?: string;
  grade?: string;
  class_id?: Id;
  course_id?: Id;
  cms_course_id?: Id;
  /** In percent. */
  completion?: number;
  /** One of `EnumContentStatus`. */
  completion_type?: number;
};

/** One of the contents of a lesson or an assignment. */
export type ModuleRecord = {
  id?: Id;
  /** Its first digit is the content's kind. */
  cms_content_id?: Id;
  cms_course_id?: Id;
  cms_container_guid?: Id;
  lesson_guid?: string;
  title?: string;
  name?: string;
  module_alias?: string | null;
  content_type: string;
  content_subtype?: string;
  content_sub_type?: string;
  launch_url?: string;
  AbsoluteContentURL?: string;
  direct_url?: string;
  /** Rows of one place are the same content in several languages. */
  module_order?: number;
  language?: string;
  is_teacher_only?: number | boolean;
  /** One of `EnumContentStatus`; learners only. */
  content_status?: number;
  time_spent_in_seconds?: number;

  // Added by the program
  content_type_title?: { value: string; number?: string };
  container_id?: Id;
  /** How a class takes an assessment together. */
  clicker_mode?: boolean;
  exam_mode?: boolean;
  preview_mode?: boolean;
  /** Chosen for an assignment. */
  is_checked?: boolean;
  isLessonPicked?: number;
  module_unique_identifier?: string;
};

/** What an assignment is graded by, as the content service stores it. */
export type AssignmentRubric = {
  id?: Id;
  title: string;
  total_points: number;
  total_criterion: number;
  /** The JSON text that `readRubric` takes. */
  criterion_json: string;
};

/** A module as an assignment holds it. Content that is itself an assignment has one for each file. */
export type AssignmentModuleEntry = ModuleRecord & {
  ContentUrl?: string;
  /** Files only: they share the id of their content. */
  unique_id?: string;
  rubric_data?: AssignmentRubric | null;
  is_rubric_assignment?: number;
};

/** An assignment as its teacher has it; the dates are UTC. */
export type AssignmentRecord = {
  id: Id;
  class_id: Id;
  title: string;
  description?: string | null;
  /** One of `EnumAssignmentType`. */
  assignment_type: number;
  start_date: string;
  due_date: string;
  total_score: number;
  /** JSON text: a list of `AssignmentModuleEntry`. */
  json_data?: string | null;
  /** The JSON text that `readRubric` takes. */
  rubric_json_data?: string | null;
};

/** A file or a link that lies beside homework or a remark. */
export type Attachment = {
  /** "link", or the extension of the file. */
  type: string;
  url: string;
  title: string;
};

/** What a page hands to the next one before it navigates. */
export type NavigationContext = {
  // The class
  class_id?: Id;
  class_title?: string;
  alias?: string;
  subject?: string;
  grade?: string;
  course_id?: Id;
  cms_course_id?: Id;
  course_title?: string;
  /** The place of the class in the list of classes, and how many the list has. */
  activeClassIndex?: number;
  classesLength?: number;
  /** The open tab of the class home. */
  selectedTab?: number;
  isFromDownloads?: boolean;
  isFromGotoPost?: boolean;

  // The lesson
  lesson_guid?: string;
  lesson_num?: number;
  title?: string;
  topic_name?: string;
  completion?: number;
  /** The class home was left for the lesson player. */
  isLessonPlayer?: boolean;
  /** Where the list of lessons stood then, and the topics that were opened or closed by hand. */
  lastLessonScrollY?: number;
  toggledTopics?: Record<string, boolean>;
  /** A lesson that the list is to bring into view. */
  lessonToScrollGuid?: string | false;

  // The person whose performance is looked at
  user_detail_user_id?: Id;
  user_detail_full_name?: string;
  user_detail_is_teacher?: boolean;
  /** The grade that the list of learners was narrowed to. */
  user_detail_grade_label?: string;
  /** Chosen on the page of a subject, not in the list of learners. */
  is_krv_subject_specific?: boolean;
  lesson_name?: string;

  // What campus administrators are to see first: users without classes, classes without lessons
  is_unenrolled_students?: boolean;
  is_no_lesson_listing?: boolean;

  back_url?: string;
  back_url_lessons?: string;
  back_url_classes?: string;
  previous_back_url?: string;
  previous_url?: string;
  /** Where the assignment report leads back to, and the last day that it tells of. */
  previousUrl?: string;
  end_date?: string;
  /** The player's address, for a page that looks different when one returns from it. */
  comingFrom?: string;
  /** The player is to show the modules in `items`, those of an assignment. */
  is_assignment?: boolean;
  assignment_id?: Id;
  /** Whose work, and which day of an event that comes again. */
  user_id?: Id;
  recurring_event_id?: Id;
  /** That person's part in an assignment; `tracking_data` is JSON text with the attempts. */
  studentData?: { user_id?: Id; user_assignment_id?: Id; tracking_data?: string | null };
  /** The row of the list that it was opened from. */
  assignment_data?: { title?: string; class_id?: Id };
  assignment_title?: string;
  items?: ModuleRecord[];
  module_index?: number;

  // An attempt whose questions have a page of their own, and the way back from it
  selected_attempt?: { id: Id; json_data?: string | null };
  /** The attempt is part of the work in `studentData`. */
  is_assignment_report?: boolean;
  attempt_back_url?: string;
  /** The lesson's report is to open with this learner's attempts at this content. */
  show_user_attempt_report?: boolean;
  cms_content_id?: Id;
  selected_user_id?: Id;
  selected_full_name?: string;

  /** Modules chosen for a new assignment. */
  assign_modules?: AssignmentModuleEntry[];

  // Administration
  /** The campus that a school administrator chose; its form changes it or makes another one. */
  campus?: CampusRecord;
  isUpdateCampus?: boolean;

  // The entrance test that is taken, and its way back
  launch_url?: string;
  back_text?: string;
  /** One of `TollanContentType`. */
  content_subtype?: string;
  /** The attempt whose results are looked at. */
  attempt_id?: Id;
  attempt_title?: string;
  attempt_content_subtype?: string;

  /** The phone's back button was pressed in the lesson player. */
  androidBackBtnPressed?: boolean;
  /** A download was left unfinished: its user is asked whether it is to go on. */
  isShowResumePopup?: boolean;
  downloadId?: Id;
  resumeDownloadclassId?: Id;
  /** Whether learners see their running download as a card; false for a badge. */
  persistMaximized?: boolean;
  showBlockingLoader?: boolean;
};

/** A campus as far as a school administrator keeps it. */
export type CampusRecord = {
  id: Id;
  name: string;
  profile_picture?: string;
  address?: string;
  contact_number?: string;
  is_cms_full_access?: Id;
};

export type DownloadCourseSpec = {
  course_id: Id;
  /** Groups of `lessonDefaultContentTypes`; empty for learners, who choose by `content_ids`. */
  content_types: string[];
  /** Empty for a whole course. */
  content_ids: Id[];
  grade?: string;
  /** The subject's name; of a learner's download, the class. */
  subject?: Id;
};

export type DownloadRecord = {
  id: Id;
  courses: DownloadCourseSpec[];
  /** One of `EnumDownloadStatus`. */
  status: number;
  date?: string;
  /** In bytes. */
  progress?: number;
  total?: number;
  /** 100 only when everything is there. */
  percentage?: number;
  /** The bytes of whole files, with which a resumed download begins. */
  fileCompletionSize?: number;
  class_id?: Id;
  classIndex?: number;
  /** The connection went away before the first file came; its leftovers are still to be removed. */
  isDownloadInterupted?: boolean;
  /** Came in a package. */
  is_import?: number;
  is_show_detail?: boolean;
};

/** An entry of any choice list. */
export type Option<Value = string | number> = {
  label: string | undefined;
  value: Value;
  selected?: boolean;
};
