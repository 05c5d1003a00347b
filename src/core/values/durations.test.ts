/*
 * Runs the same times through the formatters side by side, since they differ in rounding, in units
 * and in what they make of zero. Charts are checked in two steps: the longest bar picks the unit,
 * which then converts all the bars.
 */
import { expect, test } from "vitest";
import {
  convertSecondsToMinutes,
  convertSecondsToMinutesAndSeconds,
  convertSecondsToTime,
  convertTime,
  formatTime,
  isValueGreaterThanThreshold,
  verifyTimeInSeconds,
} from "./durations";
import { provideTexts } from "../language";

// `formatTime` takes its unit words from the language texts, so they must be there before it runs.
provideTexts("en", { hr: "hr", min: "min", sec: "sec" }, async () => ({}));

// 0.4 is not zero, so no fallback is used, yet it rounds to 0 and `join` drops it, which leaves
// "". In 119.6 the rounded 60 seconds are not carried into the minutes.
test.each([
  // seconds, minutes format, minutes and seconds, time, words
  [3725, "1h 2m 5s", "62m, 5s", "1h 2m", "1 hr 2 min 5 sec"],
  [3600, "1h", "60m", "1h", "1 hr"],
  [3605, "1h 5s", "60m, 5s", "1h", "1 hr 5 sec"],
  [7500, "2h 5m", "125m", "2h 5m", "2 hr 5 min"],
  [65, "1m 5s", "1m, 5s", "1m", "1 min 5 sec"],
  [72.3, "1m 12s", "1m, 12.3s", "1m", "1 min 12.3 sec"],
  [59.6, "60s", "59.6s", "59.6s", "59.6 sec"],
  [119.6, "1m 60s", "1m, 59.6s", "1m", "1 min 59.6 sec"],
  [0.4, "", "0.4s", "0.4s", "0.4 sec"],
  [0, "none", "none", "none", ""],
  [undefined, "none", "none", "none", ""],
  ["45", "45s", "45s", "45s", "45 sec"],
])("%s seconds", (seconds, minutes, minutesAndSeconds, time, words) => {
  expect([
    convertSecondsToMinutes(seconds, "none"),
    convertSecondsToMinutesAndSeconds(seconds, "none"),
    convertSecondsToTime(seconds, "none"),
    formatTime(seconds),
  ]).toEqual([minutes, minutesAndSeconds, time, words]);
});

test("a missing time is told from no time", () => {
  expect([null, "null", "", 0, 61].map(verifyTimeInSeconds)).toEqual([
    "N/A",
    "N/A",
    "N/A",
    "0s",
    "1m 1s",
  ]);
});

// In minutes 90 / 60 gives "1.50", while a bar of 0 has no value. In hours it stays "0.00", and 60
// / 3600 rounds to "0.02".
test.each([
  [[10, 45, 30], "s", [10, 45, 30]],
  [[90, 1800, 0], "m", ["1.50", "30.00", undefined]],
  [[5400, 0, 60], "h", ["1.50", "0.00", "0.02"]],
] as const)("the longest bar of %j makes the unit %s", (bars, unit, shown) => {
  const rows = bars.map((total_time_spent_in_seconds) => ({ total_time_spent_in_seconds }));
  expect(isValueGreaterThanThreshold(rows)).toBe(unit);
  expect(bars.map((seconds) => convertTime(seconds, unit))).toEqual(shown);
});
