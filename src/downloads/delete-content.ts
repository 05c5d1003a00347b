import { extractPaths } from "../core/content/file-names";
import type { Row } from "../core/host/host";
import type { Id } from "../core/records";
import { dbConn } from "../offline/database/connection";
import { sanitize } from "../offline/database/statements";
import { type DownloadableTable, downloadableTables } from "../offline/engine/tables";
import { isDownloadedContent } from "./topic-tree";

/**
 * Takes content from the device. Tests share questions, texts and pictures: what is still used by
 * something that stays here stays, too.
 */

const list = (ids: Iterable<Id>) => `(${[...ids].map(sanitize).join()})`;
const IS_QUESTION = "upper(content_type) IN ('MCQ', 'ARTICLE')";

type Assessment = { id: Id; skill_id: Id; json_data: string | null };

function skillsOf({ skill_id, json_data }: Assessment): string[] {
  let skills: { skill_id: Id }[] = [];
  try {
    skills = JSON.parse(json_data || "null")?.skills ?? [];
  } catch (error) {
    console.error("An assessment's record is damaged.", error);
  }
  return [skill_id, ...skills.map((skill) => skill.skill_id)].map(String);
}

/** The skills that no assessment asks about once these have gone. */
async function unusedSkills(ids: Set<string>): Promise<Set<string>> {
  const all = await dbConn.query<Assessment>(
    "SELECT id, skill_id, json_data FROM content_assessments;",
  );
  const isLeaving = ({ id }: Assessment) => ids.has(String(id));
  const used = new Set(all.filter((one) => !isLeaving(one)).flatMap(skillsOf));
  return new Set(
    all
      .filter(isLeaving)
      .flatMap(skillsOf)
      .filter((skill) => !used.has(skill)),
  );
}

/** What only the questions of those skills use: the questions themselves, or their texts. */
async function onlyIn(skills: Set<string>, column: "content_id" | "secondary_content_id") {
  const rows = await dbConn.query<{ id: Id }>(
    `SELECT ${column} AS id FROM skills_content WHERE ${IS_QUESTION}
     GROUP BY ${column} HAVING min(skill_id IN ${list(skills)}) = 1;`,
  );
  return rows.map(({ id }) => id);
}

const BATCH = 1000;

const pathsIn = (rows: Row[]) =>
  rows.flatMap((row) => Object.values(row).flatMap((text) => extractPaths(text as string | null)));

const texts = (table: DownloadableTable, condition: string) =>
  `SELECT ${downloadableTables[table].join()} FROM ${table} WHERE ${condition};`;

/** Those of the addresses that nothing on the device names. */
async function unusedFiles(addresses: Set<string>): Promise<Set<string>> {
  const unused = new Set(addresses);
  for (const table of Object.keys(downloadableTables) as DownloadableTable[]) {
    for (let last: Id = -1, isDone = false; !isDone && unused.size;) {
      const rows: Row[] = await dbConn.query(
        `SELECT id, ${downloadableTables[table].join()} FROM ${table}
         WHERE id > ${last} ORDER BY id LIMIT ${BATCH};`,
      );
      for (const path of pathsIn(rows)) unused.delete(path);
      isDone = rows.length < BATCH;
      last = Number(rows.at(-1)?.id ?? last);
    }
  }
  return unused;
}

/** What was asked for of a course, without what goes: a synchronisation must not bring it back. */
async function forget(course_id: Id, ids: Id[]): Promise<string> {
  const [asked] = await dbConn.query<{ content_ids: string | null }>(
    "SELECT content_ids FROM content_download WHERE cms_course_id = @course_id;",
    { course_id },
  );
  if (!asked?.content_ids) return "";
  const gone = new Set(ids.map(String));
  const left = asked.content_ids.split(",").filter((id) => !gone.has(id));
  const course = `cms_course_id = ${sanitize(course_id)}`;
  return left.length
    ? `UPDATE content_download SET content_ids = ${sanitize(left.join())} WHERE ${course};`
    : `DELETE FROM content_download WHERE ${course};`;
}

/**
 * The ids begin with the digit of their kind: 1 for assessments. The list of downloads no longer has
 * them for this course; what it has for another one stays.
 */
export async function deleteContent(course_id: Id, ids: Id[]): Promise<void> {
  const unused = ids.filter((id) => !isDownloadedContent({ cms_content_id: [id] }));
  const [assessments, generics] = [true, false].map(
    (isWanted) =>
      new Set(
        unused
          .map(String)
          .filter((id) => id.startsWith("1") === isWanted)
          .map((id) => id.slice(1)),
      ),
  );
  const skills = await unusedSkills(assessments);
  const leaving: Record<DownloadableTable, string> = {
    cms_content: `id IN ${list(await onlyIn(skills, "content_id"))}`,
    content_articles: `id IN ${list(await onlyIn(skills, "secondary_content_id"))}`,
    content_generic: `id IN ${list(generics)}`,
  };
  const tables = Object.entries(leaving) as [DownloadableTable, string][];
  const addresses = new Set<string>();
  for (const [table, condition] of tables) {
    for (const path of pathsIn(await dbConn.query(texts(table, condition)))) addresses.add(path);
  }

  await dbConn.write(
    [
      ...tables.map(([table, condition]) => `DELETE FROM ${table} WHERE ${condition};`),
      `DELETE FROM skills_content WHERE ${IS_QUESTION} AND skill_id IN ${list(skills)};`,
      `DELETE FROM skills_content WHERE NOT ${IS_QUESTION} AND content_id IN ${list(generics)};`,
      `DELETE FROM content_assessments WHERE id IN ${list(assessments)};`,
      await forget(course_id, ids),
    ].join("\n"),
  );

  const files = `url IN ${list(await unusedFiles(addresses))}`;
  const stored = await dbConn.query<{ guid: string }>(`SELECT guid FROM files WHERE ${files};`);
  if (!stored.length) return;
  await dbConn.deleteFiles(stored.map(({ guid }) => guid));
  await dbConn.write(`DELETE FROM files WHERE ${files};`);
}
