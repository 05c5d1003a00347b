import { EnumContentStatus } from "../../core/enums";
import { uniqueId } from "../../core/values/unique-id";
import { applyParams } from "../database/statements";
import type { Answers, Person } from "./answer";
import { localId, orNull, orZero } from "./own-progress";
import { storeSurely } from "./store-surely";

/**
 * How far a learner is, as the lesson player tells it. The synchronisation sends every attempt that
 * has a `sync_guid` and `is_synced` 0; the server gives it its `id`. Rows with `is_local_entry` 1 end
 * when the server's own figures have come.
 */

const { IN_PROGRESS, COMPLETED } = EnumContentStatus;

/** The player reports a playing video so often. */
const HEARTBEAT = 5;
/** What a module that reports no time is taken to have cost. */
const READING_TIME = 10;

const OPEN_ATTEMPT = `user_id = @user_id AND class_id = @class_id AND cms_content_id = @content_id
  AND is_synced = 0 AND is_processed = 0`;

/** Makes a new attempt unless one is open: one that was closed for sending must not grow. */
const OPEN_AN_ATTEMPT = `
  INSERT INTO users_content_attempts (sync_guid, institution_id, user_id, class_id,
    cms_content_id, attempt_number, time_spent_in_seconds, total_time_in_seconds, is_processed,
    is_synced, content_status, completion, json_data)
  SELECT @sync_guid, @institution_id, @user_id, @class_id, @content_id, 1, 0,
    @total_time_in_seconds, 0, 0, ${IN_PROGRESS}, 0, '[]'
  WHERE NOT EXISTS (SELECT 1 FROM users_content_attempts WHERE ${OPEN_ATTEMPT});`;
const IS_OPEN = `rowid = (SELECT min(rowid) FROM users_content_attempts WHERE ${OPEN_ATTEMPT})`;

/** The learner's rows of a module and of its lesson. */
export const MODULE_ROW = `institution_id = @institution_id AND user_id = @user_id
  AND class_id = @class_id AND cms_content_id = @content_id`;
export const LESSON_ROW = `institution_id = @institution_id AND user_id = @user_id
  AND class_id = @class_id AND lesson_guid = @lesson_guid`;

/** Makes both rows where they are missing; `attempted_on` is for that of the lesson. */
export const addRows = (attempted_on: "NULL" | "CURRENT_TIMESTAMP") => `
  INSERT INTO users_content (id, institution_id, cms_content_id, user_id, class_id, avg_accuracy,
    completion, content_status, attempts, last_accuracy, total_questions, correct_questions,
    time_spent_in_seconds, total_time_in_seconds, is_local_entry)
  SELECT ${localId("users_content")}, @institution_id, @content_id, @user_id, @class_id, 0,
    @completion, @content_status, 0, 0, 0, 0, 0, 0, 1
  WHERE NOT EXISTS (SELECT 1 FROM users_content WHERE ${MODULE_ROW});

  INSERT INTO users_lessons (id, institution_id, user_id, class_id, cms_course_id, lesson_guid,
    avg_accuracy, completion, is_shared_by_teacher, attempted_on, is_local_entry)
  SELECT ${localId("users_lessons")}, @institution_id, @user_id, @class_id, @cms_course_id,
    @lesson_guid, 0, 0, 0, ${attempted_on}, 1
  WHERE NOT EXISTS (SELECT 1 FROM users_lessons
    WHERE ${LESSON_ROW} AND cms_course_id = @cms_course_id);`;

/** The part of the lesson's modules that are done, in percent; null for a lesson without any. */
const DONE = `(SELECT min(100, 100.0 * count(DISTINCT cms_content_id) /
    (SELECT total_modules FROM courses_lessons
     WHERE lesson_guid = @lesson_guid AND cms_course_id = @cms_course_id))
  FROM users_content
  WHERE institution_id = @institution_id AND user_id = @user_id AND class_id = @class_id
    AND content_status = ${COMPLETED}
    AND cms_content_id IN (SELECT cms_content_id FROM lessons_content
      WHERE lesson_guid = @lesson_guid AND cms_course_id = @cms_course_id))`;

const HAS_DONE = `${DONE} > 0`;

/** What is complete stays so: its tests can complete a lesson before all of its videos are watched. */
const ROLL_UP = `
  UPDATE users_content SET attempts = attempts + 1 WHERE ${MODULE_ROW} AND ${HAS_DONE};
  UPDATE users_lessons
  SET completion = max(${orZero("completion")}, ${DONE}), attempted_on = CURRENT_TIMESTAMP
  WHERE ${LESSON_ROW} AND ${HAS_DONE};
  UPDATE users_lessons
  SET completion_type = CASE WHEN completion = 100 THEN ${COMPLETED} ELSE ${IN_PROGRESS} END,
    completed_on = coalesce(${orNull("completed_on")},
      CASE WHEN completion = 100 THEN CURRENT_TIMESTAMP END)
  WHERE ${LESSON_ROW} AND ${HAS_DONE} AND completion_type IS NOT ${COMPLETED};`;

const COMPLETE_ATTEMPT = `${OPEN_AN_ATTEMPT}
  UPDATE users_content_attempts
  SET time_spent_in_seconds = time_spent_in_seconds + ${READING_TIME}, completion = 100,
    content_status = ${COMPLETED}
  WHERE ${IS_OPEN} AND content_status IS NOT ${COMPLETED};`;

/** One more heartbeat, of a video that lasts so many seconds. */
const watched = (duration: string) => `
  completion = CASE content_status WHEN ${COMPLETED} THEN completion
    ELSE min(100, 100.0 * (time_spent_in_seconds + ${HEARTBEAT}) / ${duration}) END,
  time_spent_in_seconds = time_spent_in_seconds + ${HEARTBEAT}`;

/** What every statement of a learner's report may name. */
const store = (script: string, fields: object, { user_id, institution_id }: Person) =>
  storeSurely(
    applyParams(script, {
      total_time_in_seconds: 0,
      ...fields,
      user_id,
      institution_id,
      sync_guid: uniqueId(),
    }),
  );

export const progressAnswers: Answers = {
  async set_module_status(fields, person) {
    if (person.prole !== 0) return { data: {} };
    const isDone = Number(fields.content_status) === COMPLETED;
    await store(
      `${isDone ? COMPLETE_ATTEMPT : ""}
       ${addRows("NULL")}
       UPDATE users_content SET completion = @completion, content_status = @content_status
       WHERE ${MODULE_ROW} AND content_status IS NOT ${COMPLETED};
       ${isDone ? ROLL_UP : ""}`,
      { ...fields, completion: isDone ? 100 : 0 },
      person,
    );
    return { data: {} };
  },

  async module_time_save(fields, person) {
    if (person.prole !== 0) return { data: {} };
    const status = (fields.content_status ?? null) !== null ? "@content_status" : "content_status";
    await store(
      `${OPEN_AN_ATTEMPT}
       UPDATE users_content_attempts SET ${watched("total_time_in_seconds")},
         content_status = CASE content_status WHEN ${COMPLETED} THEN ${COMPLETED} ELSE ${status} END
       WHERE ${IS_OPEN};
       UPDATE users_content SET ${watched("CAST(@total_time_in_seconds AS REAL)")},
         total_time_in_seconds = @total_time_in_seconds
       WHERE ${MODULE_ROW};
       UPDATE users_content SET content_status = ${COMPLETED}
       WHERE ${MODULE_ROW} AND completion = 100;`,
      fields,
      person,
    );
    return { data: [] };
  },
};
