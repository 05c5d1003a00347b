import dayjs from "dayjs";
import { momentOf } from "../../assignments/date-texts";
import { EnumRepeatType } from "../../choices/administration";
import { INPUT_CHANGE, type UiEvent } from "../../core/events";
import type { ClassRecord, Id } from "../../core/records";
import { ClassLearners } from "../../class-list/class-learners.svelte";
import type { ClassEventRecord } from "./class-events";

const { Daily, Weekly, Custom, NoRepeat } = EnumRepeatType;

const DAY = "YYYY-MM-DD";

export const WEEKDAYS = [
  "Monday",
  "Tuesday",
  "Wednesday",
  "Thursday",
  "Friday",
  "Saturday",
  "Sunday",
];

/** A time of day, such as "1:30 PM", on a day: clocks are changed between some of them. */
const momentOn = (day: string, time: string) => momentOf(`${day} ${time}`);
const today = (time: string) => momentOn(dayjs().format(DAY), time);

/** The school reads days and times together, as UTC: some days are others there. */
const shiftDate = (date: string, days: number) => dayjs(date).add(days, "day").format(DAY);
const shiftWeekday = (day: string, days: number) =>
  WEEKDAYS[(WEEKDAYS.indexOf(day) + days + WEEKDAYS.length) % WEEKDAYS.length];

/** The Sunday that ends the last of some weeks. */
function lastDay(start_date: string, weeks: number): string {
  const day = dayjs(start_date).add(weeks - 1, "week");
  return day.add((7 - day.day()) % 7, "day").format(DAY);
}

/**
 * The first week is one with a class in it: of Tuesdays from a Thursday on, none is left in that of
 * the first day.
 */
function firstDay(start_date: string, days_of_week: string[]): string {
  const start = dayjs(start_date);
  const today = start.day() || WEEKDAYS.length;
  const days = days_of_week.map((day) => WEEKDAYS.indexOf(day) + 1);
  if (days.some((day) => day >= today)) return start_date;
  return start.add(WEEKDAYS.length - today + Math.min(...days), "day").format(DAY);
}

/** Whoever is to come is chosen anew, as for a half-written assignment. */
const KEPT = [
  "title",
  "event_url",
  "description",
  "start_date",
  "start_time",
  "end_time",
  "frequency",
  "total_recurring_weeks",
  "days_of_week",
  "custom_dates",
] as const;
export type ScheduleDraft = Pick<ScheduleForm, (typeof KEPT)[number]>;

/** What a teacher says of an online class. */
export class ScheduleForm {
  title = $state("");
  event_url = $state("");
  description = $state("");
  start_date = $state(dayjs().format(DAY));
  start_time = $state("11:00 AM");
  end_time = $state("12:00 PM");
  /** One of `EnumRepeatType`. */
  frequency = $state<number>(NoRepeat);
  total_recurring_weeks = $state(1);
  days_of_week = $state.raw<string[]>([]);
  custom_dates = $state.raw<string[]>([]);

  /** All that the teacher has. */
  rooms = $state.raw<ClassRecord[]>([]);
  class_id = $state<Id>();
  readonly learners = new ClassLearners();

  readonly isValid = $derived(
    [this.title, this.event_url, this.start_date, this.learners.chosen].every((text) =>
      text.trim(),
    ) &&
      (this.frequency === NoRepeat || this.custom_dates.length + this.days_of_week.length > 0),
  );

  /** Nothing until somebody has written something. */
  get draft(): ScheduleDraft | undefined {
    if (!this.title && !this.event_url && !this.description) return;
    return Object.fromEntries(KEPT.map((name) => [name, this[name]])) as ScheduleDraft;
  }

  /** Goes on with what was written before, without the days that are over since. */
  takeUp(draft: ScheduleDraft) {
    const today = dayjs().format(DAY);
    Object.assign(this, draft);
    if (this.start_date < today) this.start_date = today;
    this.custom_dates = this.custom_dates.filter((day) => day >= today);
  }

  handleChange = ({ name, detail }: UiEvent) => {
    if (name !== INPUT_CHANGE) return;
    this[detail.name as "title" | "event_url" | "description" | "start_date"] = String(detail.v);
  };

  chooseClass(class_id: Id) {
    this.class_id = class_id;
    void this.learners.load(class_id);
  }

  /** A class doesn't end before it begins. */
  chooseTime(which: "start_time" | "end_time", time: string) {
    this[which] = time;
    if (today(this.end_time).isBefore(today(this.start_time))) this.end_time = this.start_time;
  }

  chooseFrequency(frequency: number) {
    this.frequency = frequency;
    if (frequency === Daily) this.days_of_week = WEEKDAYS;
    if (frequency === Custom) this.days_of_week = [];
    else this.custom_dates = [];
  }

  /** A class of every day is one of seven days a week. */
  toggleDay(day: string) {
    const others = this.days_of_week.filter((chosen) => chosen !== day);
    const isChosen = others.length < this.days_of_week.length;
    this.days_of_week = isChosen ? others : [...others, day];
    this.frequency = this.days_of_week.length === WEEKDAYS.length ? Daily : Weekly;
  }

  toRecord(): ClassEventRecord {
    const { title, description, event_url, frequency, total_recurring_weeks } = this;
    const isWeekly = frequency === Weekly;
    const start_date = isWeekly ? firstDay(this.start_date, this.days_of_week) : this.start_date;
    const first = [...this.custom_dates].sort()[0] ?? start_date;
    const [begin, end] = [this.start_time, this.end_time].map((time) =>
      momentOn(first, time).utc(),
    );
    const shift = dayjs(begin.format(DAY)).diff(first, "day");
    return {
      class_ids: String(this.class_id),
      ...{ title, description, event_url, start_date: shiftDate(start_date, shift) },
      end_date: shiftDate(lastDay(start_date, total_recurring_weeks), shift),
      start_time: begin.format("HH:mm:ss"),
      end_time: end.format("HH:mm:ss"),
      total_recurring_weeks: [Daily, Weekly].some((one) => one === frequency)
        ? total_recurring_weeks
        : 0,
      recurrance_type: frequency,
      custom_dates: this.custom_dates.map((date) => shiftDate(date, shift)),
      days_of_week: isWeekly ? this.days_of_week.map((day) => shiftWeekday(day, shift)) : [],
      user_ids: this.learners.user_ids,
    };
  }
}
