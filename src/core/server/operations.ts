/**
 * Every request that the program makes to its two back ends, by name: the path, the fields that
 * the caller must give, and what differs from an ordinary request.
 */
export type ApiOperation = {
  /** Relative to the base address of its back end. */
  api: string;
  type: "post" | "get";
  /** Fields that a caller must give; an empty value passes. */
  required: readonly string[];
  validateParams: boolean;
  isAuthentication: boolean;
  isLoader: boolean;
  isCache: boolean;
  /** Sent to the content API instead of the learning API. */
  isCms: boolean;
  /** Its failures are the caller's business: no toast, no new sign-in, no error panel. */
  isMute: boolean;
  /** Its failure opens the error panel. */
  isImportant: boolean;
  /** Whether a reply says that the server did not do it, or has nothing to give. */
  isRefusal: (error_code: number, data?: unknown) => boolean;
  /** Added to the header set of this operation alone. */
  header?: { Content_Type: string };
};

const ORDINARY = {
  type: "post",
  validateParams: true,
  isAuthentication: true,
  isLoader: false,
  isCache: false,
  isCms: false,
  isMute: false,
  isImportant: true,
  isRefusal: (error_code: number): boolean => error_code < 0,
} as const;

type Words<Text extends string> = Text extends `${infer First} ${infer Rest}`
  ? First | Words<Rest>
  : Text extends ""
    ? never
    : Text;

/** `required` names the fields, separated by blanks. */
function operation<const Required extends string = "">(
  api: string,
  required?: Required,
  options: Partial<ApiOperation> = {},
): ApiOperation & { required: Words<Required>[] } {
  const names = (required ? required.split(" ") : []) as Words<Required>[];
  return { ...ORDINARY, ...options, api, required: names };
}

export const MULTIPART = "multipart/form-data";

type Difference = Partial<ApiOperation>;
const GET: Difference = { type: "get" };
const PUBLIC: Difference = { isAuthentication: false };
const UNCHECKED: Difference = { validateParams: false };
const LOADER: Difference = { isLoader: true };
const CACHE: Difference = { isCache: true };
const CONTENT: Difference = { isCms: true };
const MUTE: Difference = { isMute: true };
const MINOR: Difference = { isImportant: false };
/** What was typed stays and can be sent again; the error panel would begin the page anew. */
const FORM: Difference = MINOR;
const PUBLIC_FORM: Difference = { ...PUBLIC, ...FORM };
const SAVE: Difference = { ...LOADER, ...FORM };
const UTF_8: Difference = { header: { Content_Type: "application/json; charset=utf-8" } };
/** Refuse with codes above 0; one below may come with figures all the same. */
const ABOVE: Difference = {
  isRefusal: (error_code, data) => error_code > 0 || (error_code < 0 && !data),
};
/** Refuse with any code but 0. */
const STRICT: Difference = { isRefusal: (error_code) => error_code !== 0 };
/** Their `result` is 0 or false where nothing was deleted. */
const COUNTED: Difference = {
  isRefusal: (error_code, data) => {
    const { result } = (data ?? {}) as { result?: unknown };
    return error_code < 0 || result === 0 || result === false;
  },
};
const SCHOOL_REPORT: Difference = { ...UTF_8, ...ABOVE };
const UPLOAD: Difference = { ...FORM, header: { Content_Type: MULTIPART } };

export const apis = {
  // Sign-in, session and language
  loginMain: operation("login", "username password", PUBLIC_FORM),
  sso_login: operation("lms/institution/sso", "username password institution_id", PUBLIC_FORM),
  login_external: operation("login/external", "email token login_type", {
    ...PUBLIC_FORM,
    ...UTF_8,
  }),
  google_login: operation("auth/social", "token institution_id login_type", PUBLIC_FORM),
  social_sso_login: operation(
    "lms/institution/social/sso",
    "token institution_id login_type",
    PUBLIC_FORM,
  ),
  otp_send: operation("user/otp/send", "email institution_id", { ...PUBLIC_FORM, ...STRICT }),
  otp_verify: operation("user/otp/verify", "email otp", PUBLIC_FORM),
  otp_create_user: operation("user/signup/create/user", "email password institution_id otp", {
    ...PUBLIC_FORM,
    ...STRICT,
  }),
  otp_mobile_send: operation(
    "user/mobile/otp/send",
    "phone_number institution_id otp_request_type",
    { ...PUBLIC_FORM, ...STRICT },
  ),
  otp_mobile_login: operation("user/mobile/otp/login", "phone_number otp institution_id", {
    ...PUBLIC_FORM,
    ...STRICT,
  }),
  otp_mobile_signup: operation(
    "user/mobile/otp/signup",
    "phone_number otp institution_id",
    PUBLIC_FORM,
  ),
  otp_send_forgot_password: operation("user/fpotp/send", "email institution_id", {
    ...PUBLIC_FORM,
    ...STRICT,
  }),
  recover_password_from_otp: operation(
    "password/recovermobile",
    "user_id otp password",
    PUBLIC_FORM,
  ),
  forgot_password: operation("password/v2/forgot", "email t_Token", PUBLIC_FORM),
  reset_password: operation("password/recover", "user_id change_code password", PUBLIC_FORM),
  refresh_token: operation("token/refresh", "", { ...MUTE, ...MINOR, ...UNCHECKED }),
  switch_role: operation("user/role/switch", "role", SAVE),
  user_switch_language: operation("user/language/switch", "", {
    ...UTF_8,
    ...FORM,
    ...STRICT,
  }),
  tenant_config: operation("tenant/config", "domain_name is_b2c_enabled", LOADER),
  migrate_learner_section: operation(
    "learner/classes/migration",
    "grade from_section to_section",
    FORM,
  ),
  migrate_teacher: operation("teacher/migration", "to_institution class_codes", FORM),

  // Sign-up, verification and profile
  add_signup_request: operation("user/signup/request/v2/add", "email institution_id t_Token", {
    ...PUBLIC_FORM,
    ...UTF_8,
  }),
  signup_request_verify: operation("user/signup/request/verify", "index change_code password", {
    ...UTF_8,
    ...FORM,
  }),
  signup_external_request_verify: operation(
    "user/signup/external/request/verify",
    "token email first_name last_name domain_name login_type",
    { ...PUBLIC_FORM, ...UTF_8 },
  ),
  save_personal_info: operation("user/signup/request/set/personal/info", "full_name", {
    ...UTF_8,
    ...FORM,
  }),
  save_educational_info: operation("user/signup/request/set/educational/info", "grade metadata", {
    ...UTF_8,
    ...FORM,
  }),
  signup_grade_tracks: operation("user/signup/grade_tracks", "", UTF_8),
  subject_available: operation("user/signup/request/subjects/available", "grade"),
  enroll_class: operation("user/signup/request/enroll/class", "learner_class_code", FORM),
  unenroll_class: operation("user/signup/request/unenroll/class", "learner_class_code", FORM),
  email_verification_settings: operation(
    "user/verification/email/send",
    "email institution_id t_token is_otp_verification",
    { ...PUBLIC_FORM, ...STRICT },
  ),
  account_verification: operation(
    "user/account/verification",
    "institution_id verification_type email_verification_id email_verification_code phone_number phone_number_otp",
    { ...FORM, ...STRICT },
  ),
  account_verification_status: operation("user/account/verification/status", "", MINOR),
  user_profile: operation("user/profile"),
  user_profile_update: operation(
    "user/profile/update",
    "full_name profile_image school_id gender phone_number school_name grade",
    { ...SAVE, ...STRICT },
  ),
  user_profile_password_update: operation("user/profile/password/update", "old_password password", {
    ...SAVE,
    ...STRICT,
  }),
  user_unsub_email_notification: operation("notification/user/unsubscribe", "email", {
    ...SAVE,
    ...STRICT,
  }),
  zep_contact_us: operation(
    "zep/v2/contactus",
    "first_name last_name email mobile position institution address city country subject message t_Token",
    { ...UTF_8, ...FORM, ...STRICT },
  ),

  // Notifications, page tours and push registration
  notifications: operation("user/notifications", "page", { ...MUTE, ...MINOR }),
  read_notifications: operation("notifications/read", "users_notification_ids", {
    ...MUTE,
    ...MINOR,
  }),
  set_push_notification: operation("user/pushnotification/set", "pid type", { ...MUTE, ...FORM }),
  save_user_data: operation("user/tourguide/update", "tour_guide_json", FORM),
  get_tour_user_data: operation("user/tourguide", "", FORM),

  // Lessons and the lesson player
  courses: operation("learner/courses", "grade", CACHE),
  course_lessons: operation("learner/course/lessons", "course_id class_id"),
  // What the player asks for and reports while a test runs must not bring the error panel over it.
  lesson_modules: operation("lesson/modules", "course_id lesson_guid class_id", MINOR),
  learner_recommendations: operation("learner/recommendations", "", MINOR),
  learner_topic_recommendations: operation("learner/topic/recommendations"),
  lessons_search: operation("lessons/search", "search_string page", LOADER),
  learner_lesson_stats: operation("learner/lessons/stats/classwise", "class_id", MINOR),
  set_module_status: operation(
    "learner/module/status/save",
    "content_id content_status cms_course_id lesson_guid class_id",
    MINOR,
  ),
  module_time_save: operation(
    "learner/module/time/save",
    "content_id content_status cms_course_id lesson_guid class_id total_time_in_seconds content_type",
    MINOR,
  ),
  module_tracking_save: operation("learner/tracking/save", "enc_data"),
  assignment_tracking_data: operation("assignments/module/status", "assignment_id", MINOR),
  set_assignment_module_status: operation(
    "assignments/module/status/save",
    "assignment_id tracking_data",
    MINOR,
  ),
  launch_generic_content: operation("generic/launch", "institution_id auth_token content_id", {
    ...CONTENT,
    ...PUBLIC,
    ...MINOR,
  }),
  assignment_json: operation("generic/assignment/open", "token content_id", {
    ...CONTENT,
    ...MINOR,
  }),
  cms_assessment_questions: operation("assessment/questions", "", CONTENT),
  non_lesson_assessment_questions: operation("assessment/container/questions", "", CONTENT),

  // Offline download and synchronisation
  // The page has nothing to do with them: it may show a test that is being answered.
  offline_campus_structure: operation("offline/v2/campusstructure", "updated_on", MINOR),
  offline_learner_structure: operation("offline/learner/structure", "updated_on", MINOR),
  offline_skills: operation("offline/skills", "updated_on skill_ids", MINOR),
  offline_lessons_content: operation("offline/lessons", "course_id class_id", MINOR),
  contentservice_download: operation(
    "contentservice/download",
    "content_ids cms_course_ids updated_on",
    MUTE,
  ),
  offline_syncup: operation("offline/syncup", "json_data", { ...UNCHECKED, ...FORM, ...STRICT }),
  offline_syncup_process: operation("user/syncup/process", "", { ...UNCHECKED, ...FORM }),
  syncdate_set: operation("institution/lastsyncdate/set", "last_sync_date", {
    ...UNCHECKED,
    ...FORM,
  }),
  sync_time_check: operation("time/check", "utc_datetime", { ...UTF_8, ...FORM }),
  campus_lessons: operation("admin/courses", "", { ...CACHE, ...UNCHECKED, ...STRICT }),
  patch_lessons: operation("offline/courses", "", { ...CACHE, ...UNCHECKED, ...STRICT }),

  // Classes, class feed, attendance and events
  classes: operation("classes"),
  class_users: operation("class/learners", "class_id", FORM),
  stream_posts: operation("streams/posts", "class_id page"),
  stream_post: operation("streams/post/details", "post_id"),
  create_post: operation("streams/posts/create", "text class_id attachments", FORM),
  delete_post: operation("streams/posts/delete", "post_id", { ...FORM, ...COUNTED }),
  pin_post: operation("streams/posts/pin", "post_id is_pinned", FORM),
  like_post: operation("streams/posts/like", "post_id class_id", FORM),
  comment_on_post: operation("streams/comments/create", "post_id text class_id", FORM),
  get_post_comments: operation("streams/comments", "post_id page"),
  update_post_comments: operation("streams/comments/update", "comment_id text", FORM),
  delete_comment: operation("streams/comments/delete", "post_id comment_id", FORM),
  content_library: operation("streams/contentLibrary", "class_id page search_string"),
  delete_attachment: operation("streams/contentLibrary/delete", "post_id attachment_id", {
    ...FORM,
    ...COUNTED,
  }),
  upload: operation("file/upload", "file", UPLOAD),
  get_attendance: operation(
    "classteacher/attendance/data",
    "institution_id class_id attendance_date",
    STRICT,
  ),
  assign_attendance: operation(
    "classteacher/attendance/assign",
    "attendance_date user_id attendance_status attendance_id attendance_details_id",
    { ...FORM, ...STRICT },
  ),
  user_attendance_summary: operation(
    "classteacher/attendance/student_report",
    "institution_id user_id class_id month year",
    STRICT,
  ),
  class_attendance_summary: operation(
    "classteacher/attendance/class_report",
    "institution_id class_id month year",
    UTF_8,
  ),
  create_schedule: operation("teacher/class/event/create", "", {
    ...SAVE,
    ...UNCHECKED,
    ...STRICT,
  }),
  event_details: operation("class/event/details", "recurring_event_id assignment_id"),
  delete_event: operation("teacher/class/event/delete", "recurring_event_id", {
    ...UNCHECKED,
    ...FORM,
  }),

  // Assignments
  learner_assignments: operation("learner/assignments", "class_id start_date end_date"),
  learner_assignments_detail: operation(
    "learner/assignments/details",
    "assignment_id is_custom",
    STRICT,
  ),
  teacher_assignments: operation(
    "teacher/assignments",
    "class_id start_date end_date page is_calendar_view",
  ),
  teacher_assignments_detail: operation("teacher/assignment/details", "assignment_id", STRICT),
  create_assignment: operation(
    "teacher/assignment/create",
    "class_ids cms_content_ids title description start_date due_date allowed_attempts is_custom json_data rubric_data",
    { ...SAVE, ...STRICT },
  ),
  update_assignment: operation(
    "teacher/assignment/update",
    "assignment_id title description start_date due_date",
    { ...SAVE, ...STRICT },
  ),
  delete_assignment: operation("teacher/assignment/delete", "assignment_id", {
    ...UNCHECKED,
    ...FORM,
  }),
  assignment_users: operation("teacher/assignment/users", "assignment_id class_id"),
  score_assignment: operation(
    "teacher/assignment/score",
    "assignment_id user_id score total_score class_id",
    FORM,
  ),
  update_rubric_user_score: operation(
    "teacher/assignment/update/rubric",
    "user_id assignment_id earned_score rubric_user_data",
    { ...SAVE, ...STRICT },
  ),
  return_assignment: operation(
    "teacher/assignment/status",
    "assignment_id user_ids assignment_status",
    FORM,
  ),
  create_assignment_post: operation(
    "assignment/post",
    "text assignment_id is_submission attachments",
    { ...FORM, ...STRICT },
  ),
  update_assignment_post: operation(
    "assignment/post/update",
    "text assignment_id post_id attachments",
    { ...FORM, ...STRICT },
  ),
  delete_assignment_post: operation("assignment/post/delete", "post_id", { ...FORM, ...STRICT }),
  get_assignment_posts: operation("assignment/posts", "assignment_id", { ...FORM, ...STRICT }),
  assignments_report: operation("learner/assignments/report", "class_id start_date end_date page"),
  assignment_user_attempt: operation(
    "learner/assignment/modules/report",
    "class_id users_content_attempts_ids user_id",
    STRICT,
  ),
  learner_assignment_summary: operation(
    "teacher/assignment/modules/summary",
    "users_assignment_id",
  ),

  // Learner and teacher performance
  learner_stats_global: operation("learner/stats/global", "start_date end_date"),
  learner_stats_classwise: operation("learner/stats/classwise", "start_date end_date class_id"),
  learner_stats: operation("learner/stats/lessons", "start_date end_date"),
  learner_stats_summary: operation("learner/stats/lessons/summary", "start_date end_date class_id"),
  lessons_report: operation(
    "learner/lessons/report",
    "start_date end_date class_id is_completed page",
  ),
  learner_class_summary: operation(
    "learner/class/summary",
    "start_date end_date is_nomenclature user_id class_id",
    ABOVE,
  ),
  learner_performance_trend: operation(
    "learner/performance/trend",
    "start_date end_date is_nomenclature user_id class_id",
    ABOVE,
  ),
  learner_class_lesson_stats: operation(
    "learner/class/lessons/stats",
    "start_date end_date user_id class_id",
  ),
  learner_class_lesson_report: operation(
    "learner/class/lessons/report",
    "start_date end_date is_nomenclature user_id class_id sort_by order_by topic_name",
    ABOVE,
  ),
  learner_lesson_contents_report: operation(
    "learner/lesson/contents/report",
    "is_nomenclature user_id class_id lesson_guid sort_by order_by title",
  ),
  performance_teacher: operation(
    "teacher/class/performance/global",
    "start_date end_date class_id",
  ),
  performance_lessons_summary: operation(
    "teacher/class/performance/lessons/summary",
    "start_date end_date class_id",
  ),
  class_performance_summary: operation(
    "teacher/class/performance/students",
    "start_date end_date class_id",
  ),
  teacher_class_performance: operation(
    "teacher/class/performance/lessons",
    "start_date end_date class_id page",
  ),
  class_lesson_summary: operation(
    "teacher/class/lesson/summary",
    "sort_by class_id course_id lesson_guid student_name",
    UTF_8,
  ),
  lesson_module_summary: operation(
    "teacher/class/lesson/module/summary",
    "class_id course_id lesson_guid content_type student_name cms_content_id sort_by",
    UTF_8,
  ),
  module_user_attempt: operation(
    "teacher/class/lesson/module/user/attempt/report",
    "course_id class_id lesson_guid cms_content_id user_id",
    UTF_8,
  ),

  // School, network and region dashboards
  admin_dashboard_summary: operation("admin/dashboard/summary", "", UTF_8),
  admin_content_usage_report: operation("admin/dashboard/contentusage/report", "grade", UTF_8),
  admin_time_spend_report: operation("admin/dashboard/timespend/report", "grade", UTF_8),
  admin_actionable_report: operation("admin/dashboard/actionable/report", "class_id", UTF_8),
  admin_simulation_summary: operation("admin/dashboard/simulation/summary", "", GET),
  principal_dashboard_summary: operation(
    "principal/dashboard/summary",
    "start_date end_date is_nomenclature",
    SCHOOL_REPORT,
  ),
  principal_subject_summary: operation(
    "subject/summary",
    "start_date end_date is_nomenclature subject",
    ABOVE,
  ),
  principal_students_performance: operation(
    "learners/performance",
    "start_date end_date name page sort_by is_nomenclature subject grade",
    ABOVE,
  ),
  principal_users_classes: operation("principal/v2/user/classes", "user_id institution_id"),
  dashboard_subject_performance: operation(
    "principal/dashboard/subjects/performance",
    "start_date end_date grade",
    SCHOOL_REPORT,
  ),
  dashboard_performance_summary: operation(
    "principal/dashboard/performance/summary",
    "start_date end_date grade",
    SCHOOL_REPORT,
  ),
  dashboard_performance_trend: operation(
    "principal/dashboard/performance/trend/lessons",
    "start_date end_date grade",
    SCHOOL_REPORT,
  ),
  dashboard_assignment_stats: operation(
    "principal/dashboard/assignments/stats",
    "start_date end_date grade",
    SCHOOL_REPORT,
  ),
  principal_mysudents: operation(
    "principal/mystudents",
    "start_date end_date grade name page sort_by",
    SCHOOL_REPORT,
  ),
  myteachers_performance: operation(
    "principal/myteachers/performance",
    "start_date end_date grade page sort_by order name",
    SCHOOL_REPORT,
  ),
  myteachers_summary: operation(
    "principal/myteachers/summary",
    "start_date end_date grade",
    SCHOOL_REPORT,
  ),
  mystudent_time_spent: operation(
    "principal/myuser/timespent",
    "start_date end_date user_id is_teacher",
    SCHOOL_REPORT,
  ),
  mystudent_subjects_performance: operation(
    "principal/mystudent/subjectwise",
    "start_date end_date user_id",
    SCHOOL_REPORT,
  ),
  mystudent_summary: operation(
    "principal/mystudent/summary",
    "start_date end_date user_id",
    SCHOOL_REPORT,
  ),
  myteacher_summary: operation(
    "principal/myteacher/summary",
    "start_date end_date user_id",
    SCHOOL_REPORT,
  ),
  myteacher_classwise_performance: operation(
    "principal/myteacher/classwise",
    "start_date end_date user_id",
    SCHOOL_REPORT,
  ),
  principal_last_sync_date: operation("principal/lastsyncdate", "user_id is_teacher", {
    ...UTF_8,
    ...MINOR,
    ...ABOVE,
  }),
  subjectwise_summary: operation(
    "principal/dashboard/subjectwise/summary",
    "start_date end_date grade subject",
    ABOVE,
  ),
  subjectwise_grades_report: operation(
    "principal/dashboard/subjectwise/grades/report",
    "start_date end_date grade subject sort_by",
    ABOVE,
  ),
  jwt_principal_role: operation("superadmin/jwt/principal", "", { ...FORM, ...ABOVE }),
  get_monthly_dropdown_options: operation("networkhead/monthsdropdown", "", MINOR),
  networkhead_dashboard_performance_summary: operation(
    "networkhead/dashboard/summary",
    "month year",
    SCHOOL_REPORT,
  ),
  networkhead_dashboard_performance_report: operation(
    "networkhead/myschools/performance",
    "month year school_family_region_id city name sort_by page",
    SCHOOL_REPORT,
  ),
  network_dashboard_performance_trend: operation(
    "networkhead/dashboard/months/performancetrends",
    "month year",
    SCHOOL_REPORT,
  ),
  network_dashboard_subject_performance: operation(
    "networkhead/dashboard/subjects/performance",
    "month year",
    SCHOOL_REPORT,
  ),
  network_subjectwise_summary: operation(
    "networkhead/dashboard/subject/details/summary",
    "month year subject",
    ABOVE,
  ),
  network_subjectwise_grades_report: operation(
    "networkhead/institutions/subject/report",
    "month year name region subject city",
    ABOVE,
  ),
  get_school_family_regions: operation("superadmin/schoolfamilyregions", "school_family_id", MINOR),
  get_school_family_region_cities: operation(
    "superadmin/schoolfamilyregioncities",
    "school_family_region_id",
    MINOR,
  ),
  get_regionhead_options: operation("regionhead/regions", "", GET),
  regionhead_dashboard_performance_summary: operation(
    "regionhead/dashboard/summary",
    "month year school_family_region_id",
    SCHOOL_REPORT,
  ),
  regionhead_dashboard_performance_trend: operation(
    "regionhead/dashboard/months/performancetrends",
    "month year school_family_region_id",
    SCHOOL_REPORT,
  ),
  regionhead_dashboard_subject_performance: operation(
    "regionhead/dashboard/subjects/performance",
    "month year school_family_region_id subject",
    SCHOOL_REPORT,
  ),
  regionhead_subjectwise_grades_report: operation(
    "regionhead/institutions/subject/report",
    "month year name city school_family_region_id subject page sort_by",
    ABOVE,
  ),
  regionhead_schools_performance: operation(
    "regionhead/schools/performance",
    "month year school_family_region_id city name sort_by page",
    SCHOOL_REPORT,
  ),

  // Institution administration
  campuses: operation("admin/institutions", "", UNCHECKED),
  campus_add: operation(
    "admin/institution/add",
    "name profile_picture address contact_number",
    SAVE,
  ),
  campus_update: operation(
    "admin/institution/update",
    "name profile_picture address contact_number institution_id",
    SAVE,
  ),
  campus_delete: operation("admin/institution/delete", "institution_id", FORM),
  // Choices of forms, which the error panel would cover.
  get_institutes_classes: operation("admin/institute/classes", "institution_id", {
    ...MINOR,
    ...STRICT,
  }),
  get_institutes_courses: operation("admin/institute/courses", "institution_id subject grade", {
    ...MINOR,
    ...STRICT,
  }),
  add_class: operation(
    "admin/classes/add",
    "grade subject section course start_date is_active is_stream_disabled institution_id default_language",
    SAVE,
  ),
  update_class: operation(
    "admin/classes/update",
    "class_id course start_date is_active institution_id default_language",
    { ...SAVE, ...STRICT },
  ),
  get_class: operation("admin/classes", "institution_id name grade subject section is_active page"),
  delete_class: operation("admin/classes/delete", "class_id institution_id", FORM),
  archive_class: operation("admin/classes/archive", "institution_id class_id", {
    ...FORM,
    ...STRICT,
  }),
  export_class: operation("admin/classes/export", "institution_id", MINOR),
  import_class: operation("admin/classes/import", "file institution_id", UPLOAD),
  add_user: operation("admin/user/add", "", SAVE),
  update_user: operation("admin/user/update", "", SAVE),
  get_user: operation("admin/users", "", STRICT),
  delete_user: operation("admin/user/delete", "", { ...FORM, ...STRICT }),
  export_user: operation("admin/users/export", "", MINOR),
  import_user: operation("admin/users/import", "", UPLOAD),
  migrate_learner: operation(
    "learner/performance/migrate",
    "user_id from_class_code to_class_code",
    FORM,
  ),
  get_school_family: operation("superadmin/schoolsystems", "", { ...MINOR, ...STRICT }),
  get_super_admin_institutions: operation(
    "superadmin/institutions",
    "name sort_by order page",
    STRICT,
  ),
  add_super_admin_institution: operation(
    "superadmin/institution/add",
    "profile_picture available_lessons name contact_email_address address contact_number cms_roles is_cms_full_access attendance_mode",
    SAVE,
  ),
  update_super_admin_institution: operation(
    "superadmin/institution/update",
    "institution_id name profile_picture address contact_number contact_email contact_email_address school_family_id school_family_name available_lessons cms_roles is_cms_full_access attendance_mode",
    SAVE,
  ),
  get_super_admin_institution_users: operation("superadmin/institution/users", "", {
    ...MINOR,
    ...STRICT,
  }),
  add_super_admin_institution_users: operation("superadmin/user/add", "", SAVE),
  delete_super_admin_user: operation("superadmin/user/delete", "", { ...FORM, ...STRICT }),
  jwt_campus_admin: operation("superadmin/jwt/campusadmin", "", { ...FORM, ...STRICT }),
  add_cms_institution: operation(
    "institution/create",
    "institution_name institution_id is_qm_repository role_type",
    { ...CONTENT, ...PUBLIC_FORM },
  ),
  /** With -1 the service doesn't know the institution. */
  get_cms_institution: operation("institution", "institution_id", {
    ...CONTENT,
    ...PUBLIC,
    ...MINOR,
    isRefusal: (error_code) => error_code < -1,
  }),
  update_cms_institution: operation(
    "institution/update",
    "institution_name institution_id is_qm_repository role_type",
    { ...CONTENT, ...FORM },
  ),

  // Entrance tests and certificates
  tollan_form: operation("learner/course/modules", "cms_course_id content_type content_subtype"),
  tollan_previous_atttempts: operation(
    "learner/modules/attempt/v1",
    "page sort_by course_modules_data total_records_cms total_records_lms",
  ),
  tollan_test_results: operation("learner/module/attempt/detail", "attempt_id", LOADER),
  learner_simulation_classes: operation("learner/simulation/classes"),
  get_user_certificates: operation("learner/certificates", "", STRICT),
  // Asked for by a button of the list, which the error panel would cover.
  get_user_certificates_details: operation("learner/certificates/details", "user_certificate_id", {
    ...MINOR,
    ...STRICT,
  }),
};
