import dayjs from "dayjs";
import utc from "dayjs/plugin/utc";
import type { AssignmentPost } from "../src/assignments/posts";
import type { RubricCard } from "../src/assignments/rubric";
import { EnumAssignmentStatus, EnumAssignmentType } from "../src/core/enums";
import type { AssignmentModuleEntry } from "../src/core/records";
import { CONTENT, modulesOf } from "./courses";
import { perSchool, type School } from "./operation";
import type { Account } from "./people";

dayjs.extend(utc);

const { NOT_SUBMITTED, SUBMITTED, COMPLETED } = EnumAssignmentStatus;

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
  rubric?: RubricCard;
  /** Only they have it; without a list everybody in the class. */
  learners?: number[];
  /** What the classmates without an account have done. */
  others: { submitted: number; graded: number };
};

/** Modules of a lesson as an assignment holds them. */
const attached = (lesson_guid: string, ...types: string[]): AssignmentModuleEntry[] =>
  modulesOf(lesson_guid)
    .filter(({ content_type, is_teacher_only }) => types.includes(content_type) && !is_teacher_only)
    .map(({ id, title, content_type, cms_content_id, launch_url }) => ({
      module_unique_identifier: `00000000-0000-4000-8000-${String(id).padStart(12, "0")}`,
      cms_container_guid: "",
      cms_content_id,
      content_type: content_type.toUpperCase(),
      content_sub_type: "",
      title,
      AbsoluteContentURL: launch_url,
      isLessonPicked: 0,
      direct_url: "",
    }));

const level = (id: number, title: string, score: number, description: string) => ({
  id,
  title,
  score,
  description,
});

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

function assignment(
  id: number,
  class_id: number,
  title: string,
  description: string,
  [start, due]: [number, number],
  others: Assignment["others"],
  fields: Partial<Assignment> = {},
): Assignment {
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
    others,
    ...fields,
  };
}

export const assignments = perSchool(() => [
  assignment(
    901,
    501,
    "Draw a plant cell and name its parts",
    "Use a whole page, and write the names beside the parts.",
    [-20, -13],
    { submitted: 23, graded: 23 },
  ),
  assignment(
    902,
    501,
    "A food chain near your home",
    "Find four living things that feed on each other.",
    [-9, -2],
    { submitted: 21, graded: 12 },
  ),
  assignment(
    903,
    501,
    "Keep a water diary for a week",
    "Write down every day what your family uses water for, and how many buckets it is.\n" +
      "At the end of the week, say in three sentences where you could save water.",
    [-3, 4],
    { submitted: 6, graded: 0 },
    {
      modules: attached("lesson-71-13", "video", "document", "html_zip", "game"),
      rubric: rubric(31, "A water diary", "The diary", "The idea for saving water"),
    },
  ),
  assignment(
    904,
    501,
    "How do levers help at work?",
    "Ask somebody who works with their hands.",
    [3, 10],
    { submitted: 0, graded: 0 },
  ),
  assignment(
    905,
    502,
    "Fractions in the kitchen",
    "Cook something for half as many people as the recipe says.",
    [-16, -10],
    { submitted: 25, graded: 25 },
    { rubric: rubric(32, "A halved recipe", "The fractions", "The way you explain them") },
  ),
  assignment(906, 502, "Prime numbers up to 100", "Cross out what is no prime number.", [-8, 0], {
    submitted: 17,
    graded: 9,
  }),
  assignment(
    907,
    502,
    "Measure the angles of your room",
    "Draw the room from above, and write the angle into every corner.",
    [-2, 1],
    { submitted: 3, graded: 0 },
  ),
]);

export type Work = {
  status: number;
  earned_score?: number;
  attempted_on?: dayjs.Dayjs;
  completed_on?: dayjs.Dayjs;
  /** By the ids of the criteria, the levels that were reached. */
  levels?: number[];
};

/** By learner and assignment. */
export const work = perSchool((school) => {
  const known = new Map<string, Work>();
  const done = (user_id: number, id: number, days: number, fields: Partial<Work> = {}) => {
    const attempted_on = assignments(school)
      .find((entry) => entry.id === id)!
      .due_date.add(days, "day");
    const isGraded = fields.earned_score !== undefined;
    known.set(`${user_id} ${id}`, {
      status: isGraded ? COMPLETED : SUBMITTED,
      attempted_on,
      completed_on: isGraded ? attempted_on.add(4, "day") : undefined,
      ...fields,
    });
  };
  done(1, 901, -2, { earned_score: 85.5 });
  done(1, 905, 1, { earned_score: 72, levels: [3, 2] });
  done(1, 902, -1);
  return known;
});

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
    post(learner, "May I write the names in Pashto, too?", attempted_on!.subtract(2, "day"));
    post(AUTHOR, "Yes, gladly.", attempted_on!.subtract(1, "day"));
    if (status !== COMPLETED) continue;
    post(AUTHOR, "Well done! Next time, take a sharper pencil.", completed_on, { is_remark: 1 });
  }
  return known;
});
