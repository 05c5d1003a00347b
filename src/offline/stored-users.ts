import type { Id } from "../core/records";
import { dbConn } from "./database/connection";

/** The people of the school as the device knows them. */

type Credentials = { username: string; pwd: string };

/** How a user signs in to the server; `pwd` is the password's digest, never shown or logged. */
export async function getUserCredentails(userId: Id | undefined): Promise<Credentials | ""> {
  const sql = "SELECT username, pwd FROM users WHERE id = @userId;";
  const [user] = await dbConn.query<Credentials>(sql, { userId });
  return user ?? "";
}

/** With a former password the device could open no new session for its user. */
export const keepPassword = (userId: Id | undefined, pwd: string) =>
  dbConn.write("UPDATE users SET pwd = @pwd WHERE id = @userId;", { userId, pwd });

/** Whether the last synchronisation brought them. */
export async function knowsPerson(userId: Id | undefined): Promise<boolean> {
  const sql = "SELECT 1 FROM users WHERE id = @userId;";
  return (await dbConn.query(sql, { userId })).length > 0;
}

export async function checkIfUsersExistInDB(): Promise<boolean> {
  return (await dbConn.query("SELECT 1 FROM users LIMIT 1;")).length > 0;
}

/** Whose data the device holds; the empty text when it holds none. */
export async function getCurrentInstitution(): Promise<Id> {
  const sql = "SELECT DISTINCT institution_id FROM users LIMIT 1;";
  const [user] = await dbConn.query<{ institution_id: Id }>(sql);
  return user?.institution_id ?? "";
}

/**
 * UTC text, 2 hours before the last synchronisation of the structure, whoever made it; "" when there
 * was none.
 */
export async function getLastSyncDateFromDB(): Promise<string> {
  const sql = `SELECT date FROM last_sync_dates WHERE title LIKE 'campusstructure-%'
    ORDER BY date DESC LIMIT 1;`;
  const [mark] = await dbConn.query<{ date: string }>(sql);
  return mark?.date ?? "";
}
