import { host } from "../core/host/host";
import type { OfflineLaunch } from "./answers/launch";

let last: Promise<unknown> = Promise.resolve();

export const handleOfflineURL: OfflineLaunch = async (...request) => {
  // A browser keeps no lessons.
  if (!host.device) return false;
  // Of two imports at a time the second may end first, but the players are served what was launched last.
  const loaded = last.then(() => import("./answers/launch"));
  last = loaded.catch(() => {});
  return (await loaded).handleOfflineURL(...request);
};
