import { get } from "svelte/store";
import { extractPaths } from "../core/content/file-names";
import type { Row } from "../core/host/host";
import type { DownloadRecord, Id } from "../core/records";
import { downloadsStore } from "../core/stores";
import { isSameId } from "../core/values/same-id";
import { dbConn } from "../offline/database/connection";
import { IS_QUESTION, list, rowsOnlyFor } from "../offline/database/content-rows";
import { sanitize } from "../offline/database/statements";
import { broughtOf } from "../offline/download-records";
import { type DownloadableTable, downloadableTables } from "../offline/engine/tables";
import { downloadsOfOthers } from "../offline/kept-downloads";
import { isDownloadedContent } from "./topic-tree";

/**
 * Takes content from the device. Tests share questions, texts and pictures: what is still used by
 * something that stays here stays, too.
 */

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
async function forget(course_id: Id, ids: Id[], downloads: DownloadRecord[]): Promise<string> {
  const [asked] = await dbConn.query<{ content_ids: string | null }>(
    "SELECT content_ids FROM content_download WHERE cms_course_id = @course_id;",
    { course_id },
  );
  if (!asked?.content_ids) return "";
  const gone = new Set(ids.map(String));
  const left = asked.content_ids.split(",").filter((id) => !gone.has(id));
  // The course's row knows the choice of the last download alone.
  left.push(...broughtOf(course_id, downloads).filter((id) => !left.includes(id)));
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
  const ofOthers = await downloadsOfOthers();
  // A school's staff brings whole courses, which name none of their contents.
  const isWhole = ofOthers.some(({ courses }) =>
    courses.some((course) => isSameId(course.course_id, course_id) && !course.content_ids.length),
  );
  if (isWhole) return;
  const theirs = new Set(
    ofOthers.flatMap(({ courses }) => courses.flatMap((course) => course.content_ids.map(String))),
  );
  const leaving = ids.filter((id) => !theirs.has(String(id)));
  const unused = leaving.filter((id) => !isDownloadedContent({ cms_content_id: [id] }));
  const { assessments, generics, skills, rows } = await rowsOnlyFor(unused);
  const tables = Object.entries(rows) as [DownloadableTable, string][];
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
      await forget(course_id, leaving, [...get(downloadsStore), ...ofOthers]),
    ].join("\n"),
  );

  const files = `url IN ${list(await unusedFiles(addresses))}`;
  const stored = await dbConn.query<{ guid: string }>(`SELECT guid FROM files WHERE ${files};`);
  if (!stored.length) return;
  await dbConn.deleteFiles(stored.map(({ guid }) => guid));
  await dbConn.write(`DELETE FROM files WHERE ${files};`);
}
