import { type Handlers, pageOf, perPerson } from "../operation";

const PAGE_SIZE = 10;

const daysAgo = (days: number) =>
  new Date(Date.now() - days * 86_400_000).toISOString().slice(0, 19).replace("T", " ");

/** Everybody starts with the same. */
const news = perPerson(() => {
  const entry = (id: number, message: string, days: number, link: object) => ({
    users_notification_id: id,
    sender_profile_image: null,
    message,
    json_data: JSON.stringify(link),
    sent_on: daysAgo(days),
    is_read: 0,
  });
  return [
    entry(1, "<b>Farid Noori</b> posted in Science 7 A", 0, { class_id: 501, post_id: 1 }),
    entry(2, "<b>Mathematics 7 A</b> has a new assignment", 1, { class_id: 502, assignment_id: 1 }),
    entry(3, "You completed <b>Science 7 A</b>", 9, { eventItemE: "CourseCompletion" }),
  ];
});

export const handlers: Handlers = {
  notifications: ({ params, account, school }) =>
    pageOf(news(school, account), params.page, PAGE_SIZE),

  read_notifications({ params, account, school }) {
    const ids = String(params.users_notification_ids).split(",");
    for (const row of news(school, account)) {
      if (ids.includes(String(row.users_notification_id))) row.is_read = 1;
    }
  },
};
