/*
 * Keeps the latest tour text of each person, per school, and returns it in a list of one, or an
 * empty list if there is none.
 */
import type { Handlers } from "../operation";
import { perSchool } from "../per-school";

/** The page tours that somebody has seen. */
const tours = perSchool(() => new Map<number, string>());

export const handlers: Handlers = {
  save_user_data({ params, account, school }) {
    tours(school).set(account.user_id, params.tour_guide_json);
  },

  get_tour_user_data({ account, school }) {
    const tour_guide_json = tours(school).get(account.user_id);
    return tour_guide_json ? [{ tour_guide_json }] : [];
  },
};
