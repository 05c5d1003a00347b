import dayjs from "dayjs";
import customParseFormat from "dayjs/plugin/customParseFormat";
import utc from "dayjs/plugin/utc";

dayjs.extend(customParseFormat);
dayjs.extend(utc);

/** The form shows local time on a clock of twelve hours, the server keeps UTC. */

const SHOWN = "YYYY-MM-DD h:mm A";
/** The same for the date picker. */
export const PICKED = "Y-m-d h:i K";

/** No valid date for an empty text. */
export const momentOf = (shown: string) => dayjs(shown, SHOWN);

export const shownMoment = (moment: dayjs.Dayjs) => moment.format(SHOWN);

export const toLocalDateTime = (stored: string) => shownMoment(dayjs.utc(stored).local());

export const toUtcDateTime = (moment: dayjs.Dayjs) => moment.utc().format("YYYY-MM-DD HH:mm:ss");
