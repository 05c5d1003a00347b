import dayjs from "dayjs";
import utc from "dayjs/plugin/utc";
import { get } from "svelte/store";
import { currentLanguageKey, getLang, getLangOfComputedKey } from "../language";
import { checkIfNull } from "./numbers";
import { userStore } from "../stores";
import { showToast } from "../toast";

dayjs.extend(utc);

/** Texts without a zone mark are read as the function says: as UTC or as the device's time. */
type DateInput = dayjs.ConfigType;
type TimeUnit = dayjs.OpUnitType;

const DATE = "YYYY-MM-DD";
const DATE_AND_TIME = "YYYY-MM-DDTHH:mm:ss";

// A missing date is no date; the library would take it for this moment.
const fromLocal = (date: DateInput) => dayjs(date ?? null);
const fromUTC = (date: DateInput) => dayjs.utc(date ?? null).local();

// Now

/** Asked for whenever it is needed: a program left open overnight is in another day. */
export const currentUTCDate = () => dayjs.utc().format(DATE);

export const getCurrentDateAndTime = () => dayjs().format(DATE_AND_TIME);
export const getUTCSyncDate = () => dayjs.utc().format(DATE_AND_TIME);
export const getCurrentYearAndMonth = () => dayjs().format("YYYY-MM");
export const getCurrentYear = () => dayjs().year();

/** The UTC date that many units ago; options write the unit as "days" or "Months". */
export function getLastDate(count: number | string, unit: string): string {
  return dayjs
    .utc()
    .subtract(Number(count), unit as dayjs.ManipulateType)
    .format(DATE);
}

// Times as texts

/** The time of day, with "AM" or "PM" in the interface language. */
function clock(time: dayjs.Dayjs, pattern: "h:mm" | "hh:mm"): string {
  return time.isValid()
    ? `${time.format(pattern)} ${getLangOfComputedKey(time.format("A"))}`
    : time.format();
}

function relativeDay(day: dayjs.Dayjs): string | undefined {
  const today = dayjs();
  if (day.isSame(today, "day")) return getLang("today");
  if (day.isSame(today.add(1, "day"), "day")) return getLang("tomorrow");
  if (day.isSame(today.subtract(1, "day"), "day")) return getLang("yesterday");
}

/**
 * A UTC time as local date and time. Yesterday, today and tomorrow are named, in lower case for
 * "default_small"; any other mode writes every date as digits.
 */
export function getLocalDateObject(
  date: DateInput,
  mode = "default",
): { date: string; time: string } {
  const local = fromUTC(date);
  const name = mode.startsWith("default") ? relativeDay(local) : undefined;
  return {
    date: (mode === "default_small" ? name?.toLowerCase() : name) ?? local.format("DD/MM/YYYY"),
    time: clock(local, "hh:mm"),
  };
}

/** The same in one line: "Today, 03:00 PM" */
export function localMoment(moment: DateInput, mode?: string): string {
  const { date, time } = getLocalDateObject(moment, mode);
  return `${date}, ${time}`;
}

export function verifyDateString(date: string | null | undefined): string {
  return checkIfNull(date, "") ? getLocalDateObject(date).date : "N/A";
}

const mediumDate = (date: dayjs.Dayjs) => date.format("MMM D, YYYY");

export function getCurrentDate(date: DateInput) {
  const day = fromLocal(date);
  return {
    dayNum: day.format("D"),
    day: day.format("ddd"),
    date: mediumDate(day),
    isToday: mediumDate(day) === mediumDate(dayjs()),
  };
}

export const getDayNameFromDate = (date: DateInput) => fromLocal(date).format("dddd");
export const formatDateTime = (date: DateInput) => fromUTC(date).format("MMM D, YY h:mm A");
export const formatDueDate = (date: DateInput) => fromUTC(date).format("DD/MM/YYYY, hh:mm: A");
export const formateToDate = (date: DateInput) => fromUTC(date).format("M/D/YYYY");
export const formateDateAndTime = (date: DateInput) => fromUTC(date).format("YYYY-MM-DD HH:mm");

function withSuffix(day: number): string {
  const suffix = day >= 4 && day <= 20 ? undefined : { 1: "st", 2: "nd", 3: "rd" }[day % 10];
  return day + (suffix ?? "th");
}

/** "January 21st, 2024" */
export function formatDate(date: DateInput): string {
  const day = fromUTC(date);
  return day.isValid()
    ? `${day.format("MMMM")} ${withSuffix(day.date())}, ${day.year()}`
    : day.format();
}

// Times in the zone of the signed-in user

/** Some records hold a name that the device does not know: there its own zone counts. */
export function userZone(): string | undefined {
  const timeZone = get(userStore).time_zone || undefined;
  try {
    new Intl.DateTimeFormat(undefined, { timeZone });
    return timeZone;
  } catch {
    return undefined;
  }
}

/** A UTC time of day, "HH:mm:ss", as the user's clock shows it on a day, or today. */
export function convertToLocalTime(time: string, day = dayjs.utc().format(DATE)): string {
  return new Date(`${day}T${time}Z`).toLocaleTimeString(undefined, {
    hour: "numeric",
    minute: "2-digit",
    hour12: true,
    timeZone: userZone(),
  });
}

/** "5 January" */
export function formatDateAccordingToTimeZone(date: DateInput): string {
  const time = fromUTC(date);
  if (!time.isValid()) throw new Error("Invalid date format");
  return time
    .toDate()
    .toLocaleDateString("en-GB", { day: "numeric", month: "long", timeZone: userZone() });
}

// Steps and differences

/** The same time one day later or earlier, as ISO text with the device's offset. */
export function changeDate(forward: boolean, date: DateInput): string {
  return fromLocal(date)
    .add(forward ? 1 : -1, "day")
    .format();
}

/** One option for each month that has begun between the start's month and the end. */
export function getMonthsWithYear(
  start: DateInput,
  end: DateInput,
): { label: string; value: string }[] {
  const months = [];
  const last = fromLocal(end).endOf("month").valueOf();
  for (let month = fromLocal(start).date(1); month.valueOf() <= last; month = month.add(1, "month"))
    months.push({
      // A device in Dari would name the months of another calendar.
      label: `${getLangOfComputedKey(month.format("MMMM"))} ${month.format("YY")}`,
      value: month.format(DATE_AND_TIME),
    });
  return months;
}

/** The earliest `start_date`; a day far in the future when no row has one. */
export function getMinimumDateFromArray(rows: { start_date?: string | null }[]): string {
  const dates = rows.map((row) => row.start_date).filter((date) => typeof date === "string");
  return dates.sort()[0] ?? dayjs("9999-12-31T00:00:00Z").format(DATE_AND_TIME);
}

/** Whole units from the first date to the second; NaN when either is no date. */
export function differenceInDates(from: DateInput, to: DateInput, unit: TimeUnit = "day"): number {
  return fromLocal(to).diff(fromLocal(from), unit);
}

const DURATION_PARTS = ["years", "months", "days", "hours", "minutes", "seconds"] as const;
export type Duration = Record<(typeof DURATION_PARTS)[number], number>;

/** The time since a UTC time. A device whose clock is behind sees no time passed, not less. */
export function getDuration(date: DateInput): Duration {
  const now = dayjs();
  let rest = fromUTC(date);
  if (rest.isAfter(now)) rest = now;
  const parts = DURATION_PARTS.map((unit) => {
    const count = now.diff(rest, unit);
    rest = rest.add(count, unit);
    return [unit, count];
  });
  return Object.fromEntries(parts);
}

/** Puts the month's name, a date text's second word, into the interface language. */
export function DateLanguageChange(text: string): string {
  const words = text.split(" ");
  words[1] = getLangOfComputedKey(words[1]) ?? "";
  return words.join(" ");
}

/** How long ago a UTC time was; from a day on, its date: "5th January at 3:04 PM". */
export function getDifferenceInDurationTime(
  { years, months, days, hours, minutes }: Omit<Duration, "seconds">,
  date: DateInput,
): string {
  if (years > 0 || months > 0 || days > 0) {
    const time = fromUTC(date);
    const day = currentLanguageKey() === "en" ? withSuffix(time.date()) : time.date();
    return DateLanguageChange(
      `${day} ${time.format("MMMM")} ${getLang("at")} ${clock(time, "h:mm")}`,
    );
  }
  if (hours > 1) return `${hours} ${getLang("hrs_ago")}`;
  if (hours === 1) return `1 ${getLang("hr_ago")}`;
  if (minutes === 1) return `1 ${getLang("min_ago")}`;
  if (minutes === 0) return getLang("Just_now") ?? "";
  return minutes < 60 ? `${minutes} ${getLang("mins_ago")}` : "";
}

/** Whether a UTC time has come, to the second; never for a missing one. */
export const hasCome = (date: DateInput): boolean => fromUTC(date).valueOf() <= Date.now();

/** True for a date that lies ahead, whatever the name says: its pages rely on it. */
export function isTimePast(date: string | number | Date | null | undefined): boolean {
  return new Date(date ?? NaN).getTime() > Date.now();
}

/** Whether two times lie 5 minutes or more apart, either way. */
export function isTimeDifferenceGreaterThanEqual5Minutes(
  first: DateInput,
  second: DateInput,
): boolean {
  return Math.abs(dayjs(first).diff(second, "minute", true)) >= 5;
}

/** Whether a chosen range is over and in order; tells the user what is wrong with it. */
export function checkDateValidity(start: DateInput, end: DateInput): boolean {
  const [from, to] = [fromLocal(start), fromLocal(end)];
  // West of Greenwich the pages' own default end, the UTC date, may be tomorrow already.
  const now = Math.max(Date.now(), dayjs(currentUTCDate()).valueOf());
  const fault =
    (from.valueOf() > now && "startdate_larger_then_currentdate") ||
    (to.valueOf() > now && "enddate_larger_then_currentdate") ||
    (from.isAfter(to) && "startdate_larger_then_enddate");
  if (fault) showToast(getLang(fault));
  return !fault;
}
