import { getLang } from "../language";
import { findMaxValueObject } from "./lists";
import { checkIfNull } from "./numbers";

/** Seconds as the server reports them. */
type Seconds = number | string | null | undefined;

function split(seconds: Seconds) {
  const total = Number(seconds);
  return {
    hours: Math.floor(total / 3600),
    minutes: Math.floor((total % 3600) / 60),
    // Rounded, because the remainder of 72.3 would read 12.299999999999997.
    seconds: Number((total % 60).toFixed(6)),
  };
}

/** The parts that are above 0, each with its unit. */
function join(parts: [number, string | undefined][], separator = " "): string {
  return parts
    .filter(([count]) => count > 0)
    .map(([count, unit]) => count + (unit ?? ""))
    .join(separator);
}

/** "1h 2m 5s". 59.6 seconds are "60s": only the seconds are rounded. */
export function convertSecondsToMinutes<Fallback>(seconds: Seconds, fallback: Fallback) {
  if (!Number(seconds)) return fallback;
  const time = split(seconds);
  return join([
    [time.hours, "h"],
    [time.minutes, "m"],
    [Math.round(time.seconds), "s"],
  ]);
}

/** "62m, 5s": whole hours count as minutes. */
export function convertSecondsToMinutesAndSeconds<Fallback>(seconds: Seconds, fallback: Fallback) {
  if (!Number(seconds)) return fallback;
  const time = split(seconds);
  return join(
    [
      [time.hours * 60 + time.minutes, "m"],
      [time.seconds, "s"],
    ],
    ", ",
  );
}

/** "2h 5m"; seconds are shown only under a minute. */
export function convertSecondsToTime<Fallback>(seconds: Seconds, fallback: Fallback) {
  if (!Number(seconds)) return fallback;
  const time = split(seconds);
  const minutes = join([
    [time.hours, "h"],
    [time.minutes, "m"],
  ]);
  return minutes || `${time.seconds}s`;
}

/** "1 hr 2 min 5 sec" in the interface language. */
export function formatTime(seconds: Seconds): string {
  const time = split(seconds);
  return join([
    [time.hours, ` ${getLang("hr")}`],
    [time.minutes, ` ${getLang("min")}`],
    [time.seconds, ` ${getLang("sec")}`],
  ]);
}

export function verifyTimeInSeconds(seconds: Seconds): string {
  return checkIfNull(seconds, null) === null ? "N/A" : convertSecondsToMinutes(seconds, "0s");
}

// Charts of time spent: the longest bar decides the unit of all

type ChartUnit = "h" | "m" | "s";

export function isValueGreaterThanThreshold(
  rows: { total_time_spent_in_seconds?: Seconds }[],
): ChartUnit {
  const longest = Number(
    findMaxValueObject(rows, "total_time_spent_in_seconds")?.total_time_spent_in_seconds,
  );
  if (longest >= 3600) return "h";
  return longest >= 60 ? "m" : "s";
}

/** A bar's value in the chart's unit; an empty bar has none, except in hours. */
export function convertTime(seconds: Seconds, unit: ChartUnit): string | number | undefined {
  const total = Number(seconds);
  if (unit === "h") return (total / 3600).toFixed(2);
  if (unit === "m") {
    const minutes = ((total % 3600) / 60).toFixed(2);
    return Number(minutes) > 0 ? minutes : undefined;
  }
  if (unit === "s" && total % 3600 < 60) return split(seconds).seconds || undefined;
}
