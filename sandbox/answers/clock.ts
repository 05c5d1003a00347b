import type { Handlers } from "../operation";

const TOLERANCE = 300_000;

/** Whether a device's clock is right; it tells its time in UTC, with or without a "Z" at the end. */
export const isClockRight = (utc_datetime: string) =>
  Math.abs(Date.now() - Date.parse(`${utc_datetime.replace("Z", "")}Z`)) < TOLERANCE;

export const handlers: Handlers = {
  sync_time_check: ({ params }) => ({ is_valid: isClockRight(params.utc_datetime) }),
};
