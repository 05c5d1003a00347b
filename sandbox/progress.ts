import { EnumContentStatus } from "../src/core/enums";
import { lessonsOf, required } from "./courses";
import { perSchool, type School } from "./per-school";
import { classmates } from "./people";

const { NOT_STARTED, IN_PROGRESS, COMPLETED, FAILED } = EnumContentStatus;

export type ModuleProgress = {
  content_status: number;
  completion: number;
  attempts: number;
  time_spent_in_seconds: number;
  /** In percent, where the content gives a score. */
  accuracy?: number;
  /** UTC; when it was last worked on. */
  attempted_on?: string;
};

/** Kinds of content that ask questions. */
export const SCORED = ["assessment", "game", "mcq"];
const DAY = 86_400_000;

/** UTC, as the server writes times. */
export const timeText = (time = Date.now()) =>
  new Date(time).toISOString().slice(0, 19).replace("T", " ");

class Progress {
  private modules = new Map<string, ModuleProgress>();

  /** A learner's progress in a module of a class; changes to it stay. */
  of(user_id: number, class_id: unknown, content_id: unknown): ModuleProgress {
    const key = [user_id, class_id, content_id].join(" ");
    const known = this.modules.get(key) ?? {
      content_status: NOT_STARTED,
      completion: 0,
      attempts: 0,
      time_spent_in_seconds: 0,
    };
    this.modules.set(key, known);
    return known;
  }

  ofLesson(user_id: number, class_id: unknown, lesson_guid: string) {
    const steps = required(lesson_guid);
    const states = steps.map((step) =>
      step.map(({ cms_content_id }) => this.of(user_id, class_id, cms_content_id).content_status),
    );
    const done = states.filter((step) => step.includes(COMPLETED)).length;
    let completion_type: number = states.flat().some(Boolean) ? IN_PROGRESS : NOT_STARTED;
    if (done === steps.length) completion_type = COMPLETED;
    else if (states.every((step) => step.includes(COMPLETED) || step.includes(FAILED))) {
      completion_type = FAILED;
    }
    return { completion: Math.round((done / steps.length) * 100), completion_type };
  }

  /** Whole lessons, then begun ones; some learners score so much more or less than others. */
  begin(user_id: number, class_id: number, course: number, finished: number, skill = 0) {
    for (const { lesson_guid, lesson_num } of lessonsOf(course)) {
      if (lesson_num === 1) continue;
      required(lesson_guid).forEach(([{ cms_content_id, content_type }], index) => {
        const known = this.of(user_id, class_id, cms_content_id);
        const isTest = content_type === "assessment";
        if (lesson_num <= finished) known.content_status = COMPLETED;
        else if (lesson_num === finished + 1) known.content_status = isTest ? FAILED : COMPLETED;
        else if (lesson_num <= finished + 3 && index < 2) {
          known.content_status = index === 0 ? COMPLETED : IN_PROGRESS;
        }
        known.completion = known.content_status === COMPLETED ? 100 : 0;
        if (known.content_status === NOT_STARTED) return;
        // About two lessons in three days, the last one yesterday.
        const days = Math.max(0, finished - lesson_num) * 1.5 + 1;
        known.attempted_on = timeText(Date.now() - days * DAY);
        known.attempts = 1;
        known.time_spent_in_seconds = 60 + ((cms_content_id * 13) % 400);
        if (SCORED.includes(content_type)) {
          const accuracy = 40 + ((cms_content_id * 37) % 61) + skill;
          known.accuracy = Math.min(100, Math.max(0, accuracy));
        }
      });
    }
  }
}

/** Who is how far; some have learned before the school opened. */
export const progress = perSchool(() => {
  const known = new Progress();
  known.begin(1, 501, 71, 8);
  // Close to the certificate; the teacher, who is also a learner, has reached it.
  known.begin(1, 502, 72, 15);
  known.begin(2, 501, 71, 18);
  known.begin(10, 503, 73, 420);
  classmates.forEach(({ user_id }, index) => {
    const skill = ((index * 29) % 70) - 45;
    known.begin(user_id, 501, 71, (index * 7) % 15, skill);
    known.begin(user_id, 502, 72, (index * 5) % 18, skill);
  });
  return known;
});

/** The class's lessons as the lists show them to a person. */
export function lessonRows(school: School, user_id: number, course_id: unknown, class_id: unknown) {
  return lessonsOf(course_id).map((lesson) => ({
    ...lesson,
    ...progress(school).ofLesson(user_id, class_id, lesson.lesson_guid),
  }));
}
