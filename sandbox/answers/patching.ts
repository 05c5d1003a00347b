import type { Handlers } from "../operation";

const SUBJECTS = ["Mathematics", "Science", "English", "Pashto", "Dari"];

/** More than fit on a page: five subjects in seven grades. */
const courses = SUBJECTS.flatMap((subject, index) =>
  Array.from({ length: 7 }, (_, step) => ({
    // The first ones are taught here, too, so that there is something to fetch.
    cms_course_id: step === 6 && index < 2 ? 72 - index : 1000 + index * 10 + step,
    title: `${subject} for grade ${step + 1}`,
    grade: String(step + 1),
    subject,
  })),
);

export const handlers: Handlers = {
  patch_lessons: () => ({ results: courses }),
};
