import { alone, framed, type RolePage } from "./role-pages";

const NONE = "";

export const learnerPages: RolePage[] = [
  framed("DASHBOARD", "dashboard", () => import("../performance/LearnerDashboard.svelte")),
  framed("CLASSES", "classes", () => import("../classes/list/MyClasses.svelte")),
  framed("CLASS_DASHBOARD", "classes", () => import("../classes/home/ClassDashboard.svelte")),
  framed(
    "CLASS_DASHBOARD_LIBRARY",
    "classes",
    () => import("../classes/feed/ContentLibrary.svelte"),
  ),
  framed("LESSONS", NONE, () => import("../lessons/list/Lessons.svelte")),
  framed("SEARCH", NONE, () => import("../lessons/list/Search.svelte")),
  framed("ASSIGNMENTS", "assignments", () => import("../assignments/list/Assignments.svelte")),
  framed("EVENT_DETAIL", "assignments", () => import("../classes/events/EventDetails.svelte")),
  framed("PERFORMANCE", "performance", () => import("../performance/Performance.svelte")),
  framed("SETTINGS", "settings", () => import("../settings/Settings.svelte")),
  framed("NOTIFICATIONS", NONE, () => import("./notifications/Notifications.svelte")),
  {
    ...framed("DOWNLOADS", NONE, () => import("../downloads/LearnerDownloadModal.svelte")),
    isMenuHidden: true,
  },
  {
    ...framed("DELETE_CONTENT", NONE, () => import("../downloads/DeleteContent.svelte")),
    isMenuHidden: true,
  },
  alone("LESSON_PLAYER", () => import("../lessons/player/LessonWindow.svelte")),
  alone("LESSON_ERROR_OFFLINE", () => import("../content/ErrorMessage.svelte")),
  alone("UNSUBSCRIBE", () => import("../public-pages/Unsubscribe.svelte")),

  // The entrance-exam edition
  framed(
    "LEARNER_TOLLAN_SIMULATION",
    "tollan_tests",
    () => import("../entrance-tests/TollanTests.svelte"),
  ),
  framed(
    "LEARNER_TOLLAN_SIMULATION_TESTS",
    "tollan_tests",
    () => import("../entrance-tests/TollanTestsForms.svelte"),
  ),
  framed(
    "LEARNER_TOLLAN_SIMULATION_TESTS_INSTRUCTIONS",
    "tollan_tests",
    () => import("../entrance-tests/TestInstructions.svelte"),
  ),
  framed(
    "LEARNER_TOLLAN_SIMULATION_TESTS_LOADING",
    "tollan_tests",
    () => import("../entrance-tests/GenerateTestLoading.svelte"),
  ),
  alone("/tollan/tests/player", () => import("../entrance-tests/TollanTestPlayer.svelte")),
  alone("TOLLAN_TESTS_RESULT", () => import("../entrance-tests/TestResults.svelte")),
  alone("TOLLAN_QUESTIONS_REPORT", () => import("../entrance-tests/TollanQuestionsReport.svelte")),
];

/** Only where the institution works with assignments. */
export const learnerAssignmentPages: RolePage[] = [
  framed(
    "ASSIGNMENT_REPORT",
    "assignments",
    () => import("../assignments/report/AssignmentReport.svelte"),
  ),
  framed(
    "ASSIGNMENT_DETAIL",
    "assignments",
    () => import("../assignments/learner/LearnerAssignmentDetail.svelte"),
  ),
];
