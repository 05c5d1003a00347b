import type { Id } from "../../core/records";
import type { DownloadableTable } from "../engine/tables";
import { dbConn } from "./connection";
import { sanitize } from "./statements";

/** Which rows of the device's database belong to which content: tests share questions and texts. */

export const list = (ids: Iterable<Id>) => `(${[...ids].map(sanitize).join()})`;
export const IS_QUESTION = "upper(content_type) IN ('MCQ', 'ARTICLE')";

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

/**
 * What only these contents use: conditions for the rows of each table. Their ids begin with the digit
 * of their kind: 1 for assessments.
 */
export async function rowsOnlyFor(content_ids: Id[]) {
  const [assessments, generics] = [true, false].map(
    (isWanted) =>
      new Set(
        content_ids
          .map(String)
          .filter((id) => id.startsWith("1") === isWanted)
          .map((id) => id.slice(1)),
      ),
  );
  const skills = await unusedSkills(assessments);
  const rows: Record<DownloadableTable, string> = {
    cms_content: `id IN ${list(await onlyIn(skills, "content_id"))}`,
    content_articles: `id IN ${list(await onlyIn(skills, "secondary_content_id"))}`,
    content_generic: `id IN ${list(generics)}`,
  };
  return { assessments, generics, skills, rows };
}
