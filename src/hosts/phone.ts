import type { Host } from "../core/host/host";
import { browser } from "./browser";
import { deviceRefusals } from "./device-roles";

/** The app on a phone. */
export const host: Host = {
  ...browser,
  followsConnection: true,
  refusals: deviceRefusals,
};
