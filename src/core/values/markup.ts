const ENTITIES: Record<string, string> = {
  "&": "&amp;",
  "<": "&lt;",
  ">": "&gt;",
  '"': "&quot;",
  "'": "&#39;",
};

/** Makes a value plain characters inside a text that is shown as markup. */
export function escapeMarkup(value: unknown): string {
  return String(value ?? "").replace(/[&<>"']/g, (character) => ENTITIES[character]);
}

/** A name in the text of a dialog. */
export const boldName = (name: unknown) => `<b>${escapeMarkup(name)}</b>`;

export function rightToLeft(on: boolean): void {
  // Drop-downs ask the root element for the direction.
  for (const element of [document.documentElement, document.body]) {
    if (on) element.setAttribute("dir", "rtl");
    else element.removeAttribute("dir");
  }
  document.body.classList.toggle("rtl-UI", on);
}

/** A stable class for a control, made from its text: "Save changes" gives "sSaveChanges". */
export function getClassName(first: unknown, second?: unknown): string {
  const text = first || second;
  if (!text || typeof text !== "string") return "";
  const words = text.toLowerCase().replace(/\b\w/g, (letter) => letter.toUpperCase());
  return "s" + words.replace(/\s/g, "");
}

const decode = (text: string, entities: [string, string][]) =>
  entities.reduce((decoded, [entity, character]) => decoded.replaceAll(entity, character), text);

/** Takes back what the server escapes in stored embed markup. */
export function unEscape(text: string): string {
  return decode(text, [
    ["&lt;", "<"],
    ["&gt;", ">"],
    ["&quot;", '"'],
    ["&#39;", "'"],
    ["&amp;", "&"],
  ]);
}

/** One after the other, so that what follows "&amp;" in the list is decoded twice. */
export function convertHtmlEntities(text: string): string {
  return decode(text, [
    ["&lt;", "<"],
    ["&gt;", ">"],
    ["&amp;", "&"],
    ["&quot;", '"'],
    ["&apos;", "'"],
    ["&nbsp;", " "],
    ["&copy;", "©"],
    ["&reg;", "®"],
  ]);
}

/** A text in pieces, of which web addresses have a `href`. */
export function makeURLClickableInText(text: string): { text: string; href?: string }[] {
  return text.split(/(\bhttps?:\/\/\S+|www\.\S+\.\S+)/gi).map((piece, index) => {
    // Every other piece is what the pattern found.
    if (index % 2 === 0) return { text: piece };
    return { text: piece, href: /^www/i.test(piece) ? `http://${piece}` : piece };
  });
}

/** Reads markup without bringing it to life: nothing in it runs or loads. */
export function parseMarkup(markup: string): Document {
  return new DOMParser().parseFromString(markup, "text/html");
}

/** Every element that shows nothing, those of the document itself included. */
export function findEmptyElements(markup: string): Element[] {
  return [...parseMarkup(markup).querySelectorAll("*")].filter(
    (element) => element.innerHTML.trim() === "",
  );
}
