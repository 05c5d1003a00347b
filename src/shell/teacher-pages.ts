/*
 * Lists the pages of a teacher, each as a name tied to a function that imports its component.
 * Reading the list loads no page: a component's module is fetched when its function is first
 * called, and later calls get the same module. The array holds the pages that need no condition,
 * while `classesPage` and `assignmentReportPage` are exported by themselves so that whoever puts
 * the routes together can add or omit them. An entry added to the array is therefore there for
 * every teacher.
 */
import { alone, framed, type RolePage } from "./role-pages";

/**
 * Passed to `framed` by pages that name no menu entry of their own, such as the lessons, the
 * search and the downloads.
 */
const NONE = "";

/**
 * Where an entry is spread into a new object, the extra field has to come after the spread: the
 * later one wins, so `menuId: "dashboard"` holds whatever `alone` returns. Creating and editing an
 * assignment are two names for one component, so a change to `CreateAssignment.svelte` reaches
 * both pages.
 */
export const teacherPages: RolePage[] = [
  framed("DASHBOARD", "dashboard", () => import("../performance/TeacherDashboard.svelte")),
  framed("SUBJECTS", NONE, () => import("../lessons/list/Subjects.svelte")),
  framed("LESSONS", NONE, () => import("../lessons/list/Lessons.svelte")),
  framed("SEARCH", NONE, () => import("../lessons/list/Search.svelte")),
  framed("CLASS_DASHBOARD", "classes", () => import("../classes/home/ClassDashboard.svelte")),
  framed(
    "CLASS_DASHBOARD_LIBRARY",
    "classes",
    () => import("../classes/feed/ContentLibrary.svelte"),
  ),
  framed("ATTENDANCE", "attendance", () => import("../classes/attendance/Attendance.svelte")),
  framed("EVENT_DETAIL", "assignments", () => import("../classes/events/EventDetails.svelte")),
  framed("ASSIGNMENTS", "assignments", () => import("../assignments/list/Assignments.svelte")),
  framed("SETTINGS", "settings", () => import("../settings/Settings.svelte")),
  framed("DOWNLOADS", NONE, () => import("../downloads/AvailableLessonsMockup.svelte")),
  {
    ...framed("NOTIFICATIONS", NONE, () => import("./notifications/Notifications.svelte")),
    keepsSelection: true,
  },
  alone("ASSIGNMENT_DETAIL", () => import("../assignments/grading/TeacherAssignmentDetail.svelte")),
  alone("ASSIGNMENTS_REPORT", () => import("../assignments/report/AssignmentUserReport.svelte")),
  alone("ASSIGNMENT_CREATE", () => import("../assignments/create/CreateAssignment.svelte")),
  alone("ASSIGNMENT_EDIT", () => import("../assignments/create/CreateAssignment.svelte")),
  alone("ATTEMPT_QUESTIONS", () => import("../assignments/report/AttemptQuestions.svelte")),
  alone("SCHEDULE_CREATE", () => import("../classes/events/CreateSchedule.svelte")),
  alone("LESSON_PLAYER", () => import("../lessons/player/LessonWindow.svelte")),
  alone("LESSON_ERROR_OFFLINE", () => import("../content/ErrorMessage.svelte")),
  alone("LESSON_REPORT", () => import("../performance/LessonReportWindow.svelte")),
  alone("LESSON_REPORT_USER", () => import("../performance/LessonUserReportWindow.svelte")),
  alone("LESSON_PERFORMANCE", () => import("../performance/LessonBasedPerformance.svelte")),
  alone("PERFORMANCE_DETAIL", () => import("../performance/TeacherPerformanceDetail.svelte")),
  alone("UNSUBSCRIBE", () => import("../public-pages/Unsubscribe.svelte")),

  // Assessments with clickers; the two pages of their own belong to the dashboard.
  {
    ...alone("CLICKER_ASSIGNMENT", () => import("../clickers/ClickerAssignment.svelte")),
    menuId: "dashboard",
  },
  {
    ...alone("SELECT_QUESTIONS", () => import("../clickers/SelectQuestions.svelte")),
    menuId: "dashboard",
  },
  alone("RESULT_SUMMARY", () => import("../clickers/AssessmentResultSummary.svelte")),
];

/** Not in the publisher's app, which begins with the dashboard. */
export const classesPage = framed(
  "CLASSES",
  "classes",
  () => import("../classes/list/MyClasses.svelte"),
);

/** Only where the institution works with assignments. */
export const assignmentReportPage = framed(
  "ASSIGNMENT_REPORT",
  "assignments",
  () => import("../assignments/report/AssignmentReport.svelte"),
);
