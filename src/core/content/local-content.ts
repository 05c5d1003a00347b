import { host } from "../host/host";
import { gateway } from "../server/gateway-state";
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
  return gateway.offlineModeAllowed && (isFirst || isMobileApp) ? colors : `&${colors}`;
}

/** The address under which a frame loads offline content, open for further parameters. */
export function fixLocalPath(path: string): string {
  let address = path.includes("http") ? path : `file://${path}`;
  address += `${path.includes("?") ? "&" : "?"}is_offline_lms=1`;
  address = host.loadable?.(address) ?? address;
  address += `&mathjaxpath=${host.libraries()}${MATH_TYPESETTER}&`;
  console.log(address);
  return address;
}
