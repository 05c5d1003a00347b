/*
 * Lays out the assignments of a school, the work handed in for them, and the messages between
 * learners and teacher. Each step feeds the next: `work` loops over `assignments`, and `posts`
 * loops over `work`. Dates are counted from the present, so some assignments are past, some open
 * and one still to come. Marks and hours come from arithmetic on a learner's place in the list
 * instead of chance, so they come out the same each time.
 */
import dayjs from "dayjs";
import utc from "dayjs/plugin/utc";
import type { AssignmentPost } from "../src/assignments/posts";
import { type RubricCard, rubricMark, type RubricUserEntry } from "../src/assignments/rubric";
import { EnumAssignmentStatus, EnumAssignmentType } from "../src/core/enums";
import type { AssignmentModuleEntry } from "../src/core/records";
import { CONTENT, modulesOf } from "./courses";
import { perSchool, type School } from "./per-school";
import { type Account, classmates, readers } from "./people";

// Adds `dayjs.utc`, which `assignment` and `work` call; without it both would throw.
dayjs.extend(utc);

const { NOT_SUBMITTED, SUBMITTED, COMPLETED } = EnumAssignmentStatus;

/**
 * Carries no time zone. The times written with it here are in UTC.
 */
export const TIME = "YYYY-MM-DDTHH:mm:ss";

/** Who wrote them all. */
export const AUTHOR = 2;

export type Assignment = {
  id: number;
  class_id: number;
  title: string;
  description: string;
  assignment_type: number;
  start_date: dayjs.Dayjs;
  due_date: dayjs.Dayjs;
  total_score: number;
  modules: AssignmentModuleEntry[];
  /**
   * Set by `gradedBy`, which also puts a copy into the document module; the two have to stay the
   * same.
   */
  rubric?: RubricCard;
  /** Only they have it; without a list everybody in the class. */
  learners?: number[];
};

/** Modules of a lesson as an assignment holds them. */
const attached = (lesson_guid: string, ...types: string[]): AssignmentModuleEntry[] =>
  modulesOf(lesson_guid)
    .filter(({ content_type, is_teacher_only }) => types.includes(content_type) && !is_teacher_only)
    .map(({ id, title, content_type, cms_content_id, launch_url }) => ({
      module_unique_identifier: `00000000-0000-4000-8000-${String(id).padStart(12, "0")}`,
      // An assessment has its questions in a container.
      cms_container_guid: content_type === "assessment" ? String(cms_content_id) : "",
      cms_content_id,
      content_type: content_type.toUpperCase(),
      content_sub_type: "",
      title,
      AbsoluteContentURL: launch_url,
      isLessonPicked: 0,
      direct_url: "",
    }));

/**
 * These ids repeat in each criterion, so a level can be looked up just within its own criterion,
 * as `entriesOf` does.
 */
const level = (id: number, title: string, score: number, description: string) => ({
  id,
  title,
  score,
  description,
});

/**
 * Criterion ids derive from the rubric's: rubric 31 with two criteria has 310 and 311, and 50
 * points in total. More than ten criteria would run into the ids of rubric 32.
 */
function rubric(id: number, title: string, ...criteria: string[]): RubricCard {
  return {
    id,
    title,
    total_points: criteria.length * 25,
    criterion: criteria.map((name, index) => ({
      id: id * 10 + index,
      rubric_id: id,
      title: name,
      total_points: 25,
      levels: [
        level(1, "Just begun", 8, "There is a start, and most is still to come."),
        level(2, "On the way", 15, "Much is there; some of it is wrong or missing."),
        level(3, "Good", 21, "Almost everything is right, and can be followed."),
        level(4, "Excellent", 25, "Everything is right, clear and in your own words."),
      ],
    })),
  };
}

/** A rubric comes with one of the files, so that an assignment like this one has it, too. */
const gradedBy = (rubric: RubricCard, modules: AssignmentModuleEntry[]): Partial<Assignment> => ({
  rubric,
  modules: modules.map((entry) =>
    entry.content_type === "DOCUMENT"
      ? {
          ...entry,
          is_rubric_assignment: 1,
          rubric_data: {
            id: rubric.id,
            title: rubric.title ?? "",
            total_points: rubric.total_points ?? 0,
            total_criterion: rubric.criterion.length,
            criterion_json: JSON.stringify({ rubricData: rubric }),
          },
        }
      : entry,
  ),
});

/**
 * `fields` is spread last and so replaces the defaults: 908 gets a total of 10 that way, and 907
 * its type and modules.
 */
function assignment(
  id: number,
  class_id: number,
  title: string,
  description: string,
  [start, due]: [number, number],
  fields: Partial<Assignment> = {},
): Assignment {
  // Counts from the start of the current hour: at 14:35, -13 gives 14:00 thirteen days ago, and 0
  // gives 14:00 today, which is already past.
  const day = (days: number) => dayjs.utc().add(days, "day").startOf("hour");
  return {
    id,
    class_id,
    title,
    description,
    assignment_type: EnumAssignmentType.GRADED,
    start_date: day(start),
    due_date: day(due),
    total_score: 100,
    modules: [],
    ...fields,
  };
}

/**
 * The pair of numbers is start and due day, relative to today: [-3, 4] began three days ago and
 * has four to go. 904 has not begun, so `HANDED_IN` has no line for it. An id used here ties
 * together `HANDED_IN` and the learner's own lines in `work`, so change them together.
 */
export const assignments = perSchool(() => [
  assignment(
    901,
    501,
    "Draw a plant cell and name its parts",
    "Use a whole page, and write the names beside the parts.",
    [-20, -13],
  ),
  assignment(
    902,
    501,
    "A food chain near your home",
    "Find four living things that feed on each other.",
    [-9, -2],
  ),
  assignment(
    903,
    501,
    "Keep a water diary for a week",
    "Write down every day what your family uses water for, and how many buckets it is.\n" +
      "At the end of the week, say in three sentences where you could save water.",
    [-3, 4],
    gradedBy(
      rubric(31, "A water diary", "The diary", "The idea for saving water"),
      attached("lesson-71-13", "video", "document"),
    ),
  ),
  assignment(
    904,
    501,
    "How do levers help at work?",
    "Ask somebody who works with their hands.",
    [3, 10],
  ),
  assignment(
    905,
    502,
    "Fractions in the kitchen",
    "Cook something for half as many people as the recipe says.",
    [-16, -10],
    gradedBy(
      rubric(32, "A halved recipe", "The fractions", "The way you explain them"),
      attached("lesson-72-10", "video", "document"),
    ),
  ),
  assignment(906, 502, "Prime numbers up to 100", "Cross out what is no prime number.", [-8, 0]),
  assignment(
    907,
    502,
    "Angles in a triangle",
    "Watch the video, play the game, then take the test.",
    [-2, 1],
    {
      assignment_type: EnumAssignmentType.AUTO_GRADED,
      modules: attached("lesson-72-16", "video", "game", "assessment"),
    },
  ),
  assignment(908, 503, "A page about your favourite book", "Say what it is about.", [-9, -2], {
    total_score: 10,
  }),
]);

export type Work = {
  status: number;
  /**
   * Missing until the work is given back.
   */
  earned_score?: number;
  attempted_on?: dayjs.Dayjs;
  /**
   * Set together with the status COMPLETED, and not before.
   */
  completed_on?: dayjs.Dayjs;
  /** What was given for each criterion of the rubric. */
  entries?: RubricUserEntry[];
};

/** Those levels of the rubric, one for each criterion. */
function entriesOf(
  { id, rubric }: Assignment,
  user_id: number,
  completed_on: dayjs.Dayjs,
  reached: number[],
): RubricUserEntry[] {
  // `reached` follows the order of the criteria and must not be longer than their list. For 905,
  // [3, 2] gives 21 points for the first criterion and 15 for the second. The assignment needs a
  // rubric, which holds because `add` gets a list of levels just for those that have one.
  return reached.map((level_id, index) => {
    const { id: criterion_id, rubric_id, total_points, levels } = rubric!.criterion[index];
    return {
      user_id,
      assignment_id: id,
      rubric_id,
      criterion_id,
      EarnedCriterion_Level_id: level_id,
      EarnedScore: levels.find((level) => level.id === level_id)?.score,
      rubric_criterion_graded_on: completed_on.format("YYYY-MM-DD"),
      total_criterion_points: total_points,
    };
  });
}

/** Content that marks work by itself has no rubric beside it. */
export const isAutoGraded = ({ assignment_type }: Assignment) =>
  assignment_type === EnumAssignmentType.AUTO_GRADED;

/** How many of the learner's classmates have handed it in, and how many of those have it back. */
const HANDED_IN: Record<number, [submitted: number, graded: number]> = {
  901: [23, 23],
  902: [21, 12],
  903: [6, 0],
  905: [25, 25],
  906: [17, 9],
  907: [9, 9],
  908: [199, 0],
};

const LEARNER = 1;

/** By learner and assignment. */
export const work = perSchool((school) => {
  const known = new Map<string, Work>();
  /** What was given back has a mark, or the levels of the rubric. */
  function add(
    entry: Assignment,
    user_id: number,
    attempted_on: dayjs.Dayjs,
    given?: number | number[],
  ) {
    // Content that marks itself gives the result at the moment of the attempt; other work comes
    // back four days later.
    const days = isAutoGraded(entry) ? 0 : 4;
    const completed_on = given === undefined ? undefined : attempted_on.add(days, "day");
    // Levels become entries, and the score is then worked out from these by `rubricMark`. A plain
    // number is itself the score, and without either the work counts as submitted.
    const entries =
      completed_on && Array.isArray(given)
        ? entriesOf(entry, user_id, completed_on, given)
        : undefined;
    // `workOf` builds this same key and `posts` splits it at the space, so its form has to change
    // in all three places.
    known.set(`${user_id} ${entry.id}`, {
      status: completed_on ? COMPLETED : SUBMITTED,
      earned_score: entries ? Number(rubricMark(entries)) : (given as number | undefined),
      attempted_on,
      completed_on,
      entries,
    });
  }

  for (const entry of assignments(school)) {
    const { id, due_date, rubric } = entry;
    const [submitted, graded] = HANDED_IN[id] ?? [0, 0];
    // While an assignment is open, attempts are counted back from now, since counting from the due
    // date could put them in the future.
    const last = due_date.isAfter() ? dayjs.utc() : due_date;
    // The first `submitted` people hand it in, and the first `graded` of these have it back.
    // `slice` takes fewer if the lists are shorter than that.
    [...classmates, ...readers].slice(0, submitted).forEach(({ user_id }, index) => {
      // Place 5 gets levels [2, 4] or a mark of 45 + 85 % 56 = 74. The two levels fit rubrics of
      // two criteria, and the marks run from 45 to 100, so they suit a total of 100; 908, with a
      // total of 10, has none graded.
      const given = rubric ? [1 + (index % 4), 1 + ((index * 3) % 4)] : 45 + ((index * 17) % 56);
      // From 1 to 40 hours before `last`: place 6 gives 1 + 42 % 40 = 3 hours.
      const attempted_on = last.subtract(1 + ((index * 7) % 40), "hour");
      add(entry, user_id, attempted_on, index < graded ? given : undefined);
    });
    // One learner shows three cases: 901 has a mark, 902 still waits for one, and 905 came a day
    // late and was graded by levels.
    if (id === 901) add(entry, LEARNER, due_date.subtract(2, "day"), 85.5);
    if (id === 902) add(entry, LEARNER, due_date.subtract(1, "day"));
    if (id === 905) add(entry, LEARNER, due_date.add(1, "day"), [3, 2]);
  }
  return known;
});

/**
 * Work that isn't handed in has no entry in the map. The fallback is a fresh object each time, so
 * a change made to it is not kept.
 */
export const workOf = (
  school: School,
  { user_id }: Pick<Account, "user_id">,
  { id }: Pick<Assignment, "id">,
): Work => work(school).get(`${user_id} ${id}`) ?? { status: NOT_SUBMITTED };

/** What learners and their teacher have written to each other. */
export const posts = perSchool((school) => {
  const known: (AssignmentPost & { assignment_id: number })[] = [];
  for (const [key, { status, attempted_on, completed_on }] of work(school)) {
    const [learner, assignment_id] = key.split(" ").map(Number);
    // Work that marks itself has no conversation.
    if (assignments(school).some((entry) => entry.id === assignment_id && isAutoGraded(entry))) {
      continue;
    }
    // The receiver follows from the sender: the author writes to the learner, and anybody else to
    // the author. Ids run on through all assignments of the school.
    const post = (sender_id: number, text: string, date = attempted_on, fields = {}) =>
      known.push({
        id: known.length + 1,
        assignment_id,
        sender_id,
        receiver_id: sender_id === AUTHOR ? learner : AUTHOR,
        full_name: "",
        text,
        attachments: "[]",
        posted_on: date!.format(TIME),
        is_submission: 0,
        is_remark: 0,
        ...fields,
      });
    post(learner, "Here it is.", attempted_on, {
      is_submission: 1,
      attachments: JSON.stringify([`${CONTENT}leaf.svg`, `${CONTENT}summary.pdf`]),
    });
    // Classmates have just their submission; the talk below is for this one learner.
    if (learner !== LEARNER) continue;
    // This question and its answer are dated before the submission but added after it, so neither
    // the ids nor the list follow the order in time.
    post(learner, "May I write the names in Pashto, too?", attempted_on!.subtract(2, "day"));
    post(AUTHOR, "Yes, gladly.", attempted_on!.subtract(1, "day"));
    // Work not yet graded has no `completed_on`, and an undefined date falls back to
    // `attempted_on`, so without this check it would get a remark dated like the submission.
    if (status !== COMPLETED) continue;
    post(AUTHOR, "Well done! Next time, take a sharper pencil.", completed_on, { is_remark: 1 });
  }
  return known;
});
