import { isSafeAddress } from "../values/addresses";
import { parseMarkup, unEscape } from "../values/markup";

/** The address that a frame's markup names; nothing when it may not be opened. */
function sourceOf(element: Element | null): string | undefined {
  const address = element?.getAttribute("src");
  return address && isSafeAddress(address) ? address : undefined;
}

export function checkiFrameExists(escaped: string): boolean {
  const markup = unEscape(escaped);
  return markup.includes("<iframe") && markup.includes("</iframe>");
}

export function getIFrameSrc(escaped: string): string | undefined {
  return sourceOf(parseMarkup(unEscape(escaped)).body.firstElementChild);
}

/** For content that is either a frame's markup or an address, which may itself say "iframe". */
export function getEmbedTagUrl(text: string): string | undefined {
  const frame = /iframe/i.test(text) ? parseMarkup(text).querySelector("iframe") : null;
  if (frame) return sourceOf(frame);
  return isSafeAddress(text) ? text : undefined;
}

/** For markup that was stored as the text of a page. */
export function htmlDecode(text: string): string | undefined {
  const markup = parseMarkup(text).body.textContent ?? "";
  return sourceOf(parseMarkup(markup).body.firstElementChild);
}
