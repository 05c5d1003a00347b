import { get } from "svelte/store";
import { host } from "../host/host";
import { usesDeviceData } from "../server/offline";
import { isMobileApp, MATH_TYPESETTER } from "../settings";

/** The colours that a content player takes on, as parameters of its address. */
export function getThemeColors(
  secondary: string,
  primary: string,
  secondaryText: string,
  primaryText: string,
  isFirst = false,
): string {
  const colors =
    `sec_color=${secondary}&prim_color=${primary}` +
    `&sec_text_color=${secondaryText}&prim_text_color=${primaryText}`;
  return get(usesDeviceData) && (isFirst || isMobileApp) ? colors : `&${colors}`;
}

/** The address under which a frame loads what lies at a path of this device. */
export function loadablePath(path: string): string {
  const address = path.includes("http") ? path : `file://${path}`;
  return host.loadable?.(address) ?? address;
}

/** The same for offline content, open for further parameters. */
export function fixLocalPath(path: string): string {
  const address = loadablePath(path);
  const parameters = `is_offline_lms=1&mathjaxpath=${host.libraries()}${MATH_TYPESETTER}&`;
  return address + (address.includes("?") ? "&" : "?") + parameters;
}
