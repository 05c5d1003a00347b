import { get } from "svelte/store";
import dayjs from "dayjs";
import utc from "dayjs/plugin/utc";
import { usesDeviceData } from "../../core/server/offline";
import { SYNC_TIME_LIMIT } from "../../core/settings";
import { offlineStore } from "../../core/stores";
import { currentUTCDate, differenceInDates, getCurrentDateAndTime } from "../../core/values/time";
import { deviceData } from "../device-data";
import { MARK_LEAD_HOURS } from "../marks";

dayjs.extend(utc);

/**
 * How many whole days ago the device's school structure was synchronised: negative when the
 * device's clock now stands a day or more before that moment, 0 when there is no readable date.
 */
export async function getDifferenceInDays(): Promise<number> {
  const mark = dayjs.utc((await deviceData.getLastSyncDateFromDB()) || null);
  if (!mark.isValid()) return 0;
  return differenceInDates(mark.add(MARK_LEAD_HOURS, "hour").local(), getCurrentDateAndTime());
}

/** Tells how old the data is whenever that may have changed while working offline. */
export function followDataAge(tell: (days: number) => void): () => void {
  return offlineStore.subscribe((state) => {
    if (!get(usesDeviceData) || !state.online_last_sync_structure_date) return;
    getDifferenceInDays().then(tell, console.error);
  });
}

/** Whether data of that age may no longer be worked with. A build without a limit never says so. */
export function isExpired(days: number): boolean {
  return SYNC_TIME_LIMIT > 0 && days >= SYNC_TIME_LIMIT;
}

/** Whether to synchronise when the program starts; `last` is a local time text. */
export function isSyncDue(last: string | undefined): boolean {
  return last === undefined || differenceInDates(last, currentUTCDate()) >= 1;
}
