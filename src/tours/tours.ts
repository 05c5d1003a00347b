import { writable } from "svelte/store";
import { callWebAPI, replyOf } from "../core/server/api";
import { local, persist } from "../core/persist";

declare module "../core/server/api" {
  interface Operations {
    /** The state as JSON text. */
    save_user_data: { sends: { tour_guide_json: string }; gives: unknown };
    get_tour_user_data: { sends: object; gives: { tour_guide_json: string }[] };
  }
}

type TourProgress = {
  route: string;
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

const step = (stepNumber: number, title: string) => ({
  stepNumber,
  title,
  description: "Feature for step 1 of the Feature.",
  imageUrl: "../images/tourimages/tour_img_1.png",
  completed: false,
});

/** The tours that introduce a new version; they are shown once `version` has changed. */
export const FEATURE_CONFIG = {
  version: 4,
  features: [
    {
      route: "/teacher/dashboard",
      isFeature: 1,
      steps: [step(1, "Swiper title 1"), step(2, "Swiper title 2"), step(3, "Swiper title 2")],
      totalSteps: 2,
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
  await replyOf(callWebAPI("save_user_data", { tour_guide_json: JSON.stringify(state) }));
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
