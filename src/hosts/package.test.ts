import { TextReader, Uint8ArrayWriter, ZipWriter } from "@zip.js/zip.js";
import { expect, test, vi } from "vitest";
import { unpack } from "./package";

test("a full disk ends the unpacking, and a name that leads elsewhere costs its file alone", async () => {
  vi.spyOn(console, "error").mockImplementation(() => {});
  const writer = new ZipWriter(new Uint8ArrayWriter());
  for (const name of ["../evil.js", "index.html", "a.js"])
    await writer.add(name, new TextReader(""));
  const archive = new Blob([(await writer.close()) as Uint8Array<ArrayBuffer>]);
  expect(await unpack(archive, async () => {})).toBe("index.html");
  const write = vi.fn(async (place: string) => {
    if (place === "a.js") throw new Error("The disk is full.");
  });
  await expect(unpack(archive, write)).rejects.toThrow("full");
});
