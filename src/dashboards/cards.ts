import type { TextKey } from "../core/language";
import { type Figure, verifyDecimalNumbers, verifyIntegerNumbers } from "../core/values/numbers";
import type { StatCard } from "../reports/StatCards.svelte";

/** Figures of schools as cards show them; "N/A" stands for a missing one. */

export const percent = (title: TextKey, value: Figure): StatCard => ({
  title,
  value: verifyDecimalNumbers(value, 1),
});

export const count = (title: TextKey, value: Figure): StatCard => ({
  title,
  value: verifyIntegerNumbers(value),
  is_average: false,
});

type Colour = "red" | "blue" | "green" | "yellow";

export const withIcon = (icon: string, colour: Colour, card: StatCard): StatCard => ({
  ...card,
  icon,
  iconColor: `light-${colour}-icon`,
});

/** What learners have done in a subject; `time` is the text of a duration. */
export const activityCards = (done: {
  questions: Figure;
  videos: Figure;
  games: Figure;
  time: string;
}): StatCard[] => [
  withIcon("ri-draft-line", "red", count("questions_attempted", done.questions)),
  withIcon("ri-movie-line", "blue", count("videos_watched", done.videos)),
  withIcon("ri-gamepad-line", "green", count("games_palyed", done.games)),
  withIcon("ri-time-line", "yellow", { title: "time_spent", value: done.time }),
];
