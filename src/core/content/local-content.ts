import { ESERVER_ORIGIN, isClassroomClient } from "../host/classroom-server";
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

/** The folders of the desktop shell, and the names under which it serves them. */
const SHELL_FOLDERS = { players: "userdir", data: "userdata" };

/** A page that the shell serves cannot load the shell's own files by their path. */
function servedByShell(path: string, base: string): string {
  for (const [folder, served] of Object.entries(SHELL_FOLDERS)) {
    const [before, ...rest] = path.split(`\\${folder}\\`);
    if (before.startsWith("file:") && rest.length) {
      return `${base}/${served}/${rest.join(`/${folder}/`).replaceAll("\\", "/")}`;
    }
  }
  return path;
}

/** The address under which a frame loads offline content, open for further parameters. */
export function fixLocalPath(path: string): string {
  let address = path.includes("http") ? path : `file://${path}`;
  address += `${path.includes("?") ? "&" : "?"}is_offline_lms=1`;

  let libraries = `${location.origin}/libs/`;
  const { desktopShell } = globalThis;
  if (desktopShell) {
    const base = desktopShell.sendSync("get-path") || location.origin;
    address = servedByShell(address, base);
    libraries = `${base}/rootdir/libraries/`;
  } else if (isClassroomClient()) {
    libraries = `${ESERVER_ORIGIN}rootdir/libraries/`;
  }
  address += `&mathjaxpath=${libraries}${MATH_TYPESETTER}&`;
  console.log(address);
  return address;
}
