import { getLang, type TextKey } from "../core/language";
import { convertSecondsToMinutesAndSeconds } from "../core/values/durations";
import { verifyDecimalNumbers } from "../core/values/numbers";
import { formatDate } from "../core/values/time";
import type { Column } from "./PerformanceTable.svelte";
import type { AttemptRow } from "./questions";

/** A learner's attempts as tables show them. */

/** The day on which a UTC time was here. */
export const dayOf = (time: string | null | undefined) => (time ? formatDate(time) : "N/A");

/** A column of any rows that tell of work with questions. */
type WorkColumn = Column<
  Pick<
    AttemptRow,
    "correct_questions" | "total_questions" | "time_spent_in_seconds" | "attempted_on"
  >
>;

export const correctColumn: WorkColumn = {
  title: "correct",
  value: ({ correct_questions = 0, total_questions }) =>
    total_questions ? `${correct_questions}/${total_questions}` : "N/A",
};

export const timeColumn: WorkColumn = {
  title: "time_taken",
  value: ({ time_spent_in_seconds }) =>
    convertSecondsToMinutesAndSeconds(time_spent_in_seconds, "N/A"),
};

export const dayColumn = (title: TextKey): WorkColumn => ({
  title,
  value: ({ attempted_on }) => dayOf(attempted_on),
});

const scoreColumn: Column<AttemptRow> = {
  title: "score",
  value: ({ accuracy }) => verifyDecimalNumbers(accuracy),
};

/** Of one content. */
export const attemptColumns: Column<AttemptRow>[] = [
  {
    title: "attempts",
    value: ({ attempt_number }) => attempt_number,
    onCard: { value: ({ attempt_number }) => `${getLang("attempt")} ${attempt_number}` },
  },
  scoreColumn,
  correctColumn,
  timeColumn,
  dayColumn("attempted_on"),
];

/** Of an assignment, one at each of its contents. */
export const moduleColumns: Column<AttemptRow>[] = [
  { title: "learning_object", value: ({ title }) => title },
  correctColumn,
  scoreColumn,
  timeColumn,
];
