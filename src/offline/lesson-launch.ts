import { host } from "../core/host/host";
import type { ModuleRecord, NavigationContext } from "../core/records";

/** The learners who answer with clickers. */
type ClickerData = { activeStudentData?: Record<string, unknown>[] };

/**
 * Gives the address of a downloaded module on this device; the empty text or false when it is not
 * there. A file that the player shows by itself also tells its extension.
 */
export type OfflineLaunch = (
  module: ModuleRecord,
  context: NavigationContext,
  clickerData?: ClickerData | null,
  tellExtension?: (extension: string) => void,
) => Promise<string | false>;

export const handleOfflineURL: OfflineLaunch = async (...request) => {
  // A browser keeps no lessons.
  if (!host.device) return false;
  const { handleOfflineURL } = await import("./answers/launch");
  return handleOfflineURL(...request);
};
