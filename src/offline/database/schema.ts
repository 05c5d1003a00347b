/*
 * Defines the tables, later columns and indexes of the local SQLite database, and brings a
 * database of another version, or an empty one, to that layout. `bringUpToDate` compares the
 * stored version with `dbVersion`; on a difference it creates missing tables, adds missing columns
 * and stores the version, and in either case it then adds missing indexes. The order matters,
 * since columns and indexes can only be added to tables that exist. No state is kept in memory
 * between calls: each step asks the database itself what it has, so a call after a run that broke
 * off finds what is still undone.
 */
import type { Device } from "../../core/host/host";

/** The schema that this program works with. Phones, shells and classroom servers hold the same. */
export const dbVersion = 10;

/**
 * The school's data as the server delivers it, the downloaded content, and what was done offline.
 * The names, types, defaults and conflict rules are those of the databases that are in use.
 */
const tables = {
  users: `
    id INTEGER PRIMARY KEY, username TEXT NOT NULL, pwd TEXT NOT NULL, full_name TEXT,
    email TEXT NOT NULL, profile_image TEXT, institution_id INTEGER, active_role TEXT,
    roles TEXT DEFAULT '', school_id INTEGER DEFAULT 0, school_family_id INTEGER DEFAULT 0,
    created_on TEXT, last_activity_on TEXT, gender INTEGER, unique_id TEXT, phone_number TEXT,
    metadata TEXT, is_deleted INTEGER DEFAULT 0, is_suspended INTEGER DEFAULT 0, updated_on TEXT,
    region TEXT, address TEXT, b2c_school_name TEXT, login_type INTEGER DEFAULT 0,
    profile_completion_step INTEGER DEFAULT 0, current_language INTEGER DEFAULT 0
  `,
  users_classes: `
    id INTEGER PRIMARY KEY, institution_id INTEGER, class_id INTEGER, user_id INTEGER,
    role INTEGER, updated_on TEXT
  `,
  lessons_content: `
    id INTEGER PRIMARY KEY, cms_course_id INTEGER, lesson_guid TEXT, cms_content_id INTEGER,
    module_order INTEGER, is_deleted INTEGER DEFAULT 0, updated_on TEXT,
    is_teacher_only INTEGER DEFAULT 0
  `,
  courses_lessons: `
    id INTEGER PRIMARY KEY, cms_course_id INTEGER, topic_name TEXT, lesson_guid TEXT,
    lesson_num INTEGER DEFAULT 0, lesson_name TEXT, total_modules INTEGER,
    is_deleted INTEGER DEFAULT 0, updated_on TEXT
  `,
  courses: `
    id INTEGER PRIMARY KEY, institution_id INTEGER, cms_course_id INTEGER NOT NULL, title TEXT,
    image TEXT, grade TEXT, subject TEXT, completion_type INTEGER DEFAULT 0,
    min_completion_percentage REAL DEFAULT 75, is_offline_allowed INTEGER DEFAULT 0,
    timezone TEXT DEFAULT 'Asia/Karachi', total_lessons INTEGER DEFAULT 0,
    is_unpublished INTEGER DEFAULT 0, updated_on TEXT
  `,
  content: `
    id INTEGER PRIMARY KEY, cms_content_id INTEGER, title TEXT, content_type TEXT,
    content_subtype TEXT, launch_url TEXT, direct_url TEXT, image TEXT, language TEXT,
    updated_on TEXT, is_deleted INTEGER DEFAULT 0
  `,
  classes: `
    id INTEGER PRIMARY KEY, institution_id INTEGER, class_code TEXT, grade TEXT, subject TEXT,
    title TEXT, section TEXT, image TEXT, cms_course_id INTEGER,
    is_stream_disabled INTEGER DEFAULT 0, is_active INTEGER DEFAULT 1, start_date TEXT,
    end_date TEXT, total_students INTEGER DEFAULT 0, created_on TEXT, created_by INTEGER,
    is_deleted INTEGER DEFAULT 0, deleted_by INTEGER, deleted_on TEXT, modified_on TEXT,
    modified_by INTEGER, updated_on TEXT
  `,
  users_lessons: `
    id INTEGER PRIMARY KEY, institution_id INTEGER, user_id INTEGER, class_id INTEGER,
    cms_course_id INTEGER, lesson_guid TEXT, avg_accuracy REAL, completion REAL,
    completion_type INTEGER DEFAULT 0, is_trackable_attempted INTEGER DEFAULT 0,
    is_shared_by_teacher INTEGER DEFAULT 0, attempted_on TEXT, completed_on TEXT
  `,
  cms_content: `
    id INTEGER PRIMARY KEY, article_id INTEGER DEFAULT 0, question TEXT, option1 TEXT,
    correct1 TEXT, option2 TEXT, correct2 TEXT, option3 TEXT, correct3 TEXT, option4 TEXT,
    correct4 TEXT, feedback TEXT, metadata1 TEXT, metadata2 TEXT, metadata3 TEXT, metadata4 TEXT,
    metadata5 TEXT, taxonomy TEXT, category TEXT, subcategory TEXT, mastery_topic TEXT,
    skill TEXT, secondary_skill TEXT, difficulty INTEGER, content_type TEXT,
    institution_id INTEGER, creator_institution_id INTEGER, modified_by INTEGER,
    modified_on TEXT, past_paper INTEGER, json_data TEXT, copied_from_id INTEGER,
    is_published INTEGER NOT NULL DEFAULT 0, is_global INTEGER NOT NULL DEFAULT 0,
    author_id INTEGER DEFAULT 0, lms_content_id INTEGER, lms_article_id INTEGER, edit_guid TEXT,
    is_read_only INTEGER NOT NULL DEFAULT 0, is_deleted INTEGER NOT NULL DEFAULT 0,
    container_id TEXT, size_bytes INTEGER DEFAULT 0, is_processed INTEGER DEFAULT 0,
    is_offline_required INTEGER DEFAULT 0, retries INTEGER DEFAULT 0,
    is_downloadable INTEGER DEFAULT 0, client_retries INTEGER DEFAULT 0,
    is_ready INTEGER DEFAULT 0
  `,
  content_articles: `
    id INTEGER PRIMARY KEY, institution_id INTEGER, article_title TEXT, article_text TEXT,
    copied_from_id INTEGER, author_id INTEGER, lms_article_id INTEGER,
    is_published INTEGER NOT NULL DEFAULT 0, container_id TEXT, updated_on TEXT,
    is_deleted INTEGER NOT NULL DEFAULT 0, size_bytes INTEGER DEFAULT 0,
    is_processed INTEGER DEFAULT 0, is_offline_required INTEGER DEFAULT 0,
    retries INTEGER DEFAULT 0, is_downloadable INTEGER DEFAULT 0,
    client_retries INTEGER DEFAULT 0, is_ready INTEGER DEFAULT 0
  `,
  content_assessments: `
    id INTEGER PRIMARY KEY, institution_id INTEGER NOT NULL, title TEXT,
    skill_id INTEGER NOT NULL, article_id INTEGER DEFAULT 0, no_of_skills INTEGER,
    show_questions INTEGER, is_question_randomization INTEGER NOT NULL DEFAULT 0,
    is_option_randomization INTEGER NOT NULL DEFAULT 0, json_data TEXT, author_id INTEGER,
    container_id TEXT, updated_on TEXT, is_deleted INTEGER NOT NULL DEFAULT 0,
    is_offline_required INTEGER DEFAULT 0
  `,
  content_generic: `
    id INTEGER PRIMARY KEY, institution_id INTEGER, content_type TEXT, title TEXT,
    description TEXT, json_data TEXT, ogame_data TEXT, lms_content_id INTEGER,
    copied_from_id INTEGER, creator_institution_id INTEGER, author_id INTEGER, sub_type TEXT,
    culture_id INTEGER, is_published INTEGER, container_id TEXT, updated_on TEXT,
    is_deleted INTEGER, size_bytes INTEGER DEFAULT 0, is_downloadable INTEGER DEFAULT 0,
    is_processed INTEGER DEFAULT 0, is_downloaded INTEGER DEFAULT 0, retries INTEGER DEFAULT 0,
    is_offline_required INTEGER DEFAULT 0, client_retries INTEGER DEFAULT 0,
    is_ready INTEGER DEFAULT 0
  `,
  skills_content: `
    id INTEGER PRIMARY KEY, institution_id INTEGER, skill_id INTEGER NOT NULL,
    content_id INTEGER NOT NULL, secondary_content_id INTEGER DEFAULT 0,
    content_type TEXT NOT NULL, title TEXT, is_deleted INTEGER DEFAULT 0, updated_on TEXT,
    is_offline_required INTEGER DEFAULT 0
  `,
  last_sync_dates: `
    title TEXT PRIMARY KEY, date TEXT
  `,
  content_download: `
    cms_course_id INTEGER PRIMARY KEY, content_types TEXT, content_ids TEXT, date TEXT
  `,
  files: `
    url TEXT PRIMARY KEY, guid TEXT
  `,
  local_store: `
    id TEXT PRIMARY KEY, json_data TEXT
  `,
  players: `
    id TEXT PRIMARY KEY, name TEXT, version TEXT, url TEXT, other_ids TEXT
  `,
  assessments_attempts: `
    id INTEGER PRIMARY KEY, institution_id INTEGER, assessment_id INTEGER, user_id INTEGER,
    is_completed INTEGER, questions_attempted INTEGER, total_questions INTEGER,
    bookmarking_data TEXT
  `,
  users_bookmarking: `
    user_id INTEGER, content_id INTEGER, json_data TEXT, PRIMARY KEY (user_id, content_id)
  `,
  users_content_attempts: `
    id INTEGER UNIQUE ON CONFLICT REPLACE, institution_id INTEGER, user_id INTEGER,
    class_id INTEGER, cms_content_id INTEGER, attempt_number INTEGER, json_data TEXT,
    accuracy REAL, total_questions INTEGER, correct_questions INTEGER,
    time_spent_in_seconds INTEGER DEFAULT 0, is_processed INTEGER DEFAULT 1,
    is_synced INTEGER DEFAULT 0, attempted_on DATETIME DEFAULT CURRENT_TIMESTAMP,
    content_status INTEGER DEFAULT 0, completion REAL, total_time_in_seconds INTEGER,
    synced_on DATETIME, sync_guid TEXT UNIQUE ON CONFLICT REPLACE
  `,
  users_clickers: `
    user_id INTEGER PRIMARY KEY, clicker_id INTEGER,
    updated_on DATETIME DEFAULT CURRENT_TIMESTAMP
  `,
  files_dep: `
    content_id INTEGER, cms_course_id INTEGER, guid TEXT, is_assessment INTEGER,
    UNIQUE (content_id, cms_course_id, guid, is_assessment) ON CONFLICT REPLACE
  `,
  db_version: `
    id TEXT PRIMARY KEY ON CONFLICT REPLACE, version INTEGER
  `,
  users_content: `
    id INTEGER PRIMARY KEY ON CONFLICT REPLACE, institution_id INTEGER, user_id INTEGER,
    class_id INTEGER, cms_content_id INTEGER, avg_accuracy REAL, completion INTEGER,
    content_status INTEGER, attempts INTEGER, last_accuracy REAL, total_questions INTEGER,
    correct_questions INTEGER, time_spent_in_seconds INTEGER, total_time_in_seconds INTEGER,
    attempted_on DATETIME DEFAULT CURRENT_TIMESTAMP
  `,
  skills: `
    id INTEGER PRIMARY KEY ON CONFLICT REPLACE, category TEXT, subcategory TEXT,
    mastery_topic TEXT, skill TEXT, last_updated DATETIME DEFAULT CURRENT_TIMESTAMP
  `,
};
/**
 * Ties the lists below to the keys of `tables`, so a misspelt table name there fails the type
 * check. Column names are plain strings and are checked by nothing until SQLite runs the
 * statement.
 */
export type TableName = keyof typeof tables;

/** Columns that came later; databases of any age may lack some of them. */
const addedColumns: [table: TableName, column: string, type: string][] = [
  ["classes", "alias", "TEXT DEFAULT NULL"],
  ["users_lessons", "is_local_entry", "INTEGER DEFAULT 0"],
  ["lessons_content", "module_alias", "TEXT DEFAULT NULL"],
  ["lessons_content", "is_teacher_only", "INTEGER DEFAULT 0"],
  ["users", "metadata", "TEXT DEFAULT NULL"],
  ["users_content", "is_local_entry", "INTEGER DEFAULT 0"],
];

/** Without them a question to a full device would go through every row. */
const indexes: [table: TableName, columns: string][] = [
  ["users_classes", "user_id"],
  ["users_classes", "class_id"],
  ["courses_lessons", "cms_course_id, lesson_guid"],
  ["lessons_content", "cms_course_id, lesson_guid"],
  ["lessons_content", "lesson_guid"],
  ["content", "cms_content_id"],
  ["skills_content", "skill_id"],
  ["users_lessons", "user_id, class_id, lesson_guid"],
  ["users_lessons", "class_id, user_id, lesson_guid"],
  ["users_content", "user_id, class_id, cms_content_id"],
  ["users_content_attempts", "user_id, class_id, cms_content_id"],
];

/**
 * One script with a statement for each table, such as `CREATE TABLE IF NOT EXISTS files (url TEXT
 * PRIMARY KEY, guid TEXT);`. A table that exists is left exactly as it is, even when its columns
 * differ from those above. A column added to `tables` alone therefore reaches new databases but
 * not those in use; these need an entry in `addedColumns` as well.
 */
const createTables = Object.entries(tables)
  .map(([name, columns]) => `CREATE TABLE IF NOT EXISTS ${name} (${columns});`)
  .join("\n");

/** Databases of the current version are in use without them. */
async function addIndexes(device: Device): Promise<void> {
  // The answer holds one list of rows for each statement; there is one statement here, so the
  // first list is all of it.
  const [stored] = await device.queryDatabase(
    "SELECT name FROM sqlite_master WHERE type = 'index';",
  );
  const names = new Set(stored.map(({ name }) => name));
  const missing = indexes.flatMap(([table, columns]) => {
    // The name is derived from table and columns: `lessons_content` with "cms_course_id,
    // lesson_guid" gives `lessons_content_by_cms_course_id_lesson_guid`. The separator must be
    // exactly a comma and one space, or the name would contain characters that SQLite does not
    // accept unquoted. An entry whose columns change gets a new name and so a new index, while the
    // index under the former name stays, as nothing here drops it.
    const name = `${table}_by_${columns.replaceAll(", ", "_")}`;
    return names.has(name) ? [] : `CREATE INDEX IF NOT EXISTS ${name} ON ${table} (${columns});`;
  });
  // When every index is there, nothing is written, so the usual call costs a single query.
  if (missing.length) await device.writeDatabase(missing.join("\n"));
}

/**
 * Compares for equality, so a higher stored number counts as outdated just as a lower one does,
 * and `addTables` then overwrites it with `dbVersion`.
 */
async function isCurrent(device: Device): Promise<boolean> {
  // Asking `db_version` directly would fail in an empty database. This function gives a row for
  // each column of the table and no rows when there is no such table, so a missing table shows as
  // an undefined first row.
  const [[isThere]] = await device.queryDatabase("SELECT 1 FROM pragma_table_info('db_version');");
  if (!isThere) return false;
  const [[stored]] = await device.queryDatabase("SELECT version FROM db_version;");
  // A table without a row leaves `stored` undefined, which is not equal to 10 either: that is the
  // state after a run that created the tables but did not get as far as the version.
  return stored?.version === dbVersion;
}

/**
 * Brings an older or an empty database up to date; every row stays. The version is written last and
 * together with the last change: a program that ends halfway starts over the next time.
 */
export async function bringUpToDate(device: Device): Promise<void> {
  // Must be asked before `addTables`, which stores the current version; asked afterwards, it would
  // hide that there was anything to tidy up at the end.
  const isOutdated = !(await isCurrent(device));
  // Skipped when the stored version matches. A new table or a new entry in `addedColumns`
  // therefore reaches databases that already store this version only once `dbVersion` is raised.
  if (isOutdated) await addTables(device);
  // Runs for a current database too, so a new entry in `indexes` needs no higher version. It comes
  // after the tables because an index on a missing table, or on a missing column, is an error. If
  // it fails, the version may already be stored, but the next call tries the indexes again.
  await addIndexes(device);
  // Not awaited: the caller goes on while the file is being rebuilt, and a failure is only a
  // warning because the data is complete without it. SQLite refuses VACUUM inside a transaction,
  // so it must not be joined to a script that opens one.
  if (isOutdated) device.queryDatabase("VACUUM;").catch(console.warn);
}

/**
 * Repeating it does no harm: existing tables are passed over, existing columns are skipped and the
 * version row is replaced.
 */
async function addTables(device: Device): Promise<void> {
  // Has to be finished before the columns are looked up. For a missing table `table_info` gives no
  // rows, so each added column would seem to be missing and its ALTER TABLE would fail.
  await device.writeDatabase(createTables);

  const changes: string[] = [];
  for (const [table, column, type] of addedColumns) {
    const [columns] = await device.queryDatabase(`PRAGMA table_info(${table});`);
    // SQLite has no "if not exists" for columns, and adding one twice is an error that would keep
    // the version from being stored. The check is needed even for a new database: `users.metadata`
    // is already in its CREATE TABLE and is skipped, whereas `classes.alias` is not and gets
    // added.
    if (columns.some(({ name }) => name === column)) continue;
    // Rows that are already stored read the default of the new column: a lesson in `users_lessons`
    // from before gets 0 for `is_local_entry`.
    changes.push(`ALTER TABLE ${table} ADD COLUMN ${column} ${type};`);
  }
  // The fixed id 'version' is the primary key, so the row is replaced and the table keeps one row
  // for it. `isCurrent` relies on that, as it reads the first row without asking for an id.
  changes.push(`INSERT OR REPLACE INTO db_version (id, version) VALUES ('version', ${dbVersion});`);
  // There is always something to write here, since the version is in the list even when no column
  // is missing.
  await device.writeDatabase(changes.join("\n"));
}
