/*
 * Builds the demo's lessons and modules once, when it is loaded, out of plain lists of names. The
 * table of courses becomes a flat list of lessons, each lesson becomes a few module specs, and
 * each spec is filled up to a whole module with numbers made from its position. Names, their order
 * and the order of specs therefore decide the ids: inserting one in the middle shifts those after
 * it. The functions at the end look lessons and modules up by course or lesson.
 */
import { groupBy } from "../src/core/values/lists";

/** What every school teaches: courses with their lessons and modules. Nobody changes them. */

export type Lesson = {
  lesson_guid: string;
  lesson_num: number;
  lesson_name: string;
  topic_name: string;
  cms_course_id: number;
};

export type Module = {
  id: number;
  /** Its first digit is the content's kind: 1 for assessments, 2 for games and quizzes, 3 for all others. */
  cms_content_id: number;
  cms_course_id: number;
  lesson_guid: string;
  module_order: number;
  title: string;
  content_type: string;
  launch_url: string;
  direct_url: string;
  module_alias: string | null;
  is_teacher_only: 0 | 1;
  language: string;
};

/** As large as courses get: 1,000 lessons in 60 topics. */
const library = Object.fromEntries(
  Array.from({ length: 60 }, (_, shelf) => [
    `Shelf ${shelf + 1}`,
    Array.from({ length: shelf < 40 ? 17 : 16 }, (_, place) => `Reader ${shelf + 1}.${place + 1}`),
  ]),
);

/**
 * Course id, then topic, then the names of its lessons. JavaScript walks through whole-number keys
 * in ascending order, so course 71 comes first and 73 last, although 73 is written first.
 */
const courses: Record<number, Record<string, string[]>> = {
  73: library,
  71: {
    "Living things": [
      "Cells, the building blocks of life",
      "Plant and animal cells compared",
      "How leaves make food",
      "Food chains in a mountain valley",
      "Classifying animals",
      "The human digestive system",
      "How we breathe",
    ],
    "Matter and its changes": [
      "Solids, liquids and gases",
      "Melting, boiling and evaporation",
      "Mixtures and how to separate them",
      "Acids and bases at home",
      "Physical and chemical changes",
      "The water cycle",
      "Rust and how to prevent it",
    ],
    "Forces and energy": [
      "Pushes, pulls and friction",
      "Gravity, mass and weight",
      "Levers and pulleys",
      "Heat moves from hot to cold",
      "Light and shadows",
      "A simple electric circuit",
      "Energy from sun, wind and water",
    ],
  },
  72: {
    "Numbers and operations": [
      "Place value up to a million",
      "Negative numbers on the number line",
      "Order of operations",
      "Factors and multiples",
      "Prime numbers",
      "Squares and square roots",
      "Rounding and estimating",
    ],
    "Fractions, ratio and percent": [
      "Equivalent fractions",
      "Adding and subtracting fractions",
      "Multiplying fractions",
      "Decimals and fractions",
      "Ratio in recipes and maps",
      "Percent of an amount",
      "Discounts and price rises",
    ],
    "Shapes and measures": [
      "Angles around a point",
      "Angles in a triangle",
      "Parallel and perpendicular lines",
      "Perimeter and area",
      "The area of a triangle",
      "Volume of a box",
      "Reading a scale drawing",
    ],
  },
};

/**
 * Lessons are numbered through the whole course, not anew in each topic: "Solids, liquids and
 * gases" follows seven others and becomes lesson-71-8.
 */
export const lessons: Lesson[] = Object.entries(courses).flatMap(([course, topics]) =>
  Object.entries(topics)
    .flatMap(([topic_name, names]) => names.map((lesson_name) => ({ topic_name, lesson_name })))
    .map((lesson, index) => ({
      lesson_guid: `lesson-${course}-${index + 1}`,
      lesson_num: index + 1,
      cms_course_id: Number(course),
      ...lesson,
    })),
);

/**
 * The optional fields replace the defaults that a module otherwise gets.
 */
type ModuleSpec = [content_type: string, title: string, fields?: Partial<Module>];

/** Where the school's content lies; `player.html` stands for every content player. */
export const CONTENT = "/demo/content/";
/**
 * encodeURIComponent leaves an apostrophe as it is, so it is escaped separately.
 */
const player = (title: string) =>
  `${CONTENT}player.html?title=${encodeURIComponent(title).replaceAll("'", "%27")}`;

/** Videos and documents are found through their content record; see `launch_generic_content`. */
function launchAddress(type: string, title: string, cms_content_id: number): string {
  // The three videos of a first lesson share their title; only the content id tells their
  // addresses apart.
  if (type === "video" || type === "document") {
    return `${player(title)}&institution_id=1&content_id=${cms_content_id}`;
  }
  return type === "link" ? `${CONTENT}leaf.svg` : player(title);
}

/** The first lesson of a course has something of every kind. */
function everyKind(name: string): ModuleSpec[] {
  // The three languages share place 1, where their position would give 1, 2 and 3. The teaching
  // notes after them keep place 4, so 2 and 3 stay empty.
  return [
    ["video", name, { language: "english", module_order: 1 }],
    ["video", name, { language: "pashto", module_order: 1 }],
    ["video", name, { language: "dari", module_order: 1 }],
    ["document", `Teaching notes: ${name}`, { is_teacher_only: 1 }],
    ["html_zip", `Explore: ${name}`],
    ["document", `Summary: ${name}`],
    ["e_book", `Reading: ${name}`],
    ["link", "A picture to look at closely"],
    ["game", `Match the words: ${name}`],
    ["mcq", `Five quick questions: ${name}`],
    ["assessment", `Test: ${name}`],
    ["assignment", `Homework: ${name}`],
  ];
}

function ordinaryLesson(name: string, number: number): ModuleSpec[] {
  // One kind of practice per lesson, in turn by its number: lesson 2 gets the quiz, 3 the
  // exploration, 4 the game.
  const practice: ModuleSpec[] = [
    ["html_zip", `Explore: ${name}`],
    ["game", `Match the words: ${name}`],
    ["mcq", `Five quick questions: ${name}`],
  ];
  return [
    ["video", name],
    ["document", `Summary: ${name}`],
    practice[number % practice.length],
    ["assessment", `Test: ${name}`],
  ];
}

const KIND_DIGITS: Record<string, number> = { assessment: 1, game: 2, mcq: 2 };

export const modules: Module[] = lessons.flatMap((lesson, lessonIndex) => {
  const { lesson_num, lesson_name, lesson_guid, cms_course_id } = lesson;
  const specs = lesson_num === 1 ? everyKind(lesson_name) : ordinaryLesson(lesson_name, lesson_num);
  return specs.map(([content_type, title, fields], index) => {
    // A hundred ids are set aside for each lesson, so a lesson with more modules would run into
    // the next one's.
    const id = (lessonIndex + 1) * 100 + index;
    // The digit is put in front of the id as text. The assessment in the first lesson of course 71
    // is at index 10, so its id is 110 and its content id 1110; without the first digit the id is
    // there again.
    const cms_content_id = Number(`${KIND_DIGITS[content_type] ?? 3}${id}`);
    // The spec's own fields must come last, or the defaults would overwrite its language, place
    // and teacher mark.
    return {
      id,
      cms_content_id,
      cms_course_id,
      lesson_guid,
      module_order: index + 1,
      title,
      content_type,
      launch_url: launchAddress(content_type, title, cms_content_id),
      direct_url: "",
      module_alias: null,
      is_teacher_only: 0,
      language: "english",
      ...fields,
    };
  });
});

/**
 * Takes the course id as a number or as text, such as "71". What is no number becomes NaN, which
 * equals nothing, and gives an empty list.
 */
export const lessonsOf = (cms_course_id: unknown) =>
  lessons.filter((lesson) => lesson.cms_course_id === Number(cms_course_id));

/**
 * Grouped once at the start, so a lookup need not go through the modules of all courses. An
 * unknown lesson has an empty list.
 */
const lessonModules = groupBy(modules, "lesson_guid");
export const modulesOf = (lesson_guid: string) => lessonModules.get(lesson_guid) ?? [];

/** What counts towards a lesson: one language of a video, nothing meant for teachers. */
export function required(lesson_guid: string): Module[][] {
  // Modules with the same place are alternatives within one step. The first lesson of a course has
  // 12 modules; without the teaching notes and the homework 10 are left, and the three videos make
  // one step, which gives 8.
  const steps = new Map<number, Module[]>();
  for (const module of modulesOf(lesson_guid)) {
    if (module.is_teacher_only || module.content_type === "assignment") continue;
    steps.set(module.module_order, [...(steps.get(module.module_order) ?? []), module]);
  }
  return [...steps.values()];
}
