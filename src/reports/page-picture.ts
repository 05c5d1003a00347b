const SVG = "http://www.w3.org/2000/svg";

async function dataAddress(address: string): Promise<string> {
  const reply = await fetch(address);
  if (!reply.ok) throw new Error(`${address}: ${reply.status}`);
  const reader = new FileReader();
  const read = new Promise((resolve) => (reader.onload = resolve));
  reader.readAsDataURL(await reply.blob());
  await read;
  return reader.result as string;
}

const familyOf = (name: string) => name.replace(/["']/g, "");

type Font = {
  rule: string;
  family: string;
  /** One that only this font draws. */
  letter: string;
};

/** A picture reaches nothing outside itself, so it takes along the fonts that the page shows. */
async function usedFonts(): Promise<Font[]> {
  const loaded = [...document.fonts].filter(({ status }) => status === "loaded");
  const families = new Set(loaded.map(({ family }) => familyOf(family)));
  const fonts = [...document.styleSheets].flatMap(({ cssRules, href }) =>
    [...cssRules].map(async (rule) => {
      if (!(rule instanceof CSSFontFaceRule)) return [];
      const family = familyOf(rule.style.getPropertyValue("font-family"));
      const address = /url\(["']?(.*?)["']?\)/.exec(rule.style.getPropertyValue("src"))?.[1];
      if (!address || !families.has(family)) return [];
      const source = await dataAddress(new URL(address, href ?? document.baseURI).href);
      const range = rule.style.getPropertyValue("unicode-range");
      const code = /U\+(?:[\dA-F]+-)?([\dA-F]+)/i.exec(range)?.[1] ?? "61";
      return {
        rule: rule.cssText.replace(/src:[^;]*;/, `src: url("${source}");`),
        family,
        letter: String.fromCodePoint(Number.parseInt(code, 16)),
      };
    }),
  );
  return (await Promise.all(fonts)).flat();
}

function pageStyles(): string {
  const rules = [...document.styleSheets].flatMap(({ cssRules }) => [...cssRules]);
  const others = rules.filter((rule) => !(rule instanceof CSSFontFaceRule));
  // A picture shows the first moment of what moves.
  return [...others.map(({ cssText }) => cssText), "* { animation: none !important }"].join("\n");
}

/** One that cannot be fetched is left out. */
async function takeAlong(image: HTMLImageElement): Promise<void> {
  try {
    image.src = await dataAddress(image.src);
  } catch (error) {
    console.warn(error);
    image.remove();
  }
}

/**
 * A copy of a part of the page, alone on a sheet that is as wide as it is, or as a table that juts
 * out of it. The page's styles see a window of that width, on a phone too. Remove the frame when it
 * is no longer needed.
 */
export async function layOnSheet(element: HTMLElement): Promise<HTMLIFrameElement> {
  const frame = document.createElement("iframe");
  frame.style.cssText = "position:fixed;visibility:hidden;block-size:0";
  frame.style.inlineSize = `${element.offsetWidth}px`;
  frame.ariaHidden = "true";
  // An empty frame is laid out by older rules than the picture: its table rows would be lower.
  frame.srcdoc = "<!doctype html>";
  const ready = new Promise((resolve) => (frame.onload = resolve));
  document.body.append(frame);
  await ready;

  const { documentElement: root, body, fonts } = frame.contentDocument!;
  const copy = element.cloneNode(true) as HTMLElement;
  copy.querySelectorAll(".d-print-none").forEach((part) => part.remove());
  const images = Promise.all([...copy.querySelectorAll("img")].map(takeAlong));
  const used = await usedFonts();
  await images;

  root.className = document.documentElement.className;
  root.style.cssText = document.documentElement.style.cssText;
  root.style.fontSize = getComputedStyle(document.documentElement).fontSize;
  body.className = document.body.className;
  body.dir = getComputedStyle(element).direction;
  body.style.margin = "0";
  // Paper is white.
  body.style.background = "none";
  const style = document.createElement("style");
  style.textContent = [...used.map(({ rule }) => rule), pageStyles()].join("\n");
  body.append(style, copy);
  // A font that is only missed once another has come would be late for the picture.
  for (const { family, letter } of used) {
    const sample = document.createElement("span");
    sample.textContent = letter;
    sample.style.cssText = `position:absolute;inset:0 auto auto 0;visibility:hidden;font-family:"${family}"`;
    body.append(sample);
  }
  await fonts.ready;
  frame.style.inlineSize = `${body.scrollWidth}px`;
  return frame;
}

/**
 * The sheet as a picture that the browser itself draws: letters of every script come out as on the
 * screen, sharp in every size.
 */
export async function pictureOf(frame: HTMLIFrameElement): Promise<HTMLImageElement> {
  const { documentElement: root, body } = frame.contentDocument!;
  const { scrollWidth: width, scrollHeight: height } = body;
  const drawing = document.createElementNS(SVG, "svg");
  drawing.setAttribute("width", `${width}`);
  drawing.setAttribute("height", `${height}`);
  // It is the root for the styles, so it bears the colours of the school.
  drawing.setAttribute("class", root.className);
  drawing.setAttribute("style", root.style.cssText);
  const content = document.createElementNS(SVG, "foreignObject");
  content.setAttribute("width", "100%");
  content.setAttribute("height", "100%");
  content.append(body.cloneNode(true));
  drawing.append(content);

  const picture = new Image(width, height);
  const text = new XMLSerializer().serializeToString(drawing);
  picture.src = `data:image/svg+xml;charset=utf-8,${encodeURIComponent(text)}`;
  await picture.decode();
  return picture;
}
