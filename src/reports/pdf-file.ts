/** A page that one picture fills. */
export type PicturePage = {
  jpeg: Uint8Array<ArrayBuffer>;
  /** In pixels. */
  width: number;
  height: number;
};

/** A PDF of pictures; `size` is the paper's width and height in points. */
export function pictureFile(pages: PicturePage[], [paperWidth, paperHeight]: number[]): Blob {
  // Text and JPEG bytes stay in file order, and the Blob joins them unchanged.
  const parts: (string | Uint8Array<ArrayBuffer>)[] = [];
  const starts: number[] = [];
  // Bytes so far. Strings count by characters, which matches the UTF-8 that Blob writes only while
  // they are plain ASCII.
  let length = 0;

  function add(...added: typeof parts) {
    for (const part of added) length += part.length;
    parts.push(...added);
  }
  /** Objects are numbered in the order in which they are added, from 1. */
  function addObject(fields: string, content?: string | Uint8Array<ArrayBuffer>) {
    // Taken before the object's header is added, because the table at the end must point to its
    // first byte.
    starts.push(length);
    add(`${starts.length} 0 obj\n<<${fields}`);
    if (content) add(`/Length ${content.length}>>\nstream\n`, content, "\nendstream\nendobj\n");
    else add(">>\nendobj\n");
  }

  add("%PDF-1.4\n");
  // Objects 1 and 2 are the catalog and the page list. Each page then adds three, itself, its
  // contents and its image, so pages are 3, 6, 9.
  const firstPage = 3;
  const pageNumbers = pages.map((_, index) => `${firstPage + index * 3} 0 R`);
  addObject("/Type/Catalog/Pages 2 0 R");
  addObject(`/Type/Pages/Count ${pages.length}/Kids[${pageNumbers.join(" ")}]`);
  for (const { jpeg, width, height } of pages) {
    const page = starts.length + 1;
    addObject(
      `/Type/Page/Parent 2 0 R/MediaBox[0 0 ${paperWidth} ${paperHeight}]` +
        `/Contents ${page + 1} 0 R/Resources<</XObject<</P ${page + 2} 0 R>>>>`,
    );
    // PDF measures from the bottom left, so a short picture is lifted to the top: 1684 by 600
    // pixels on 842 by 595 points is 300 high and starts at 295.
    const drawnHeight = (paperWidth * height) / width;
    addObject("", `${paperWidth} 0 0 ${drawnHeight} 0 ${paperHeight - drawnHeight} cm /P Do`);
    addObject(
      `/Type/XObject/Subtype/Image/Width ${width}/Height ${height}` +
        "/ColorSpace/DeviceRGB/BitsPerComponent 8/Filter/DCTDecode",
      jpeg,
    );
  }

  const table = length;
  // Each entry must be exactly 20 bytes, hence the padding and the space before the line break.
  const lines = starts.map((start) => `${String(start).padStart(10, "0")} 00000 n \n`);
  add(`xref\n0 ${starts.length + 1}\n0000000000 65535 f \n`, ...lines);
  add(`trailer\n<</Size ${starts.length + 1}/Root 1 0 R>>\nstartxref\n${table}\n%%EOF`);
  return new Blob(parts, { type: "application/pdf" });
}
