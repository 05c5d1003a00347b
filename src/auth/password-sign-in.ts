import { UNKNOWN_HERE } from "../core/constants";
import { callWebAPI } from "../core/server/api";
import { host } from "../core/host/host";
import { isServerThere } from "../core/server/offline";
import type { RequestFailure } from "../core/server/transport";
import { getLang, type TextKey } from "../core/language";
import type { ApiReply, UserSession } from "../core/records";
import { showToast } from "../core/toast";
import { digestOf } from "../core/values/digest";
import { deviceData } from "../offline/device-data";
import { completeSignIn, roads } from "./complete-sign-in";
import { refusalOf } from "./hand-over";
import { passwordRequest } from "./try-sign-in";

/** The text key of what a refused sign-in is told. */
export function messageFor(error_code: number): TextKey {
  switch (error_code) {
    case -10:
      return "wrong_institute_selected_message";
    case UNKNOWN_HERE:
      return host.isShared ? "unknown_on_school_computer" : "user_no_data_offline";
    default:
      return "invalid_username_password";
  }
}

/** Nothing when no reply of the learning API came: the user has been told then. */
async function requestSession(
  username: string,
  password: string,
): Promise<ApiReply<UserSession> | undefined> {
  // A classroom server answers from its own database, whether or not there is an internet.
  const isForcedOnline = !host.device || (!host.classroom && (await isServerThere()));
  if (host.classroom) {
    // It may have got its data since the program started.
    const { handleOfflineMode } = await import("../offline/answers/desktop-messages");
    await handleOfflineMode();
  }
  try {
    return await callWebAPI("loginMain", {
      ...passwordRequest(username, digestOf(password)),
      isForcedOnline,
      isMute: true,
    });
  } catch (failure) {
    const { status } = failure as RequestFailure;
    showToast(getLang(status ? "server_not_available" : "unable_to_connect"));
  }
}

/** Resolves with true when a wrong clock keeps the user out. */
export async function signInWithPassword(email: string, password: string): Promise<boolean> {
  const reply = await requestSession(email, password);
  if (!reply) return false;
  if (reply.error_code < 0) {
    showToast(getLang(messageFor(reply.error_code)));
    return false;
  }
  // It may have been changed elsewhere since the device got its data.
  if (!refusalOf(reply.data)) {
    deviceData.keepPassword(reply.data.user_id, digestOf(password)).catch(console.error);
  }
  return completeSignIn(reply, roads.password, { typed: { email, password } });
}
