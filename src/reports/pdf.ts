import { host } from "../core/host/host";
import { type PdfOptions, pdfOf } from "./pdf-drawing";

export { PAPER } from "./pdf-drawing";

/** Saves a part of the page as PDF; rejects when that did not work. */
export async function savePdf(
  element: HTMLElement,
  name: string,
  options?: PdfOptions,
): Promise<void> {
  await host.save(await pdfOf(element, options), name);
}
