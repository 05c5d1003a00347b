/**
 * What learners did, one row for each lesson or module of a class. After a synchronisation the row
 * that this device wrote can stand beside the server's: only the server's counts then.
 */
const progressRows = (table: string, key: string) => (condition: string) =>
  // SQLite takes the other columns from the row with the minimum.
  `(SELECT *, min(is_local_entry) FROM ${table}
    WHERE institution_id = @institution_id AND ${condition}
    GROUP BY user_id, class_id, ${key})`;

export const lessonProgress = progressRows("users_lessons", "lesson_guid");
export const moduleProgress = progressRows("users_content", "cms_content_id");

export const IN_CLASS = "user_id = @user_id AND class_id = @class_id";

/** A value that the server did not give can be stored as the text "null". */
export const orNull = (column: string) => `nullif(${column}, 'null')`;
export const orZero = (column: string) => `coalesce(${orNull(column)}, 0)`;
export const average = (column: string) => `avg(${orNull(column)})`;

/** An id for a row that this device writes: the server's rows, whose ids are above 0, come later. */
export const localId = (table: string) => `(SELECT min(0, coalesce(min(id), 0)) - 1 FROM ${table})`;
