import { isProgramServed, onceServedAgain } from "../core/server/connectivity";

/** Makes the rules of lost typefaces anew, which is the only way to have the browser ask for them. */
function askAgain(lost: readonly FontFace[]): void {
  const families = lost.map(({ family }) => family.replaceAll('"', ""));
  for (const sheet of document.styleSheets) {
    // The rules of other sites are nobody else's to read.
    if (sheet.href && new URL(sheet.href).origin !== location.origin) continue;
    for (const [place, rule] of [...sheet.cssRules].entries()) {
      if (!(rule instanceof CSSFontFaceRule)) continue;
      const family = rule.style.getPropertyValue("font-family").replaceAll('"', "");
      if (!families.includes(family)) continue;
      sheet.deleteRule(place);
      sheet.insertRule(rule.cssText, place);
    }
  }
}

/**
 * A browser asks for a typeface once. When the line is lost at that moment, every icon would stay an
 * empty box until the page is loaded anew.
 */
export function recoverFonts(): void {
  // A server that is there and gives none, as after an update, is not asked for ever.
  let triesLeft = 3;
  document.fonts.addEventListener("loadingerror", async ({ fontfaces }) => {
    const retry = () => askAgain(fontfaces);
    if (!(await isProgramServed())) onceServedAgain(retry);
    else if (triesLeft-- > 0) retry();
  });
}
