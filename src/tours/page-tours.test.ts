/*
 * Runs the tour functions against the real shared store and replaces only the server request. Each
 * test sets the store with start, reads the offered steps through titles, and moves a tour on with
 * followTour. The order of calls matters, since both reading steps and noting progress can change
 * the store for what comes after.
 */
import { get } from "svelte/store";
import { beforeEach, expect, test, vi } from "vitest";
import { API_SERVICE } from "../core/server/service";
import { setUserStore } from "../core/stores";
import { followTour, getTourSteps } from "./page-tours";
import { FEATURE_CONFIG, type TourState, tourstore } from "./tours";

const NEW = FEATURE_CONFIG.version;
const request = vi.spyOn(API_SERVICE, "request");

/**
 * The given lists are spread last and so replace the empty ones; everything else is reset, because
 * the store outlives a single test.
 */
function start(current_app_version: number, lists: Partial<TourState> = {}) {
  const nothing = { showInfoModal: false, tour_tracking: [], version_tracking: [] };
  tourstore.set({ current_app_version, ...nothing, ...lists });
}

const titles = (route: string) => getTourSteps(route).map(({ subTitle }) => subTitle);

beforeEach(() => {
  // mockReset also drops the prepared answer, so it has to be set again each time.
  request.mockReset().mockResolvedValue({ error_code: 0, data: {} as never });
  setUserStore({ auth_token: "token" });
});

test("the tour of an address is shown until it has been seen, and the server knows", () => {
  start(NEW);
  expect(titles("/learner/classes")).toEqual([]);
  expect(titles("/learner/dashboard")).toEqual(["Your Personalized Learning Hub"]);

  const tour = followTour("/learner/dashboard");
  tour.end();
  // The second end finds step 1 already noted and returns early, hence the single request below.
  tour.end();
  expect(titles("/learner/dashboard")).toEqual([]);
  expect(titles("/teacher/dashboard")).toHaveLength(1);
  const progress = { route: "/learner/dashboard", currentStep: 1, totalSteps: 1, completed: true };
  expect(get(tourstore).tour_tracking).toEqual([progress]);
  expect(request).toHaveBeenCalledOnce();
  const { tour_guide_json } = request.mock.calls[0][0].params as { tour_guide_json: string };
  expect(JSON.parse(tour_guide_json)).toEqual(get(tourstore));
});

test("a teacher sees the news of a version first, then the other tours as they stood", () => {
  const seen = { route: "/teacher/dashboard", currentStep: 1, totalSteps: 1, completed: true };
  start(NEW - 1, {
    tour_tracking: [seen],
    version_tracking: [{ ...seen, versionTracked: NEW - 1 }],
  });
  // While the version differs, only the news counts for teachers, and it has no tour for this
  // address.
  expect(titles("/teacher/assignments")).toEqual([]);
  // Learners have no news, which must not cost them their tours.
  expect(titles("/learner/assignments")).toHaveLength(1);
  // Progress noted for version NEW - 1 does not hide the three new steps.
  expect(titles("/teacher/dashboard")).toHaveLength(3);

  const tour = followTour("/teacher/dashboard");
  tour.reach(2);
  const progress = { route: "/teacher/dashboard", totalSteps: 3, versionTracked: NEW };
  expect(get(tourstore)).toMatchObject({
    current_app_version: NEW,
    version_tracking: [{ ...progress, currentStep: 2, completed: false }],
  });
  // The first note has already raised the stored version, yet this tour keeps writing to
  // version_tracking because followTour chose its list once.
  tour.end();
  expect(get(tourstore)).toMatchObject({
    tour_tracking: [seen],
    version_tracking: [{ ...progress, currentStep: 3, completed: true }],
  });
  // With the news over, the ordinary list decides again, and there this address was seen before
  // the update.
  expect(titles("/teacher/dashboard")).toEqual([]);
  expect(titles("/teacher/assignments")).toHaveLength(1);
});

test("a tour that a sign-out ended leaves nothing behind", () => {
  start(NEW);
  const tour = followTour("/learner/dashboard");
  // Progress is noted only while there is an auth_token, so the late end must change neither store
  // nor server.
  setUserStore({});
  tour.end();
  expect(get(tourstore).tour_tracking).toEqual([]);
  expect(request).not.toHaveBeenCalled();
});
