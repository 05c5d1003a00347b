import { get } from "svelte/store";
import { EnumRoles } from "../../core/enums";
import type { Row } from "../../core/host/host";
import type { UserSession } from "../../core/records";
import { callWebAPI } from "../../core/server/api";
import { userStore } from "../../core/stores";
import { dbConn } from "../database/connection";
import { withNulls } from "../database/statements";
import { acceptedData, Refusal } from "../engine/structure";

/** How the results that were made on the device reach the school: each of them once. */

declare module "../../core/server/api" {
  interface Operations {
    /** The server knows a result that comes again by its `sync_guid`. */
    offline_syncup: { sends: { json_data: { data: Row[] } }; gives: unknown };
    /** Lets what was sent count in the learner's progress. */
    offline_syncup_process: { sends: object; gives: unknown };
  }
}

const FIELDS = `rowid, id, institution_id, user_id, class_id, cms_content_id, attempt_number,
  json_data, accuracy, total_questions, correct_questions, time_spent_in_seconds, is_processed,
  is_synced, attempted_on, content_status, completion, total_time_in_seconds, synced_on, sync_guid`;

const IS_UNSENT = "is_synced = 0 AND sync_guid <> 'null'";
/** Staff sends for everybody. Nothing goes out in another learner's name: it would never count. */
const IS_TO_SEND = `${IS_UNSENT} AND (@isStaff OR user_id = @user_id)`;
/** An attempt that is neither sent nor processed is open: what is done next is added to it. */
const IS_CLOSED = `${IS_TO_SEND} AND is_processed = 1`;
const senderOf = ({ active_role, user_id }: UserSession) => ({
  user_id,
  isStaff: Number(active_role !== EnumRoles.LEARNER),
});
/** The server processes only the results of whoever asks for it. */
const IS_UNPROCESSED = "is_synced = 1 AND id IS NULL AND user_id = @user_id";

/** Sends what the server has not confirmed yet; says whether there was something. */
export async function syncUp(): Promise<boolean> {
  const sender = senderOf(get(userStore));
  // The server may have a result although its answer got lost: what was sent once must not grow.
  const closing = `UPDATE users_content_attempts SET is_processed = 1 WHERE ${IS_TO_SEND};`;
  await dbConn.write(closing, sender);
  const sql = `SELECT ${FIELDS} FROM users_content_attempts WHERE ${IS_CLOSED} ORDER BY rowid;`;
  const rows = withNulls(await dbConn.query(sql, sender));
  if (!rows.length) return false;

  // To the server they are unprocessed.
  const data = rows.map((row) => ({ ...row, is_processed: 0 }));
  const reply = await callWebAPI("offline_syncup", {
    json_data: { data },
    isForcedOnline: true,
    isMute: true,
  });
  if (reply.error_code !== 0) throw new Refusal(reply);
  await dbConn.write(
    `UPDATE users_content_attempts SET is_synced = 1
     WHERE ${IS_CLOSED} AND rowid <= ${rows.at(-1)!.rowid};`,
    sender,
  );
  return true;
}

async function isThere(condition: string, parameters: object): Promise<boolean> {
  const sql = `SELECT 1 FROM users_content_attempts WHERE ${condition} LIMIT 1;`;
  return (await dbConn.query(sql, { ...parameters })).length > 0;
}

/** How many results the school has not confirmed, whoever has learnt here. */
export async function countUnsent(): Promise<number> {
  const sql = `SELECT count(*) AS unsent FROM users_content_attempts WHERE ${IS_UNSENT};`;
  const [{ unsent }] = await dbConn.query<{ unsent: number }>(sql);
  return unsent;
}

/** Whether the program ended after it had sent results and before the server was to process them. */
export const isProcessingDue = ({ user_id }: UserSession) => isThere(IS_UNPROCESSED, { user_id });

/** Whether the school lacks something of what they can send. */
export const isResultWaiting = async (user: UserSession) =>
  (await isThere(IS_TO_SEND, senderOf(user))) || isProcessingDue(user);

/** Lets the server process a learner's results. */
export async function processSync({ active_role, user_id }: UserSession): Promise<void> {
  if (active_role !== EnumRoles.LEARNER) return;
  // Only what the school counts can go from here.
  acceptedData(await callWebAPI("offline_syncup_process", { isForcedOnline: true, isMute: true }));
  await dbConn.write(`DELETE FROM users_content_attempts WHERE ${IS_UNPROCESSED};`, { user_id });
}

/**
 * Once the server's figures are here, they take the place of those that were reckoned on this device,
 * unless they lack something that was learnt meanwhile.
 */
export async function dropReckonedFigures({ user_id }: UserSession): Promise<void> {
  if (await isThere(`${IS_UNSENT} AND user_id = @user_id`, { user_id })) return;
  await dbConn.write(
    `DELETE FROM users_content WHERE is_local_entry = 1 AND user_id = @user_id;
     DELETE FROM users_lessons WHERE is_local_entry = 1 AND user_id = @user_id;`,
    { user_id },
  );
}
