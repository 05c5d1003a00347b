import { EnumContentStatus } from "../../core/enums";
import { ask, askForRows } from "../../core/server/ask";
import { groupBy } from "../../core/values/lists";
import type { ClassRecord, Id, LessonRecord } from "../../core/records";
import { buildTopicTree, type CourseContent, type TopicEntry } from "../../downloads/topic-tree";

/** What the lessons page asks of the server about a class and its course. */

type Course = { course_id: Id | undefined; class_id: Id | undefined };

declare module "../../core/server/api" {
  interface Operations {
    course_lessons: { sends: Course; gives: LessonRecord[] };
    offline_lessons_content: { sends: Course; gives: CourseContent };
    learner_lesson_stats: { sends: Pick<Course, "class_id">; gives: { report?: StatsRow[] } };
    lessons_search: {
      sends: { search_string: string; page: number; class_id: Id };
      gives: FoundLessons;
    };
    courses: { sends: { grade: string | number }; gives: CourseCard[] };
  }
}

type FoundLessons = { result: LessonRecord[]; total_pages: number };
/** A course of a grade, on the card of a class. */
type CourseCard = ClassRecord & { title: string };

export type TopicLessons = { topic_name: string; lessons: LessonRecord[] };
export type TopicList = { is_loading: boolean; cards: TopicLessons[] };

/** Topics stand in the order of their first lessons, also where their rows lie apart. */
export function topicsOf(rows: LessonRecord[]): TopicLessons[] {
  return [...groupBy(rows, "topic_name")].map(([topic_name = "", lessons]) => ({
    topic_name,
    lessons,
  }));
}

export const isCompleted = ({ completion_type }: LessonRecord) =>
  completion_type === EnumContentStatus.COMPLETED;

/** The lessons of a course in the order in which they are taught. */
export const loadLessons = (course: Course) => askForRows("course_lessons", course);

/** What of the course can be kept on the device. */
export async function loadOfflineLessons(course: Course): Promise<TopicEntry[] | undefined> {
  const content = await ask("offline_lessons_content", course);
  return content && buildTopicTree(content);
}

type LessonStats = {
  average: number;
  /** The percentage of lessons to complete for a certificate. */
  criteria: number;
  isCertificateAvailed: boolean;
};

type StatsRow = {
  total_lessons?: number;
  lessons_completed?: number;
  lessons_avg_accuracy?: number | string | null;
  certificate_criteria?: number | null;
  is_certificate_availed?: number | null;
};

export async function loadStats({ class_id }: Course): Promise<LessonStats | undefined> {
  const stats = await ask("learner_lesson_stats", { class_id });
  const row = stats?.report?.[0];
  return (
    stats && {
      average: Number(row?.lessons_avg_accuracy ?? 0),
      criteria: row?.certificate_criteria ?? 80,
      isCertificateAvailed: Boolean(row?.is_certificate_availed),
    }
  );
}
