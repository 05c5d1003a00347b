import { Enum_Routs } from "./routes";

/** After a pause a download's resume control stays disabled for this long. */
export const RESUME_DELAY_TIME = 5000;

/** The only pages on which learners see the download panel. */
export const AllowedRoutesForDownloader: readonly string[] = [
  Enum_Routs.LEARNER_DASHBOARD.link,
  Enum_Routs.LEARNER_CLASSES.link,
  Enum_Routs.LEARNER_ASSIGNMENT.link,
  Enum_Routs.LEARNER_CLASS_DASHBOARD.link,
  Enum_Routs.LEARNER_PERFORMANCE.link,
  Enum_Routs.LEARNER_TOLLAN_SIMULATION.link,
  Enum_Routs.LEARNER_TOLLAN_QUESTIONS_REPORT.link,
  Enum_Routs.LEARNER_TOLLAN_SIMULATION_TESTS_INSTRUCTIONS.link,
  Enum_Routs.LEARNER_TOLLAN_SIMULATION_TESTS.link,
  Enum_Routs.LEARNER_TOLLAN_TESTS_RESULT.link,
];

/** The account that works the offline patching page in the patching build. */
export const PATCHING_UTILITY_USER_ID = 3441;

/** Both tokens of a session that was opened without the server. */
export const OFFLINE_TOKEN = "NOSERVERAUTH";

/** The device's answer to a sign-in of somebody whom it does not know. */
export const UNKNOWN_HERE = -404;

/** The colours handed to content frames while no tenant record is held; written without "#". */
export const DEFAULT_THEME_COLOR_CONSTANT = {
  primary_color: "05B027",
  secondary_color: "CAFCCA",
  primary_text_color: "ffffff",
  secondary_text_color: "05B027",
};

// Keys under which pages keep their filters in `filterStore`
export const CLASS_FILTER = "admin_class_Filter";
export const USER_FILTER = "admin_user_Filter";
export const SUPER_ADMIN_FILTER = "super_admin_Filter";
export const PATCH_FILTER = "patch_Filter";
export const SELECTED_LESSONS = "selected_lessons";
export const LEARNER_PERFORMANCE = "learner_performance_filter";
export const TEACHER_PERFORMANCE = "teacher_performance_filter";
export const TEACHER_PERFORMANCE_FILTER = "teacher_performance_filter";
export const ASSIGNMENT_REPORT_FILTER = "assignment_report_filter";
export const TEACHER_DASHBOARD_FILTER = "teacher_dashboard_filter";
export const SEARCH_SUBJECT_FILTER = "search_subject_filter";
export const ACTIVITY_CHART_FILTER = "activity_chart_filter";
export const PRINCIPAL_FILTER = "principal_filter";
export const SUBJECT_SPECIFIC_PRINCIPAL_FILTER = "subject_specific_principal_filter";
export const NETWORK_HEAD_DASHBOARD_FILTER = "NETWORK_HEAD_DASHBOARD_FILTER";
