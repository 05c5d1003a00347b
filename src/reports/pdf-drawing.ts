import { layOnSheet, pictureOf } from "./page-picture";
import { pictureFile, type PicturePage } from "./pdf-file";

/** Pages of PDF from what a page shows. The certificate's page, too, is made with it alone. */

/** Paper across, as width and height in points. */
export const PAPER = { a4: [842, 595], letter: [792, 612] };

export type PdfOptions = {
  /** One of `PAPER`, or a size in points of one's own. */
  paper?: number[];
  /** What the paper's width holds, in pixels; as wide as the element stands without one. */
  width?: number;
};

/** Twice the dots of a screen, so that small letters are sharp on paper. */
const SHARPNESS = 2;

/** What is still loading is waited for, but a part that failed would do so for ever. */
const PATIENCE = 8000;

/** A heading stands on the page of what it is about, and so does that of a table. */
const HEADING = "h1, h2, h3, thead";
const BELOW_HEADING = 90;

/** What is not cut across two pages as long as it fits on one. */
const WHOLE = `:is(tr, li, img, svg, .stat-card, ${HEADING}):not(.visually-hidden *)`;

/** Where the pages of a sheet end, from its top. */
function pageEnds(sheet: HTMLElement, pageHeight: number): number[] {
  const whole = [...sheet.querySelectorAll(WHOLE)]
    .map((part) => {
      const { top, bottom, height } = part.getBoundingClientRect();
      return { top, bottom: bottom + (part.matches(HEADING) ? BELOW_HEADING : 0), height };
    })
    .filter(({ height }) => height < pageHeight)
    .sort((first, second) => second.bottom - first.bottom);

  const ends: number[] = [];
  let start = 0;
  while (sheet.scrollHeight - start > pageHeight) {
    let end = start + pageHeight;
    // Rows that touch each other share an edge, give or take the rounding.
    for (const { top, bottom } of whole)
      if (top > start && top < end && bottom > end + 1) end = top;
    ends.push((start = end));
  }
  return [...ends, sheet.scrollHeight];
}

async function drawPage(picture: HTMLImageElement, from: number, to: number): Promise<PicturePage> {
  const canvas = document.createElement("canvas");
  canvas.width = Math.round(picture.width * SHARPNESS);
  canvas.height = Math.round((to - from) * SHARPNESS);
  const context = canvas.getContext("2d")!;
  context.fillStyle = "#fff";
  context.fillRect(0, 0, canvas.width, canvas.height);
  context.scale(SHARPNESS, SHARPNESS);
  context.drawImage(picture, 0, -from);
  const blob = await new Promise<Blob | null>((done) => canvas.toBlob(done, "image/jpeg", 0.92));
  if (!blob) throw new Error("The page could not be drawn.");
  const jpeg = new Uint8Array(await blob.arrayBuffer());
  return { jpeg, width: canvas.width, height: canvas.height };
}

async function drawPages(element: HTMLElement, [width, height]: number[]): Promise<PicturePage[]> {
  const frame = await layOnSheet(element);
  try {
    const sheet = frame.contentDocument!.body;
    const ends = pageEnds(sheet, (sheet.scrollWidth * height) / width);
    const picture = await pictureOf(frame);
    const pages: PicturePage[] = [];
    // One after the other: a phone has no memory for all of them at once.
    for (const [index, end] of ends.entries()) {
      pages.push(await drawPage(picture, ends[index - 1] ?? 0, end));
    }
    return pages;
  } finally {
    frame.remove();
  }
}

const nextFrame = () => new Promise((resolve) => requestAnimationFrame(resolve));

/** A part of the page as PDF; rejects when that did not work. */
export async function pdfOf(
  element: HTMLElement,
  { paper = PAPER.a4, width }: PdfOptions = {},
): Promise<Blob> {
  const end = Date.now() + PATIENCE;
  while (element.querySelector("[aria-busy=true]") && Date.now() < end) await nextFrame();

  const before = element.style.cssText;
  if (width) {
    element.style.inlineSize = `${width}px`;
    element.style.maxInlineSize = "none";
    // Few printers reach the edge of the paper.
    element.style.padding = "24px";
    // Charts follow their boxes a moment later.
    for (let frame = 0; frame < 5; frame++) await nextFrame();
  }
  try {
    return pictureFile(await drawPages(element, paper), paper);
  } finally {
    element.style.cssText = before;
  }
}
