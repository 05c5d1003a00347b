import type { ApiRequest, HeaderSet } from "./server/transport";
import type { ApiReply, UserSession } from "./records";

/**
 * What the core, and work without a connection, ask of the layers above them. Each of these registers
 * its part when the program starts; until then they go without.
 */
type Above = {
  /** A message that is too long for a toast. */
  showLongMessage(message: string): void;
  /** The full-window panel from which the failed request is sent again. */
  showErrorPanel(failed: ApiRequest): void;
  /**
   * After HTTP 401: replaces the authorization that the server did not accept. Where nothing can, it
   * ends the session, if somebody waits for that. Resolves with false when no answer came.
   */
  replaceToken(refused: HeaderSet[string], isAwaited: boolean): Promise<boolean>;
  /**
   * Opens a new session with what the device keeps of its user, or leads to the sign-in, if somebody
   * waits for that. Resolves with false when no answer came.
   */
  silentLogin(isAwaited: boolean): Promise<boolean>;
  /**
   * There on a machine with data of its own: signs its user in again by the word of Google, without
   * asking. Resolves with false when no answer came.
   */
  signInByGoogle(options: {
    onDone(user: UserSession): void;
    onRefused?(): void;
  }): Promise<boolean>;
  /** The modules that only offline work needs. */
  loadOfflineModules(): Promise<OfflineModules>;
};

export type OfflineModules = {
  /** The local database's answer to a server operation. */
  offlineAPIHandler(request: ApiRequest): Promise<ApiReply>;
};

export const above: Partial<Above> = {};

export function register(part: Partial<Above>): void {
  Object.assign(above, part);
}
