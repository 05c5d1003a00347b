import dayjs from "dayjs";
import utc from "dayjs/plugin/utc";
import { send } from "../core/server/send.svelte";

dayjs.extend(utc);

declare module "../core/server/api" {
  interface Operations {
    /** Whether the device's clock is right; work is stored under its times. */
    sync_time_check: { sends: { utc_datetime: string }; gives: { is_valid?: boolean } };
  }
}

/** Nothing after a failure or a refusal, of which the user has been told. */
export async function checkTime(): Promise<"right" | "wrong" | undefined> {
  const utc_datetime = dayjs.utc().format("YYYY-MM-DD HH:mm:ss");
  const reply = await send("sync_time_check", { utc_datetime, isForcedOnline: true });
  return reply && (reply.data?.is_valid === true ? "right" : "wrong");
}
