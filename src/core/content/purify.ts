import purifier from "dompurify";

/**
 * What texts from servers and other people may bring along: formatting, lists, links, pictures,
 * formulas and simple style. Scripts, handlers, frames and script addresses are dropped, and so is
 * what would give a text the program's own looks and layers.
 */
const ALLOWED = {
  USE_PROFILES: { html: true, mathMl: true },
  FORBID_TAGS: [
    ...["style", "form", "input", "button", "textarea", "select", "video", "audio"],
    ...["dialog", "mpadded"],
  ],
  FORBID_ATTR: ["class", "id", "background", "popover"],
  ALLOW_DATA_ATTR: false,
  ADD_ATTR: ["target"],
};

/** Colour, size, weight, alignment, spacing and borders. */
const LOOKS = new RegExp(
  "^(color|background-color|font-(family|size|style|weight)|direction|float|vertical-align|" +
    "white-space.*|list-style-type|text-(align|indent|transform|decoration-(line|style|color))|" +
    "(letter|word)-spacing|(margin|padding|border-(?!image)).+)$",
);
/** A text without room would lie over its neighbours. */
const SIZE = /^(max-)?(width|height)$/;
const SIZED = "img, table, td, th, col";

/** A negative distance leads out of the text's own place, and a function may yield one. */
const isHarmless = (value: string) =>
  value !== "" && !/\(|-(?![a-z])/i.test(value.replace(/rgba?\(/g, ""));

/** A text looks as its author wants, and lies where the page puts it. */
function keepInPlace(element: Element) {
  if (!element.hasAttribute("style")) return;
  const { style } = element as HTMLElement;
  const looks = [...(style ?? [])]
    .filter((name) => LOOKS.test(name) || (SIZE.test(name) && element.matches(SIZED)))
    .map((name) => [name, style.getPropertyValue(name)])
    .filter(([, value]) => isHarmless(value));
  if (looks.length === 0) return element.removeAttribute("style");
  element.setAttribute("style", looks.map((look) => look.join(":")).join(";"));
}

const ATTRIBUTE = `[^\\s"'<>/=]+\\s*=\\s*("[^"]*"|'[^']*'|[^\\s"'<>]+)`;
const SWITCH = "(nowrap|reversed|noshade|hidden|open|async|defer|disabled|checked|allowfullscreen)";
const TAG = new RegExp(
  `<(?:!--[^]*?-->|[!?][a-z[][^>]*>|/?(?<name>[a-z][a-z\\d:]*)(\\s+(${ATTRIBUTE}|${SWITCH}))*\\s*/?>)?`,
  "gi",
);

/** Makes a character of each "<" that begins no tag: people write "a<b" and mean it. */
function keepLessThan(markup: string): string {
  const hasOwnNames = /<(math|svg)\b/i.test(markup);
  return markup.replace(TAG, (found, ...rest) => {
    const { name } = rest.at(-1) as { name?: string };
    const isTag = name
      ? hasOwnNames ||
        name.includes(":") ||
        !(document.createElement(name) instanceof HTMLUnknownElement)
      : found !== "<";
    return isTag ? found : `&lt;${found.slice(1)}`;
  });
}

/** A link to elsewhere must not take the program's own window. */
function leaveInNewWindow(element: Element) {
  if (!(element instanceof HTMLAnchorElement)) return;
  if (!element.protocol.startsWith("http") || element.host === location.host) return;
  element.target = "_blank";
  element.rel = "noopener";
}

purifier.addHook("afterSanitizeAttributes", leaveInNewWindow);
purifier.addHook("afterSanitizeAttributes", keepInPlace);

export const purify = (markup: string): string => purifier.sanitize(keepLessThan(markup), ALLOWED);
