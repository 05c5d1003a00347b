import { get } from "svelte/store";
import { EnumRoles } from "../../core/enums";
import { host } from "../../core/host/host";
import type { Id, UserSession } from "../../core/records";
import { callWebAPI } from "../../core/server/api";
import { usesDeviceData } from "../../core/server/offline";
import { isServerApp } from "../../core/settings";
import { userStore } from "../../core/stores";
import { checkIfNull } from "../../core/values/numbers";
import { dbConn } from "../database/connection";
import { generatePutQuery } from "../database/put-query";
import { sanitize } from "../database/statements";
import { acceptedData } from "../engine/structure";
import { fetchMark, sinceMark } from "../marks";

/** The people, classes, courses and lessons of the school, and how far its learners are. */

declare module "../../core/server/api" {
  interface Operations {
    /** What has changed since a time, UTC, for a campus or for one learner. */
    offline_campus_structure: { sends: Since; gives: SchoolStructure };
    offline_learner_structure: { sends: Since; gives: SchoolStructure };
    offline_skills: { sends: { updated_on: string; skill_ids: string }; gives: object[] };
  }
}

type Since = { updated_on: string; is_first_time: "0" | "1" };

/** The tables that a structure fills, in this order. */
const tables = [
  "users",
  "users_classes",
  "classes",
  "courses",
  "courses_lessons",
  "lessons_content",
  "content",
  "users_lessons",
  "users_content",
  "users_content_attempts",
] as const;
type Table = (typeof tables)[number];

type StoredRow = Record<string, unknown>;

export type SchoolStructure = {
  [Name in Table]?: StoredRow[];
} & {
  /** Whose places in classes come anew. */
  users_changes?: { id: Id }[];
};

/** What the server's rows do not say of themselves. */
const additions: Partial<Record<Table, (row: StoredRow) => StoredRow>> = {
  // A row of this device's own may have had the same id.
  users_lessons: () => ({ is_local_entry: 0 }),
  users_content: () => ({ is_local_entry: 0 }),
  // Of two rows with the same `sync_guid` the table keeps one.
  users_content_attempts: ({ id, sync_guid }) => ({
    is_synced: 1,
    sync_guid: checkIfNull(sync_guid, id),
  }),
};

const deletion = (table: Table, column: string, ids: unknown[]) =>
  `DELETE FROM ${table} WHERE ${column} IN (${[...new Set(ids)].map(sanitize).join(", ")});\n`;

/** What is no longer there, before what comes in its place. */
function deletionFor(table: Table, { users_changes = [], ...lists }: SchoolStructure): string {
  if (table === "users_classes") {
    return deletion(
      table,
      "user_id",
      users_changes.map(({ id }) => id),
    );
  }
  if (table !== "courses_lessons" && table !== "lessons_content") return "";
  const courses = (lists[table] ?? []).map(({ cms_course_id }) => cms_course_id);
  return deletion(table, "cms_course_id", courses);
}

/**
 * A class can read what its device keeps, and the digest of a password opens a session on the internet,
 * too: those of people who cannot sign in here anyway go, also if they were stored long ago.
 */
function dropUselessDigests(): string {
  const refused = Object.keys(host.refusals).map(sanitize).join(", ");
  return `UPDATE users SET pwd = '' WHERE pwd != '' AND lower(active_role) IN (${refused});\n`;
}

async function store(table: Table, structure: SchoolStructure): Promise<void> {
  const rows = (structure[table] ?? []).map((row) => ({ ...row, ...additions[table]?.(row) }));
  const options = table === "content" ? { date_column_name: "updated_on" } : {};
  const put = rows.length ? await generatePutQuery(rows, table, options) : "";
  const end = table === "users" ? dropUselessDigests() : "";
  const script = deletionFor(table, structure) + put + end;
  if (script) await dbConn.write(script);
}

/** Removes who and what has left the school. */
export function cleanUpCampusStructure(): Promise<void> {
  const ofNoCourse = ["courses", "lessons_content", "courses_lessons", "users_lessons"].map(
    (table) =>
      `DELETE FROM ${table} WHERE cms_course_id NOT IN (SELECT cms_course_id FROM classes);`,
  );
  return dbConn.write(
    `DELETE FROM users WHERE is_deleted = 1;
     DELETE FROM classes WHERE is_active = 0 OR is_deleted = 1;
     DELETE FROM users_classes WHERE class_id NOT IN (SELECT id FROM classes);
     ${ofNoCourse.join("\n")}`,
  );
}

/** The skills of the downloaded questions; without them the reports go on with what is there. */
export async function updateSkills(since: string): Promise<void> {
  try {
    const used = await dbConn.query("SELECT DISTINCT skill_id FROM skills_content;");
    const [known] = await dbConn.query("SELECT 1 FROM skills LIMIT 1;");
    const reply = await callWebAPI("offline_skills", {
      updated_on: known ? since : "2019-01-01",
      skill_ids: used.map(({ skill_id }) => skill_id).join(","),
      isForcedOnline: true,
    });
    const skills = acceptedData(reply);
    if (skills?.length) await dbConn.write(await generatePutQuery(skills, "skills"));
  } catch (error) {
    console.error("The skills could not be brought up to date.", error);
  }
}

/** Whether the device knows that a user is in a class: without a connection, it shows no other. */
export async function knowsPlace(user_id: Id, class_id: Id): Promise<boolean> {
  const sql = "SELECT 1 FROM users_classes WHERE user_id = @user_id AND class_id = @class_id;";
  return (await dbConn.query(sql, { user_id, class_id })).length > 0;
}

/**
 * Brings the structure of the user's campus, or of a learner's own classes, up to date. Resolves
 * with false where the device's data is not worked with. A failed step is made up for by the next.
 */
export async function downloadStructureForCampusAdmin(user: UserSession): Promise<boolean> {
  if (!host.followsConnection && !get(usesDeviceData)) return false;
  const title = `campusstructure-${user.institution_id}-${user.user_id}`;
  const sql = "SELECT date FROM last_sync_dates WHERE title = @title;";
  const [last] = await dbConn.query<{ date: string }>(sql, { title });
  const updated_on = sinceMark(last?.date);
  const date = fetchMark();

  const isLearner = get(userStore).active_role === EnumRoles.LEARNER;
  const reply = await callWebAPI(
    isLearner ? "offline_learner_structure" : "offline_campus_structure",
    { updated_on, is_first_time: isServerApp && !last ? "1" : "0", isForcedOnline: true },
  );
  const structure = acceptedData(reply) ?? {};
  for (const table of tables) await store(table, structure);
  await dbConn.write(
    "INSERT OR REPLACE INTO last_sync_dates (title, date) VALUES (@title, @date);",
    { title, date },
  );
  await cleanUpCampusStructure();
  if (host.shell) await updateSkills(updated_on);
  return true;
}
