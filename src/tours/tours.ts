import { writable } from "svelte/store";
import { callWebAPI } from "../core/server/api";
import { local, persist } from "../core/persist";

declare module "../core/server/api" {
  interface Operations {
    /** The state as JSON text. */
    save_user_data: { sends: { tour_guide_json: string }; gives: unknown };
    get_tour_user_data: { sends: object; gives: { tour_guide_json: string }[] };
  }
}

export type TourStep = {
  /** From 1. */
  stepNumber: number;
  /** Of the tour. */
  title: string;
  subTitle: string;
  description: string;
  imageUrl: string;
};

/** What introduces the page at an address. */
export type PageTour = { route: string; steps: TourStep[] };

export type TourProgress = {
  route: string;
  /** The last step that was reached, from 1. */
  currentStep: number;
  totalSteps: number;
  completed: boolean;
  versionTracked?: number;
};

/** How far the user has come in the introductions to pages. */
export type TourState = {
  /** The version of the tours to which the lists belong. */
  current_app_version: number;
  showInfoModal: boolean;
  tour_tracking: TourProgress[];
  version_tracking: TourProgress[];
};

const news = (stepNumber: number, subTitle: string, description: string): TourStep => ({
  stepNumber,
  title: "What Is New on Your Dashboard",
  subTitle,
  description,
  imageUrl: "/images/tourimages/tour_img_1.png",
});

/** The tours that introduce a new version; they are shown once `version` has changed. */
export const FEATURE_CONFIG = {
  version: 4,
  features: [
    {
      route: "/teacher/dashboard",
      isFeature: 1,
      steps: [
        news(
          1,
          "Quick Actions",
          "They lead straight to a new assignment, to the work that waits for your marks " +
            "and to your classes.",
        ),
        news(
          2,
          "Assignments to Grade",
          "Every assignment shows how many learners have turned in their work and how many you have " +
            "graded.",
        ),
        news(
          3,
          "Notifications",
          "The bell tells you what has happened in your classes; a click leads you there.",
        ),
      ],
    },
  ],
};

export const tourstore = persist(
  writable<TourState>({
    current_app_version: FEATURE_CONFIG.version,
    showInfoModal: false,
    tour_tracking: [],
    version_tracking: [],
  }),
  local,
  "tourstore",
);

export function updateTourStore(fields: Partial<TourState>): void {
  tourstore.update((value) => ({ ...value, ...fields }));
}

/** Keeps what the user has seen for the other devices. */
export async function saveUserTourInfo(state: TourState): Promise<void> {
  const fields = { tour_guide_json: JSON.stringify(state) };
  await callWebAPI("save_user_data", fields).catch(console.warn);
}

/** Fetches what the user has seen on other devices. Never rejects. */
export async function getUserTourInfo(): Promise<void> {
  try {
    const { data } = await callWebAPI("get_tour_user_data");
    updateTourStore(JSON.parse(data[0].tour_guide_json));
  } catch (error) {
    console.error("The tours seen so far could not be read.", error);
  }
}
