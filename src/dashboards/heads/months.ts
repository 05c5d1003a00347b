import dayjs from "dayjs";
import type { Series } from "../../reports/days";
import { ALL_MONTHS } from "./options";
import type { MonthScore } from "./report";

/** A year on one chart. */
const MOST = 12;

/** The months from the first one that is known up to this one, "2024-03" and the like. */
function monthsSince(first: string): dayjs.Dayjs[] {
  const now = dayjs().startOf("month");
  // As local time: as UTC it would be another month west of Greenwich.
  const count = first === ALL_MONTHS ? MOST : now.diff(`${first}-01T00:00:00`, "month") + 1;
  const shown = Math.min(Math.max(count, 1), MOST);
  return Array.from({ length: shown }, (_, index) => now.subtract(shown - 1 - index, "month"));
}

/** The scores month by month; `marked` is the place of the chosen one. */
export function monthSeries(
  scores: MonthScore[],
  first: string,
  chosen: { month: number; year: number },
): Series & { marked: number | undefined } {
  const months = monthsSince(first).map((day) => ({
    label: day.format("MMM YYYY"),
    month: day.month() + 1,
    year: day.year(),
  }));
  const place = months.findIndex(
    ({ month, year }) => month === chosen.month && year === chosen.year,
  );
  return {
    labels: months.map(({ label }) => label),
    values: months.map(({ month, year }) => {
      const row = scores.find(
        ({ summary_month, summary_year }) =>
          Number(summary_month) === month && Number(summary_year) === year,
      );
      return Number(row?.avg_lessons_score ?? 0);
    }),
    marked: place === -1 ? undefined : place,
  };
}
