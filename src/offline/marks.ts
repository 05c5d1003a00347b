import dayjs from "dayjs";
import utc from "dayjs/plugin/utc";

dayjs.extend(utc);

/** What has never been fetched is asked for from here on. */
export const default_date = "2020-01-01 00:00:00";

/** What changes at the school while a reply is under way is asked for again: that costs little. */
export const MARK_LEAD_HOURS = 2;

/** Up to when a reply to a question of this moment tells of all changes; UTC. */
export const fetchMark = () =>
  dayjs.utc().subtract(MARK_LEAD_HOURS, "hour").format("YYYY-MM-DD HH:mm:ss");

/**
 * Since when changes are asked for. A clock that was ahead has left a mark that is still to come: what
 * the school changes until then would never reach the device.
 */
export const sinceMark = (mark: string | undefined) =>
  mark && mark <= fetchMark() ? mark : default_date;
