import { host } from "../core/host/host";
import type { OfflineLaunch } from "./answers/launch";

export const handleOfflineURL: OfflineLaunch = async (...request) => {
  // A browser keeps no lessons.
  if (!host.device) return false;
  const { handleOfflineURL } = await import("./answers/launch");
  return handleOfflineURL(...request);
};
