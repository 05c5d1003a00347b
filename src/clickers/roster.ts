import { get } from "svelte/store";
import type { Id } from "../core/records";
import { clickerAttendance, routerStore } from "../core/stores";
import { dbConn } from "../offline/database/connection";
import { generatePutQuery } from "../offline/database/put-query";
import { withNulls } from "../offline/database/statements";
import { type ClickerRosterEntry, openRoster } from "./pairing";

/** Which learner has which clicker: in the device's database and, for a day, as the class left it. */

const A_DAY = 24 * 60 * 60 * 1000;

/** The learners of a class with the clickers that they had last. */
export async function getStudentsData(class_id: Id | undefined): Promise<ClickerRosterEntry[]> {
  const columns = await dbConn.query<{ name: string }>(
    "SELECT name FROM pragma_table_info('users') WHERE name NOT IN ('id', 'pwd');",
  );
  const rows = await dbConn.query<ClickerRosterEntry>(
    `SELECT users.id AS user_id, ${columns.map(({ name }) => `users.${name}`).join()}, clicker_id
     FROM users LEFT JOIN users_clickers ON users_clickers.user_id = users.id
     WHERE users.id IN (SELECT user_id FROM users_classes WHERE class_id = @class_id AND role = 0);`,
    { class_id },
  );
  return withNulls(rows);
}

export async function saveClickersData(roster: ClickerRosterEntry[]): Promise<void> {
  const pairs = roster.map(({ user_id, clicker_id }) => ({ user_id, clicker_id }));
  await dbConn.write(await generatePutQuery(pairs, "users_clickers"));
}

type Skills = { skills?: { total_questions: Id }[] } | null;

/** How many questions a downloaded assessment has, and how many of them it asks. */
export async function getAvailableQuestions(id: Id) {
  const [assessment] = await dbConn.query(
    "SELECT show_questions, json_data FROM content_assessments WHERE id = @id;",
    { id },
  );
  const show_questions = Number(assessment?.show_questions ?? 0);
  const { skills }: NonNullable<Skills> = JSON.parse(String(assessment?.json_data ?? null)) ?? {};
  // An assessment about one skill alone doesn't list it.
  const total_questions = skills
    ? skills.reduce((sum, skill) => sum + Number(skill.total_questions), 0)
    : show_questions;
  return { total_questions, show_questions };
}

// The class as it was left

const currentClass = () => get(routerStore).class_id ?? "";

export function forgetRoster(): void {
  const class_id = currentClass();
  clickerAttendance.update((records) => records.filter((record) => record.class_id !== class_id));
}

export function keepRoster(value: ClickerRosterEntry[], expiry: number): void {
  forgetRoster();
  const record = { class_id: currentClass(), value: structuredClone(value), expiry };
  clickerAttendance.update((records) => [...records, record]);
}

export const expiryFromNow = () => Date.now() + A_DAY;

/** The class as it was left today, with those who have come since. */
export function restoreRoster(learners: ClickerRosterEntry[]): ClickerRosterEntry[] {
  const kept = get(clickerAttendance).find(({ class_id }) => class_id === currentClass());
  const isValid = kept !== undefined && kept.expiry > Date.now();
  return openRoster(learners, isValid ? (kept.value as ClickerRosterEntry[]) : []);
}
