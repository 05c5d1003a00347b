import { get } from "svelte/store";
import { userStore } from "../core/stores";
import { newestBy } from "../core/values/lists";
import {
  FEATURE_CONFIG,
  type PageTour,
  saveUserTourInfo,
  type TourProgress,
  type TourStep,
  tourstore,
  updateTourStore,
} from "./tours";

type Texts = [title: string, subTitle: string, description: string];

const ASSIGNMENTS: Texts = [
  "Assignment View",
  "Manage Your Assignments and Track Progress",
  "See what is coming up, what you are working on and what you have completed, with your grades " +
    "and your teacher's feedback.",
];
const GIVEN_ASSIGNMENTS: Texts = [
  "Assignment View",
  "Manage and Track Student Assignments",
  "See what you have scheduled and who has turned in work, and answer while it is still fresh.",
];

/** A tour of one step; its picture has the number in the folder of the role. */
function tour(route: string, picture: number, [title, subTitle, description]: Texts): PageTour {
  const [, role] = route.split("/");
  const imageUrl = `/images/tourimages/${role}/s${picture}.png`;
  return { route, steps: [{ stepNumber: 1, title, subTitle, description, imageUrl }] };
}

/** What introduces each page to whoever opens it for the first time. */
export const tourSteps = [
  tour("/learner/dashboard", 1, [
    "Welcome to Your Dashboard",
    "Your Personalized Learning Hub",
    "All your learning tools are in one place: what to learn next, what is due, and how active " +
      "you have been.",
  ]),
  tour("/learner/class/dashboard/discussion", 5, [
    "Discussion Hub",
    "Connect, Share, and Learn Together",
    "Talk about lessons and assignments with your classmates and your teacher.",
  ]),
  tour("/learner/class/dashboard/lessons", 3, [
    "Lesson Listings",
    "Explore Lessons and Enhance Your Learning",
    "Find every lesson of the class here, and learn with videos, games and assessments.",
  ]),
  tour("/learner/class/dashboard/assignments", 2, ASSIGNMENTS),
  tour("/learner/assignments", 2, ASSIGNMENTS),
  tour("/learner/performance", 4, [
    "My Performance",
    "Track Your Progress & Improve with Insights",
    "Your reports show how far you have come and what needs more work, so that you can set your " +
      "next goal.",
  ]),
  tour("/learner/assignments/report", 6, [
    "Assignment Report",
    "Gain Valuable Insights into Your Assignment Performance",
    "Follow your progress, look at each piece of work again, and see where you can do better.",
  ]),
  tour("/teacher/dashboard", 1, [
    "Welcome to Your Dashboard",
    "Your Personalized Learning Hub",
    "All your teaching tools are in one place: your classes, how your learners are doing, and the " +
      "way to a new assignment.",
  ]),
  tour("/teacher/assignments", 2, GIVEN_ASSIGNMENTS),
  // The page of the authoring site
  tour("/teacher/cms", 4, [
    "Create and Add Content",
    "Build Engaging Learning Experiences",
    "Make learning objects of your own from games, quizzes, videos and documents.",
  ]),
  tour("/teacher/assignments/create", 7, [
    "Assignment Creation",
    "Empower Student Learning with Custom Assignments",
    "Write the instructions, set the deadline, and choose the classes or students it is for.",
  ]),
  tour("/teacher/assignments/report", 9, [
    "Assignment Report",
    "Gain Actionable Insights with Assignment Reports",
    "See how many have turned in their work and how far they are, and open what each of them did.",
  ]),
  tour("/teacher/class/dashboard/discussion", 6, [
    "Discussion Feed",
    "Foster Engagement Through Discussions",
    "Talk with the whole class: share news, ask questions and answer those of your learners.",
  ]),
  tour("/teacher/class/dashboard/assignments", 2, GIVEN_ASSIGNMENTS),
  tour("/teacher/class/dashboard/lessons", 5, [
    "Lesson Listings",
    "Explore Lesson Topics to Assign",
    "Look through the lessons of the class, and assign a whole lesson or some of its content.",
  ]),
  tour("/teacher/class/dashboard/performance", 3, [
    "Class Performance",
    "Track and Analyze Student Progress",
    "See how the class is doing, who is ahead and who needs your support.",
  ]),
  tour("/teacher/class/dashboard/learners", 8, [
    "Learner Tab",
    "Gain comprehensive insights into learner performance",
    "Compare the results of your learners, export a report, and help each of them in person.",
  ]),
];

const roleOf = (route: string) => route.split("/")[1];

/**
 * What counts for an address now. After a change of the version that is, for roles that have some, the
 * tours of its news, until one of them has been seen.
 */
function chosenTours(route: string) {
  const { current_app_version } = get(tourstore);
  const isNews =
    current_app_version !== FEATURE_CONFIG.version &&
    FEATURE_CONFIG.features.some((tour) => roleOf(tour.route) === roleOf(route));
  const tours: PageTour[] = isNews ? FEATURE_CONFIG.features : tourSteps;
  return {
    isNews,
    /** What was seen of an earlier version's news says nothing about these. */
    isOutdated: isNews && current_app_version !== undefined,
    steps: tours.find((tour) => tour.route === route)?.steps ?? [],
  };
}

type ListName = "version_tracking" | "tour_tracking";

const progressOf = (route: string, list: ListName) =>
  get(tourstore)[list]?.find((entry) => entry.route === route);

/** The steps to show at an address now; none when it has no tour or the tour has been seen. */
export function getTourSteps(route: string): TourStep[] {
  const { isNews, isOutdated, steps } = chosenTours(route);
  if (isOutdated) {
    updateTourStore({ version_tracking: [] });
    return steps;
  }
  const progress = progressOf(route, isNews ? "version_tracking" : "tour_tracking");
  const isSeen = progress && progress.currentStep >= progress.totalSteps;
  return isSeen && (progress.completed || !isNews) ? [] : steps;
}

/** Notes how far the tour of an address is seen, here and for the user's other devices. */
export function followTour(route: string) {
  // Chosen once: the first note ends the time of the news.
  const { isNews, steps } = chosenTours(route);
  const list = isNews ? "version_tracking" : "tour_tracking";
  const totalSteps = steps.length;

  function reach(currentStep: number) {
    const isSignedIn = Boolean(get(userStore).auth_token);
    if (!isSignedIn || progressOf(route, list)?.currentStep === currentStep) return;
    const progress: TourProgress = {
      route,
      currentStep,
      totalSteps,
      completed: currentStep >= totalSteps,
      ...(isNews && { versionTracked: FEATURE_CONFIG.version }),
    };
    updateTourStore({
      [list]: newestBy("route", [...(get(tourstore)[list] ?? []), progress]),
      ...(isNews && { current_app_version: FEATURE_CONFIG.version }),
    });
    void saveUserTourInfo(get(tourstore));
  }

  return {
    /** From 1; the step with which the tour goes on. */
    start: progressOf(route, list)?.currentStep ?? 1,
    reach,
    end: () => reach(totalSteps),
  };
}
