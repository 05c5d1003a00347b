import type { Id, UserSession } from "../core/records";

declare module "../core/server/api" {
  interface Operations {
    /** Whether the device's clock is right; work is stored under its times. */
    sync_time_check: { sends: { utc_datetime: string }; gives: { is_valid?: boolean } };
  }
}

/** The school data that a phone or a desktop keeps for work without a connection. */
type DeviceData = {
  /** How a user signs in to the server; `pwd` is the password's digest, never shown or logged. */
  getUserCredentails(userId: Id | undefined): Promise<{ username?: string; pwd?: string } | "">;
  /** UTC text, 2 hours before the last synchronisation of the structure; "" when there was none. */
  getLastSyncDateFromDB(): Promise<string>;
  /** Refreshes the classes, courses and lessons of a user. */
  downloadStructureForCampusAdmin(user: UserSession): Promise<void>;
  /** Sends what was done offline and fetches what has changed. */
  syncContentService(showToast?: boolean, reload?: boolean): Promise<void>;
};

/** A browser keeps none; a host that does puts its own functions in. */
export const deviceData: DeviceData = {
  getUserCredentails: async () => "",
  getLastSyncDateFromDB: async () => "",
  downloadStructureForCampusAdmin: async () => {},
  syncContentService: async () => {},
};
