/*
 * Answers requests for notifications and page tours from two maps keyed by user id. The maps
 * belong to one result of `frameOperations`, so another call starts without earlier changes. A
 * user's news is made at the first request that needs it, and marking it as read changes the
 * stored entries that later pages return.
 */
import type { Operations } from "./operation";

const PAGE_SIZE = 10;

/**
 * Gives UTC as `YYYY-MM-DD HH:MM:SS`: the first 19 characters leave out the milliseconds and the
 * `Z`.
 */
const daysAgo = (days: number) =>
  new Date(Date.now() - days * 86_400_000).toISOString().slice(0, 19).replace("T", " ");

/** The news of one person; everybody starts with the same. */
function firstNews() {
  const news = (id: number, message: string, days: number, link: object) => ({
    users_notification_id: id,
    sender_profile_image: null,
    message,
    json_data: JSON.stringify(link),
    sent_on: daysAgo(days),
    is_read: 0,
  });
  return [
    news(1, "<b>Farid Noori</b> posted in Science 7 A", 0, { class_id: 501, post_id: 1 }),
    news(2, "<b>Mathematics 7 A</b> has a new assignment", 1, { class_id: 502, assignment_id: 1 }),
    news(3, "You completed <b>Science 7 A</b>", 9, { eventItemE: "CourseCompletion" }),
  ];
}

/** What the frame of a role asks for: notifications, and which page tours somebody has seen. */
export function frameOperations(): Operations {
  const news = new Map<number, ReturnType<typeof firstNews>>();
  const tours = new Map<number, string>();

  function newsOf(userId: number) {
    if (!news.has(userId)) news.set(userId, firstNews());
    return news.get(userId)!;
  }

  return {
    notifications({ params, account }) {
      const all = newsOf(account!.user_id);
      // Pages count from 1: page 1 starts at entry 0 and page 2 at entry 10, which for three
      // entries gives an empty list.
      const start = (Number(params.page) - 1) * PAGE_SIZE;
      return {
        result: all.slice(start, start + PAGE_SIZE),
        total_pages: Math.ceil(all.length / PAGE_SIZE),
      };
    },

    read_notifications({ params, account }) {
      // The ids come as one text, so `1,3` marks the first and the third entry; ids that match
      // nothing are ignored.
      const ids = String(params.users_notification_ids).split(",");
      for (const entry of newsOf(account!.user_id)) {
        if (ids.includes(String(entry.users_notification_id))) entry.is_read = 1;
      }
      return {};
    },

    save_user_data({ params, account }) {
      tours.set(account!.user_id, params.tour_guide_json);
      return {};
    },

    get_tour_user_data({ account }) {
      const tour_guide_json = tours.get(account!.user_id);
      // Without a saved tour the answer is an empty list, not a row with an empty field.
      return tour_guide_json ? [{ tour_guide_json }] : [];
    },
  };
}
