import { currentLanguageKey, getLang, getLangOfComputedKey } from "../../core/language";
import { userZone } from "../../core/values/time";
import type { ClassEvent } from "./class-events";

/** As the browser writes a time; it may not know how in Pashto and Dari. */
function writeTime(time: Date, form: Intl.DateTimeFormatOptions): string {
  if (currentLanguageKey() === "en") return time.toLocaleString(undefined, form);
  const parts = new Intl.DateTimeFormat("en", form).formatToParts(time);
  const texts = parts.map(({ type, value }) => {
    if (type === "weekday") return getLangOfComputedKey(value.toLowerCase());
    return type === "month" || type === "dayPeriod" ? getLangOfComputedKey(value) : value;
  });
  return texts.join("");
}

/** "Monday, January 5, 2026 4:00 PM - 5:00 PM", in the zone of the signed-in user. */
export function eventDateLine(event: ClassEvent): string {
  const { start_date, recurring_start_time, recurring_end_time } = event;
  if (!start_date || !recurring_start_time || !recurring_end_time) {
    return getLang("event_date_missing") ?? "";
  }
  const [start, end] = [recurring_start_time, recurring_end_time].map(
    (time) => new Date(`${start_date.slice(0, 10)}T${time}Z`),
  );
  if (Number.isNaN(start.getTime() + end.getTime())) return getLang("event_date_invalid") ?? "";

  const zone = { timeZone: userZone() };
  const date = {
    weekday: "long",
    day: "numeric",
    month: "long",
    year: "numeric",
    ...zone,
  } as const;
  const clock = { hour: "numeric", minute: "2-digit", hour12: true, ...zone } as const;
  const [from, to] = [start, end].map((time) => writeTime(time, clock));
  return `${writeTime(start, date)} ${from} - ${to}`;
}
