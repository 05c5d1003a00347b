import type { ModuleRecord, NavigationContext } from "../core/records";

/**
 * Gives the address of a downloaded module on this device; the empty text or false when it is not
 * there. A file that the player shows by itself also tells its extension.
 */
type OfflineLaunch = (
  module: ModuleRecord,
  context: NavigationContext,
  clickerData?: unknown,
  tellExtension?: (extension: string) => void,
) => Promise<string | false>;

/** A browser keeps no lessons. */
export const handleOfflineURL: OfflineLaunch = async () => false;
