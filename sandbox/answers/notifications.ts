import dayjs from "dayjs";
import utc from "dayjs/plugin/utc";
import { EnumAssignmentType, EnumRoles } from "../../src/core/enums";
import { getAllFirstUniqueByKey } from "../../src/core/values/lists";
import { escapeMarkup } from "../../src/core/values/markup";
import type {
  NotificationLink,
  NotificationRow,
} from "../../src/shell/notifications/notifications";
import { AUTHOR, posts, TIME } from "../assignments";
import { type Handlers, pageOf } from "../operation";
import { perPerson, type School } from "../per-school";
import { type Account, accounts } from "../people";
import { assignmentsOf } from "./assignments";
import { classesOf } from "./classes";
import { posts as classPosts } from "./discussion";
import { eventRows } from "./events";

dayjs.extend(utc);

const PAGE_SIZE = 10;
const EVERY_DAY = {
  class_id: 0,
  start_date: "",
  end_date: "",
  page: 1,
  is_calendar_view: 1,
} as const;

/** What somebody has read; before that, only what is older than a week counts as read. */
const read = perPerson(() => new Set<number>());

/** What has happened in the school, as it concerns one person; the newest first. */
function newsOf(school: School, account: Account): NotificationRow[] {
  const known = read(school, account);
  const now = dayjs.utc();
  const entry = (id: number, sent_on: dayjs.Dayjs, message: string, link: NotificationLink) => ({
    users_notification_id: id,
    sender_profile_image: null,
    message,
    json_data: JSON.stringify(link),
    sent_on: sent_on.format(TIME),
    is_read: Number(known.has(id) || now.diff(sent_on, "day") > 7),
  });

  const own = assignmentsOf(school, account, 0);
  const news = [
    entry(1, now.subtract(5, "hour"), "The science club meets on {START_DATE} at {START_TIME}", {
      assignment_type: EnumAssignmentType.EVENT,
      start_date: now.add(3, "day").format(TIME),
      start_time: "05:30:00",
    }),
  ];
  if (account.active_role === EnumRoles.LEARNER) {
    news.push(
      entry(2, now.subtract(9, "day"), "You completed <b>Mathematics 6 A</b>", {
        eventItemE: "CourseCompletion",
      }),
      ...own.map(({ entry: { id, title, start_date, due_date, assignment_type }, room }) => {
        const message = `<b>${room.subject}</b>: “${escapeMarkup(title)}” is due on {DUE_DATE}`;
        const link = { assignment_id: id, assignment_type, sender_id: AUTHOR };
        return entry(id, start_date, message, { ...link, due_date: due_date.format(TIME) });
      }),
      // Of a class that takes place again and again, the first time is news.
      ...getAllFirstUniqueByKey(eventRows(school, account, EVERY_DAY), "recurring_event_id").map(
        (row) => {
          const message = `Online class “${escapeMarkup(row.title)}” on {START_DATE} at {START_TIME}`;
          return entry(Number(row.id), dayjs.utc(row.start_date), message, {
            assignment_type: EnumAssignmentType.EVENT,
            assignment_id: row.assignment_id,
            recurring_event_id: row.recurring_event_id,
            start_date: row.due_date!,
            start_time: row.recurring_event_start_time!,
          });
        },
      ),
    );
  }
  for (const post of posts(school)) {
    const found = own.find(({ entry: { id } }) => id === post.assignment_id);
    if (!found || Number(post.receiver_id) !== account.user_id) continue;
    const { id: assignment_id, title, assignment_type } = found.entry;
    const sender = accounts(school).find(({ user_id }) => user_id === Number(post.sender_id));
    // The work of all the classmates would fill the list.
    if (!sender) continue;
    const deed =
      (post.is_submission && "handed in") ||
      (post.is_remark && "gave back") ||
      "wrote to you about";
    news.push(
      entry(
        10_000 + Number(post.id),
        dayjs.utc(post.posted_on),
        `<b>${sender.full_name}</b> ${deed} “${escapeMarkup(title)}”`,
        { assignment_id, assignment_type, sender_id: post.sender_id },
      ),
    );
  }
  for (const { id: post_id, class_id, author, created_on } of classPosts(school)) {
    const room = classesOf(school, account).find((entry) => entry.class_id === class_id);
    if (!room || author.id === account.user_id) continue;
    const message = `<b>${author.name}</b> posted in <b>${room.subject} ${room.grade}</b>`;
    news.push(entry(20_000 + post_id, dayjs.utc(created_on), message, { class_id, post_id }));
  }
  return news
    .filter(({ sent_on }) => !dayjs.utc(sent_on).isAfter(now))
    .sort((first, second) => second.sent_on.localeCompare(first.sent_on));
}

export const handlers: Handlers = {
  notifications: ({ params, account, school }) =>
    pageOf(newsOf(school, account), params.page, PAGE_SIZE),

  read_notifications({ params, account, school }) {
    const known = read(school, account);
    for (const id of params.users_notification_ids.split(",")) known.add(Number(id));
  },
};
