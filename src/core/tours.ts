import { writable } from "svelte/store";
import { callWebAPI } from "./api";
import { local, persist } from "./persist";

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

export const tourstore = persist(
  writable<TourState>({
    current_app_version: 4,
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

/** Fetches what the user has seen on other devices. Never rejects. */
export async function getUserTourInfo(): Promise<void> {
  try {
    const { data } = await callWebAPI<{ tour_guide_json: string }[]>("get_tour_user_data");
    updateTourStore(JSON.parse(data[0].tour_guide_json));
  } catch (error) {
    console.error("The tours seen so far could not be read.", error);
  }
}
