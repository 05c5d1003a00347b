import { type OverTime, type Series, seriesOf } from "../reports/days";
import type { ScoreTrend } from "../reports/loaders";
import { groupBy } from "../core/values/lists";

/** Average lesson scores over time, as a chart shows them. */

export type Trend = OverTime<ScoreTrend>;

const score = ({ data_avg }: ScoreTrend) => Number(data_avg);

/** As many months as a phone's width has room for. */
const MONTHS_IN_LINE = 12;
const QUARTERS_IN_LINE = 24;

/** The mean of each group, in the order in which they begin; months without results don't lower it. */
function inGroups(report: ScoreTrend[], nameOf: (entry: ScoreTrend) => string): Series {
  const named = report.map((entry) => ({ name: nameOf(entry), data_avg: entry.data_avg }));
  const groups = [...groupBy(named, "name")];
  return {
    labels: groups.map(([name]) => name),
    values: groups.map(([, entries]) => {
      const scores = entries.flatMap(({ data_avg }) => data_avg ?? []);
      return scores.reduce((sum, value) => sum + Number(value), 0) / (scores.length || 1);
    }),
  };
}

/** On a narrow window many months become quarters or years. */
export function trendSeries(trend: Trend, isNarrow: boolean): Series {
  const { report, is_month_wise } = trend;
  if (is_month_wise && isNarrow && report.length > MONTHS_IN_LINE) {
    const byYear = ({ year }: ScoreTrend) => String(year);
    const byQuarter = ({ month = 1, year }: ScoreTrend) => `${year}-Q${Math.ceil(month / 3)}`;
    return inGroups(report, report.length > QUARTERS_IN_LINE ? byYear : byQuarter);
  }
  return seriesOf(trend, ({ date_range }) => date_range, score);
}
