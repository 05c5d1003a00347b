import { escapeMarkup } from "../values/markup";

let clean: ((markup: string) => string) | undefined;
let loading: Promise<void> | undefined;

/** The cleaner is no part of a first visit: it comes when the page is idle, or is first needed. */
export function loadCleaner(): Promise<void> {
  loading ??= import("./purify").then(
    ({ purify }) => void (clean = purify),
    () => void (loading = undefined),
  );
  return loading;
}

/** Markup that may be shown: at once when it can be, else when the cleaner has arrived. */
export function cleanMarkup(markup: string | number | undefined | null): string | Promise<string> {
  const text = String(markup ?? "");
  if (!/[<&]/.test(text)) return text;
  if (clean) return clean(text);
  // On a lost line the tags are shown rather than nothing.
  return loadCleaner().then(() => (clean ?? escapeMarkup)(text));
}

const FORMULA = /\$\$|\\[([]|\\begin\{/;

/** The same with its TeX formulas set. Only a text that has some loads the typesetter. */
export async function markupWithFormulas(
  markup: string | number | undefined | null,
): Promise<string> {
  const clean = await cleanMarkup(markup);
  if (!FORMULA.test(clean)) return clean;
  try {
    const { setFormulas } = await import("./formulas");
    return setFormulas(clean);
  } catch (error) {
    console.error("The formulas could not be set.", error);
    return clean;
  }
}
