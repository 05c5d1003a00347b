/*
 * Gives a page its own icons when its host is listed. The edition hosts are expanded once, at
 * load, into a table from host name to two icon paths; changeFavicon looks up the current host
 * there and passes the page's icon links to updateFaviconPath. On any other host the links stay
 * untouched.
 */
import { EDITION_HOSTS, HALVEX_URLS } from "../core/settings";

type Icons = { default32x32: string; default16x16: string };

function rows(hosts: string[], brand: string): [string, Icons][] {
  const icon = (size: string) => `/images/favicons/favicon-${brand}-${size}.png`;
  return hosts.map((host) => [host, { default32x32: icon("32x32"), default16x16: icon("16x16") }]);
}

const { DIGITAL, DIGITAL_1, DIGITAL_2, DIGITAL_3, DIGITAL_4 } = HALVEX_URLS;

/** Hosts whose pages carry an icon of their own. */
export const favIconConfig: Record<string, Icons> = Object.fromEntries([
  ...rows(EDITION_HOSTS.varo, "varo"),
  ...rows([DIGITAL, DIGITAL_2, DIGITAL_3, DIGITAL_4], "trevalo-math"),
  ...rows([DIGITAL_1], "trevalo-school"),
  ...rows(EDITION_HOSTS.glx, "glx"),
  ...rows(EDITION_HOSTS.ambrelVell, "ambrelvell"),
  ...rows(EDITION_HOSTS.tirel, "tirel"),
  ...rows(EDITION_HOSTS.tollan, "tollan"),
]);

export function updateFaviconPath(
  links: Iterable<HTMLLinkElement>,
  path32: string,
  path16: string,
): void {
  for (const link of links) {
    // A link without sizes keeps its icon, and so does one whose path is empty. With both paths
    // given, a link that names both sizes takes the 32x32 icon.
    const sizes = link.getAttribute("sizes") ?? "";
    if (sizes.includes("32x32") && path32) link.href = path32;
    else if (sizes.includes("16x16") && path16) link.href = path16;
  }
}

export function changeFavicon(): void {
  const icons = favIconConfig[location.hostname];
  const links = document.querySelectorAll<HTMLLinkElement>('link[rel="icon"]');
  if (icons) updateFaviconPath(links, icons.default32x32, icons.default16x16);
}
