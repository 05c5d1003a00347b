import { get } from "svelte/store";
import { classContext } from "../../class-list/class-list";
import { EnumAssignmentType } from "../../core/enums";
import type { Id } from "../../core/records";
import { navigate } from "../../core/router";
import { Enum_Routs } from "../../core/routes";
import { commonStore, routerStore, subjectsStore, userStore } from "../../core/stores";
import { isSameId } from "../../core/values/same-id";
import {
  convertToLocalTime,
  formatDateAccordingToTimeZone,
  formatDueDate,
} from "../../core/values/time";

declare module "../../core/server/api" {
  interface Operations {
    notifications: {
      sends: { page: number };
      gives: { result?: NotificationRow[]; total_pages: number };
    };
    read_notifications: { sends: { users_notification_ids: string }; gives: unknown };
  }
}

export type NotificationRow = {
  users_notification_id: number;
  sender_profile_image: string | null;
  /** May hold markup, and places for the dates of `json_data`. */
  message: string;
  /** A `NotificationLink` as JSON text. */
  json_data: string | null;
  sent_on: string;
  /** 0 or 1. */
  is_read: number;
};

/** What a notification is about. */
export type NotificationLink = {
  class_id?: Id;
  post_id?: Id;
  assignment_id?: Id;
  /** One of `EnumAssignmentType`. */
  assignment_type?: number;
  sender_id?: Id;
  recurring_event_id?: Id;
  start_date?: string;
  /** A UTC time of day, "HH:mm:ss". */
  start_time?: string;
  due_date?: string;
  eventItemE?: string;
};

declare module "../../core/events" {
  interface EventDetails {
    NOTIFICATION_CLICKED: { id: number; json_data: NotificationLink };
  }
}

/** A notification whose link cannot be read is about nothing, but still tells its message. */
export function linkOf({ json_data }: NotificationRow): NotificationLink {
  try {
    const link: unknown = JSON.parse(json_data ?? "");
    return typeof link === "object" && link ? link : {};
  } catch {
    return {};
  }
}

const isEvent = ({ assignment_type }: NotificationLink) =>
  Number(assignment_type ?? NaN) === EnumAssignmentType.EVENT;

/** The message with its dates in the time of the reader. */
export function messageOf(row: NotificationRow): string {
  const link = linkOf(row);
  let { message } = row;
  function fill(place: string, date: string | undefined, write: (date: string) => string) {
    let text = "";
    try {
      text = date ? write(date) : "";
    } catch {
      // The rest of the message is worth reading without a date that is none.
    }
    message = message.replace(place, () => text);
  }
  if (isEvent(link)) {
    // Both are UTC: only together do they tell the day and the hour of the reader.
    const { start_date, start_time } = link;
    const day = start_date?.slice(0, 10);
    const start = day && start_time ? `${day}T${start_time}` : start_date;
    fill("{START_DATE}", start, formatDateAccordingToTimeZone);
    fill("{START_TIME}", start_time, (time) => convertToLocalTime(time, day));
  }
  if (link.assignment_id) fill("{DUE_DATE}", link.due_date, formatDueDate);
  return message;
}

/**
 * Goes where a notification leads; says whether it leads anywhere. One that is about several things
 * ends at the last of them. `onleave` is called just before.
 */
export function openLink(link: NotificationLink, onleave?: () => void): boolean {
  const { class_id, post_id, assignment_id, eventItemE } = link;
  const home = `/${get(userStore).active_role}`;
  const addresses: string[] = [];

  if (post_id) {
    const classes = get(subjectsStore)?.assignments ?? [];
    const room = classes.find((option) => isSameId(option.class_id, class_id));
    commonStore.update((state) => ({ ...state, post_id }));
    routerStore.set({
      ...classContext(room ?? { class_id }),
      selectedTab: 0,
      isFromGotoPost: true,
    });
    addresses.push(home + Enum_Routs.CLASS_DASHBOARD.link);
  }
  if (assignment_id) {
    routerStore.set({
      back_url: home + Enum_Routs.DASHBOARD.link,
      assignment_id,
      assignment_data: {},
      user_id: link.sender_id,
      recurring_event_id: link.recurring_event_id,
    });
    const { EVENT_DETAIL, ASSIGNMENT_DETAIL } = Enum_Routs;
    addresses.push(home + (isEvent(link) ? EVENT_DETAIL : ASSIGNMENT_DETAIL).link);
  } else if (isEvent(link)) {
    addresses.push(home + Enum_Routs.ASSIGNMENTS.link);
  }
  if (eventItemE === "CourseCompletion") addresses.push(Enum_Routs.LEARNER_PERFORMANCE.link);
  if (eventItemE === "CourseCompletionCertificate") {
    addresses.push(`${home}${Enum_Routs.SETTINGS.link}?get_route=certificates`);
  }

  if (addresses.length) onleave?.();
  addresses.forEach((address) => navigate(address));
  return addresses.length > 0;
}
