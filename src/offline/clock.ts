import dayjs from "dayjs";
import utc from "dayjs/plugin/utc";
import { callWebAPI, replyOf } from "../core/server/api";

dayjs.extend(utc);

declare module "../core/server/api" {
  interface Operations {
    /** Whether the device's clock is right; work is stored under its times. */
    sync_time_check: { sends: { utc_datetime: string }; gives: { is_valid?: boolean } };
  }
}

/** Nothing when no answer came, which the user has been told by then. */
export async function checkTime(): Promise<"right" | "wrong" | undefined> {
  const utc_datetime = dayjs.utc().format("YYYY-MM-DD HH:mm:ss");
  const reply = await replyOf(
    callWebAPI("sync_time_check", { utc_datetime, isForcedOnline: true }),
  );
  return reply && (reply.data?.is_valid === true ? "right" : "wrong");
}
