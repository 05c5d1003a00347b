import { EnumContentStatus } from "../src/core/enums";
import { groupBy } from "../src/core/values/lists";
import type { Account } from "./accounts";
import type { Operations } from "./operation";

/** What the school teaches: two classes, their courses, lessons and modules, and who is how far. */

export type Lesson = {
  lesson_guid: string;
  lesson_num: number;
  lesson_name: string;
  topic_name: string;
  cms_course_id: number;
};

export type Module = {
  id: number;
  /** Its first digit is the content's kind: 1 for assessments, 2 for games, 3 for all others. */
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

export const classes = [
  {
    class_id: 501,
    class_code: "SCI7A",
    grade: "7",
    section: "A",
    subject: "Science",
    alias: "",
    cms_course_id: 71,
    start_date: "2026-03-21",
    end_date: "2030-12-31",
    total_students: 24,
    is_stream_disabled: 0,
  },
  {
    class_id: 502,
    class_code: "MAT7A",
    grade: "7",
    section: "A",
    subject: "Mathematics",
    alias: "",
    cms_course_id: 72,
    start_date: "2026-03-21",
    end_date: "2030-12-31",
    total_students: 26,
    is_stream_disabled: 0,
  },
  {
    class_id: 503,
    class_code: "ENG7A",
    grade: "7",
    section: "A",
    subject: "English",
    alias: "English library",
    cms_course_id: 73,
    start_date: "2026-03-21",
    end_date: "2030-12-31",
    total_students: 1,
    is_stream_disabled: 0,
  },
];

/** As large as courses get: 1,000 lessons in 60 topics. */
const library = Object.fromEntries(
  Array.from({ length: 60 }, (_, shelf) => [
    `Shelf ${shelf + 1}`,
    Array.from({ length: shelf < 40 ? 17 : 16 }, (_, place) => `Reader ${shelf + 1}.${place + 1}`),
  ]),
);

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

type ModuleSpec = [content_type: string, title: string, fields?: Partial<Module>];

/** Where the school's content lies; `player.html` stands for every content player. */
export const CONTENT = "/demo/content/";
const player = (title: string) =>
  `${CONTENT}player.html?title=${encodeURIComponent(title).replaceAll("'", "%27")}`;

/** Videos and documents are found through their content record; see `launch_generic_content`. */
function launchAddress(type: string, title: string, cms_content_id: number): string {
  if (type === "video" || type === "document") {
    return `${player(title)}&institution_id=1&content_id=${cms_content_id}`;
  }
  return type === "link" ? `${CONTENT}leaf.svg` : player(title);
}

/** The first lesson of a course has something of every kind. */
function everyKind(name: string): ModuleSpec[] {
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

const KIND_DIGITS: Record<string, number> = { assessment: 1, game: 2 };

export const modules: Module[] = lessons.flatMap((lesson, lessonIndex) => {
  const { lesson_num, lesson_name, lesson_guid, cms_course_id } = lesson;
  const specs = lesson_num === 1 ? everyKind(lesson_name) : ordinaryLesson(lesson_name, lesson_num);
  return specs.map(([content_type, title, fields], index) => {
    const id = (lessonIndex + 1) * 100 + index;
    const cms_content_id = Number(`${KIND_DIGITS[content_type] ?? 3}${id}`);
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

const lessonModules = groupBy(modules, "lesson_guid");
export const modulesOf = (lesson_guid: string) => lessonModules.get(lesson_guid) ?? [];

/** What counts towards a lesson: one language of a video, nothing meant for teachers. */
function required(lesson_guid: string): Module[][] {
  const steps = new Map<number, Module[]>();
  for (const module of modulesOf(lesson_guid)) {
    if (module.is_teacher_only || module.content_type === "assignment") continue;
    steps.set(module.module_order, [...(steps.get(module.module_order) ?? []), module]);
  }
  return [...steps.values()];
}

export type ModuleProgress = {
  content_status: number;
  completion: number;
  attempts: number;
  time_spent_in_seconds: number;
};

const progress = new Map<string, ModuleProgress>();

/** A learner's progress in a module of a class; changes to it stay. */
export function progressOf(user_id: number, class_id: number, content_id: number): ModuleProgress {
  const key = [user_id, class_id, content_id].join(" ");
  const known = progress.get(key) ?? {
    content_status: EnumContentStatus.NOT_STARTED,
    completion: 0,
    attempts: 0,
    time_spent_in_seconds: 0,
  };
  progress.set(key, known);
  return known;
}

export function lessonProgress(user_id: number, class_id: number, lesson_guid: string) {
  const steps = required(lesson_guid);
  const states = steps.map((step) =>
    step.map(({ cms_content_id }) => progressOf(user_id, class_id, cms_content_id).content_status),
  );
  const { NOT_STARTED, IN_PROGRESS, COMPLETED, FAILED } = EnumContentStatus;
  const done = states.filter((step) => step.includes(COMPLETED)).length;
  let completion_type: number = states.flat().some(Boolean) ? IN_PROGRESS : NOT_STARTED;
  if (done === steps.length) completion_type = COMPLETED;
  else if (states.every((step) => step.includes(COMPLETED) || step.includes(FAILED))) {
    completion_type = FAILED;
  }
  return { completion: Math.round((done / steps.length) * 100), completion_type };
}

/** How far the demo learner is when the school opens: whole lessons, then begun ones. */
function startProgress(user_id: number, class_id: number, course: number, finished: number) {
  const { COMPLETED, FAILED, IN_PROGRESS } = EnumContentStatus;
  for (const { lesson_guid, lesson_num } of lessons) {
    if (!lesson_guid.startsWith(`lesson-${course}-`) || lesson_num === 1) continue;
    required(lesson_guid).forEach(([{ cms_content_id, content_type }], index) => {
      const known = progressOf(user_id, class_id, cms_content_id);
      const isTest = content_type === "assessment";
      if (lesson_num <= finished) known.content_status = COMPLETED;
      else if (lesson_num === finished + 1) known.content_status = isTest ? FAILED : COMPLETED;
      else if (lesson_num <= finished + 3 && index < 2) {
        known.content_status = index === 0 ? COMPLETED : IN_PROGRESS;
      }
      known.completion = known.content_status === COMPLETED ? 100 : 0;
    });
  }
}
startProgress(1, 501, 71, 8);
// Close to the certificate; the teacher, who is also a learner, has reached it.
startProgress(1, 502, 72, 15);
startProgress(2, 501, 71, 18);
startProgress(10, 503, 73, 420);

const lessonsOf = (cms_course_id: number | string) =>
  lessons.filter((lesson) => lesson.cms_course_id === Number(cms_course_id));

/** The class's lessons as the lists show them to a person. */
export function lessonRows(account: Account | undefined, course_id: number, class_id: number) {
  return lessonsOf(course_id).map((lesson) => ({
    ...lesson,
    ...lessonProgress(account?.user_id ?? 0, class_id, lesson.lesson_guid),
  }));
}

export function courseOperations(): Operations {
  return {
    course_lessons: ({ params, account }) =>
      lessonRows(account, params.course_id, Number(params.class_id)),

    offline_lessons_content: ({ params }) => ({
      lessons: lessonsOf(params.course_id),
      content: modules
        .filter(({ cms_course_id }) => cms_course_id === Number(params.course_id))
        .map(({ lesson_guid, cms_content_id, module_order, is_teacher_only, content_type }) => ({
          lesson_guid,
          cms_content_id,
          module_order,
          is_teacher_only,
          content_type,
        })),
    }),

    learner_lesson_stats({ params, account }) {
      const class_id = Number(params.class_id);
      const course = classes.find((entry) => entry.class_id === class_id)?.cms_course_id ?? 0;
      const rows = lessonRows(account, course, class_id);
      const { COMPLETED } = EnumContentStatus;
      return {
        report: [
          {
            lessons_avg_accuracy: 78.4,
            total_lessons: rows.length,
            lessons_completed: rows.filter((row) => row.completion_type === COMPLETED).length,
            certificate_criteria: 80,
            is_certificate_availed: 1,
          },
        ],
      };
    },
  };
}
