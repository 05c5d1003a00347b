import type { Id } from "../../core/records";

/** An online class as a teacher schedules it; the server turns it into dated occurrences. */
export type ClassEventRecord = {
  /** Joined by commas. */
  class_ids: string;
  title: string;
  description: string;
  /** Days; the last is the Sunday that ends the last week. */
  start_date: string;
  end_date: string;
  /** UTC times of day. */
  start_time: string;
  end_time: string;
  /** 0 unless it comes again every week or day. */
  total_recurring_weeks: number;
  /** Where the class meets. */
  event_url: string;
  /** One of `EnumRepeatType`. */
  recurrance_type: number;
  custom_dates: string[];
  /** English names; only for an event that comes again on some days of the week. */
  days_of_week: string[];
  /** Joined by commas. */
  user_ids?: string;
};

/** One occurrence; nothing in it when the server knows none. */
export type ClassEvent = {
  title?: string;
  description?: string | null;
  event_url?: string;
  start_date?: string | null;
  /** UTC times of day. */
  recurring_start_time?: string | null;
  recurring_end_time?: string | null;
};

declare module "../../core/server/api" {
  interface Operations {
    create_schedule: { sends: ClassEventRecord; gives: unknown };
    event_details: { sends: { recurring_event_id: Id; assignment_id: Id }; gives: ClassEvent };
    /** With all its occurrences. */
    delete_event: { sends: { recurring_event_id: Id }; gives: unknown };
  }
}
