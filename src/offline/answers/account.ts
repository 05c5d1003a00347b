/*
 * Answers sign-in, profile, role and language requests from the device's `users` table, with fixed
 * offline tokens in place of the server's. `loginMain` finds a person by name and password, while
 * the other operations take `user_id` from the person who asks. Changes are written before the
 * reply is built, so a failing write rejects the whole answer.
 */
import { OFFLINE_TOKEN, UNKNOWN_HERE } from "../../core/constants";
import type { UserSession } from "../../core/records";
import type { ReplyTo } from "../../core/server/api";
import { RequestFailure } from "../../core/server/transport";
import { dbConn } from "../database/connection";
import { type Answers, read } from "./answer";

/** Signing in without the server, and what people change about themselves. */

type Profile = NonNullable<ReplyTo<"user_profile">["data"]["result"]>[number];

const OFFLINE_TOKENS = { auth_token: OFFLINE_TOKEN, refresh_token: OFFLINE_TOKEN };
const OWN_ROW = "id = @user_id AND is_deleted = 0";

export const accountAnswers: Answers = {
  async loginMain({ username, password }) {
    // Whoever signs in through another service has no password, which none can equal.
    const [found] = await read<UserSession & { pwd: string }>(
      `SELECT *, id AS user_id FROM users
       WHERE lower(@username) IN (lower(username), lower(email))
         AND pwd = @password AND pwd NOT IN ('', 'null');`,
      { username, password },
    );
    if (!found) {
      // Asking again without the password tells a wrong password (-1) from a name that this device
      // does not hold (UNKNOWN_HERE).
      const isKnown = await read(
        "SELECT 1 FROM users WHERE lower(@username) IN (lower(username), lower(email));",
        { username },
      );
      return { error_code: isKnown.length ? -1 : UNKNOWN_HERE, data: {} };
    }
    // The digest stays out of the reply, and the tokens come last so that they replace columns of
    // the same name.
    const { pwd, ...user } = found;
    return { data: { ...user, ...OFFLINE_TOKENS } };
  },

  async user_profile(_, { user_id }) {
    const result = await read<Profile>(
      `SELECT email, full_name, profile_image, school_id, gender, phone_number, b2c_school_name,
         metadata, login_type
       FROM users WHERE ${OWN_ROW};`,
      { user_id },
    );
    return { data: { result } };
  },

  async user_profile_update(fields, { user_id }) {
    // `user_id` comes last, so one sent among the fields cannot turn the update to another
    // person's row.
    const parameters = { ...fields, user_id };
    await dbConn.write(
      `UPDATE users SET full_name = @full_name, school_id = @school_id, gender = @gender,
         phone_number = @phone_number ${fields.profile_image ? ", profile_image = @profile_image" : ""}
       WHERE ${OWN_ROW};`,
      parameters,
    );
    // Read back after the write, so that a picture left untouched is in the reply too.
    const result = await read(
      `SELECT full_name, profile_image, school_id, gender, phone_number
       FROM users WHERE ${OWN_ROW};`,
      parameters,
    );
    return { data: { result } };
  },

  async switch_role({ role }, { user_id }) {
    const [user] = await read<{ roles: string | null }>(
      "SELECT roles FROM users WHERE id = @user_id;",
      { user_id },
    );
    // Of others nobody here could open the school's session again, which these tokens take the place of.
    if (!user) throw new RequestFailure();
    // "Teacher, Learner" becomes "teacher" and " learner", which is trimmed below; roles that are
    // null give an empty list and so no switch.
    const roles = user.roles?.toLowerCase().split(",") ?? [];
    if (roles.some((entry) => entry.trim() === role.toLowerCase())) {
      // The role is stored as it was sent: "Learner" keeps its capital.
      await dbConn.write("UPDATE users SET active_role = @role WHERE id = @user_id;", {
        role,
        user_id,
      });
    }
    return { data: { ...OFFLINE_TOKENS, token_exp: "" } };
  },

  async user_switch_language({ CurrentLanguage }, { user_id }) {
    await dbConn.write(
      "UPDATE users SET current_language = @CurrentLanguage WHERE id = @user_id;",
      {
        CurrentLanguage,
        user_id,
      },
    );
    return { data: {} };
  },
};
