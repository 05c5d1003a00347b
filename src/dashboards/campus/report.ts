/*
 * Asks the server for the figures of a campus and shapes them into cards or alerts for its
 * administrator. Each loader sends one operation through `ask` and gives undefined when no data
 * came, so that a caller can tell this from an empty list, which means there is nothing to show.
 * The loaders of cards first test their figures with `isNothing`, then build the cards in a fixed
 * order, partly chosen by the edition or by whether learners are called teachers. The alerts take
 * another way: all are built and those without names are dropped. No state is kept between calls.
 */
import { isTollanInstance } from "../../core/editions";
import type { TextKey } from "../../core/language";
import { Enum_Routs } from "../../core/routes";
import { verifyTimeInSeconds } from "../../core/values/durations";
import { checkIfNull, type Figure, verifyDecimalNumbers } from "../../core/values/numbers";
import { ask } from "../../core/server/ask";
import type { StatCard } from "../../reports/StatCards.svelte";
import { count, withIcon } from "../cards";

/** What the administrator of a campus reads of it. */

type Created = { created_on: string };
/**
 * `alias` can be null or empty, `class_code` is the name to fall back on.
 */
type ClassToMind = Created & { alias: string | null; class_code: string };

/**
 * Merged into the interface of the api module, so each operation is declared beside the code that
 * reads it: `sends` is the shape of the fields, `gives` that of the data.
 */
declare module "../../core/server/api" {
  interface Operations {
    admin_dashboard_summary: {
      sends: object;
      gives: { total_learners: Figure; total_teachers: Figure; total_classes: Figure }[];
    };
    admin_content_usage_report: {
      sends: { grade: string };
      gives: {
        total_videos_watched: Figure;
        total_games_played: Figure;
        total_offline_questions: Figure;
        total_online_questions: Figure;
        correct_questions: Figure;
        total_questions: Figure;
      };
    };
    admin_time_spend_report: {
      sends: { grade: string; is_past_paper_summary?: "1" };
      gives: {
        videos_time_spent: Figure;
        games_time_spent: Figure;
        online_assessment_time_spent: Figure;
        offline_assessment_time_spent: Figure;
        pastpaper_time_spent_in_seconds: Figure;
      };
    };
    admin_actionable_report: {
      /**
       * The type admits no other number than 0, so a call with the id of a single class doesn't
       * compile.
       */
      sends: { class_id: 0 };
      gives: {
        users_with_no_classes: (Created & { username: string })[];
        classes_with_no_lessons: ClassToMind[];
        classes_with_no_learners: ClassToMind[];
      };
    };
    admin_simulation_summary: {
      sends: object;
      gives: {
        total_learners: Figure;
        total_simulation_attempts: Figure;
        total_pastpaper_attempts: Figure;
        avg_simulation_score: Figure;
        avg_pastpaper_score: Figure;
        avg_simulation_time_spent: Figure;
      };
    };
  }
}

/**
 * Null, 0 and "0" become 0 and undefined becomes NaN, so all of them count as nothing. One real
 * figure is enough to keep the cards: 3, 0 and two missing ones give false, and the missing ones
 * are then shown as such.
 */
const isNothing = (figures: Figure[]) => figures.every((figure) => !Number(figure));

/** None for a campus without anybody in it. */
export async function getAdminDashboardSummary(
  isRenamed: boolean,
): Promise<StatCard[] | undefined> {
  const data = await ask("admin_dashboard_summary", {});
  if (!data) return;
  // The answer is a list of which the first row counts. With an empty list the three figures are
  // undefined, which the next check treats like a campus with nobody in it.
  const { total_learners, total_teachers, total_classes } = data[0] ?? {};
  if (isNothing([total_learners, total_teachers, total_classes])) return [];
  const classes = withIcon("ri-folder-user-line", "yellow", count("total_classes", total_classes));
  // Only the title varies: the figure is `total_learners` under either name.
  const learners = (title: TextKey) =>
    withIcon("ri-graduation-cap-line", "green", count(title, total_learners));
  // There the learners are called teachers.
  if (isRenamed) return [learners("total_teachers"), classes];
  return [
    learners("total_learners"),
    withIcon("ri-team-fill", "blue", count("total_teachers", total_teachers)),
    classes,
  ];
}

type Named = [title: TextKey, figure: Figure];

/** Videos, games and two kinds of tests. */
function activity(figures: Named[], textOf: (figure: Figure) => string | number): StatCard[] {
  // Matched to the figures by position, so callers must pass videos, games and two kinds of tests
  // in this order. A fifth figure would get no icon.
  const icons = ["ri-video-line", "ri-gamepad-line", "ri-file-text-line", "ri-file-text-line"];
  return figures.map(([title, figure], index) =>
    withIcon(icons[index], index === 0 ? "red" : "green", { title, value: textOf(figure) }),
  );
}

/** None for a grade in which nobody did anything. */
export async function getContentUsageReport(grade: string): Promise<StatCard[] | undefined> {
  const data = await ask("admin_content_usage_report", { grade });
  if (!data) return;
  const { total_videos_watched: videos, total_games_played: games } = data;
  const { total_offline_questions: offline, total_online_questions: online } = data;
  if (isNothing([videos, games, offline, online])) return [];
  // Both editions add exactly two entries, which keeps them in step with the four icons of
  // `activity`.
  const questions: Named[] = isTollanInstance()
    ? [
        ["correct_questions", data.correct_questions],
        ["total_questions", data.total_questions],
      ]
    : [
        ["offline_questions_attempted", offline],
        ["online_questions_attempted", online],
      ];
  // A figure of 0 stays 0 and only a missing one becomes "N/A": 3 videos, 0 games and no word of
  // questions give 3, 0, "N/A", "N/A".
  return activity([["videos_watched", videos], ["games_played", games], ...questions], (figure) =>
    checkIfNull(figure, "N/A"),
  );
}

export async function getTimeSpentReport(grade: string): Promise<StatCard[] | undefined> {
  // Read once, before the request, since it decides both what is asked and which two test figures
  // are shown below.
  const isTollan = isTollanInstance();
  // In other editions the field is left out altogether. `as const` keeps the type at the literal
  // "1" that the operation asks for, where a plain string would not compile.
  const edition = isTollan ? ({ is_past_paper_summary: "1" } as const) : {};
  const data = await ask("admin_time_spend_report", { grade, ...edition });
  if (!data) return;
  const { videos_time_spent: videos, games_time_spent: games } = data;
  const { online_assessment_time_spent: online, offline_assessment_time_spent: offline } = data;
  if (isNothing([videos, games, online, offline])) return [];
  const tests: Named[] = isTollan
    ? [
        ["assessment", online],
        ["past_paper_assessment", data.pastpaper_time_spent_in_seconds],
      ]
    : [
        ["online_assessment_time", online],
        ["offline_assessment_time", offline],
      ];
  // The same four places as in the usage report, but the figures are seconds, so they are written
  // as durations.
  return activity(
    [["video_time_spent", videos], ["games_time_spent", games], ...tests],
    verifyTimeInSeconds,
  );
}

/** Of the entrance tests. */
export async function getSimulationSummary(): Promise<StatCard[] | undefined> {
  const data = await ask("admin_simulation_summary", {});
  if (!data) return;
  // Looks at every field of the answer, averages included, so a field added to the operation takes
  // part in this check without a change here.
  if (isNothing(Object.values(data))) return [];
  const score = (title: TextKey, figure: Figure): StatCard => ({
    title,
    value: verifyDecimalNumbers(figure),
    icon: "ri-bar-chart-grouped-line",
  });
  const attempts = (title: TextKey, figure: Figure): StatCard => ({
    ...count(title, figure),
    icon: "ri-checkbox-circle-line",
  });
  // Each number of attempts stands directly before the average score that belongs to it, first for
  // simulations, then for past papers.
  return [
    { ...count("total_learners", data.total_learners), icon: "ri-team-line" },
    attempts("total_submitted_simulations", data.total_simulation_attempts),
    score("average_simulation_score", data.avg_simulation_score),
    attempts("total_submitted_past_papers", data.total_pastpaper_attempts),
    score("average_past_paper_score", data.avg_pastpaper_score),
    {
      title: "average_time_spent_simulation",
      value: verifyTimeInSeconds(data.avg_simulation_time_spent),
      icon: "ri-time-line",
    },
  ];
}

/** Something that waits to be done. */
export type CampusAlert = {
  /** Key of what is said of the names. */
  text: "users_no_classes" | "classes_no_lessons" | "classes_no_learners";
  /**
   * Joined by commas. An empty text marks an alert that has nothing to tell, and
   * `getActionableReport` drops it.
   */
  names: string;
  areNamesFirst?: boolean;
  /** UTC */
  date: string;
  /** Key of what can be done about it, and where. */
  action: TextKey;
  address: string;
};

/**
 * `||` and not `??`, because an alias may also be an empty text: "Maps" and "" with the code
 * "Pashto-7-A-0326" give "Maps, Pashto-7-A-0326".
 */
const classNames = (classes: ClassToMind[]) =>
  classes.map(({ alias, class_code }) => alias || class_code).join(", ");

export async function getActionableReport(): Promise<CampusAlert[] | undefined> {
  const data = await ask("admin_actionable_report", { class_id: 0 });
  if (!data) return;
  // A list that is null or absent in the answer counts as an empty one, here and in the next two
  // lines.
  const users = data.users_with_no_classes ?? [];
  const untaught = data.classes_with_no_lessons ?? [];
  const empty = data.classes_with_no_learners ?? [];
  // The date of an alert is that of the first entry in its list. For an empty list it is undefined
  // in spite of the type, but the names are then empty too, so the filter at the end removes the
  // alert before anybody reads the date.
  const alerts: CampusAlert[] = [
    {
      text: "users_no_classes",
      names: users.map(({ username }) => username).join(", "),
      areNamesFirst: true,
      date: users[0]?.created_on,
      action: "enroll_now",
      address: Enum_Routs.CAMPUS_ADMIN_USERS.link,
    },
    {
      text: "classes_no_lessons",
      names: classNames(untaught),
      date: untaught[0]?.created_on,
      action: "add_now",
      address: Enum_Routs.CAMPUS_ADMIN_CLASSES.link,
    },
    {
      text: "classes_no_learners",
      names: classNames(empty),
      date: empty[0]?.created_on,
      action: "enroll_now",
      address: Enum_Routs.CAMPUS_ADMIN_USERS.link,
    },
  ];
  // Joining an empty list gives an empty text, which is falsy. The order above is kept for those
  // that remain.
  return alerts.filter(({ names }) => names);
}
