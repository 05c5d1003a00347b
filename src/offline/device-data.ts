import { host } from "../core/host/host";
import type { Id, UserSession } from "../core/records";

/**
 * The school data that a phone or a desktop keeps for work without a connection. What works with it
 * is loaded when it is first needed; a browser keeps none, and says so at once.
 */
export const deviceData = {
  getUserCredentails: async (userId: Id | undefined) =>
    host.device ? (await import("./stored-users")).getUserCredentails(userId) : "",

  /** Takes the digest of a password that the server has accepted. */
  async keepPassword(userId: Id | undefined, pwd: string): Promise<void> {
    if (host.device) await (await import("./stored-users")).keepPassword(userId, pwd);
  },

  getLastSyncDateFromDB: async () =>
    host.device ? (await import("./stored-users")).getLastSyncDateFromDB() : "",

  async downloadStructureForCampusAdmin(user: UserSession): Promise<boolean> {
    if (!host.device) return false;
    return (await import("./sync/school-structure")).downloadStructureForCampusAdmin(user);
  },

  /** Says whether there were any. */
  sendResults: async (): Promise<boolean> =>
    Boolean(host.device) && (await import("./sync/results")).syncUp(),

  async sendWaitingResults(): Promise<void> {
    if (!host.device) return;
    await (await import("./sync/synchronisation")).sendWaitingResults();
  },

  async syncContentService(showsToast = false, reloads = false): Promise<void> {
    if (!host.device) return;
    await (await import("./sync/synchronisation")).syncContentService(showsToast, reloads);
  },
};
