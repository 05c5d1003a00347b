import { readFile } from "node:fs/promises";
import type { IncomingMessage, ServerResponse } from "node:http";
import { extname } from "node:path";
import { fileURLToPath } from "node:url";

const FOLDER = new URL("./content/", import.meta.url);

const TYPES: Record<string, string> = {
  ".html": "text/html",
  ".mp4": "video/mp4",
  ".pdf": "application/pdf",
  ".svg": "image/svg+xml",
};

/** The name of a file of the school's content; nothing for every other address. */
export function contentFile(pathname: string): string | undefined {
  // The content service's own page for documents.
  if (pathname === "/content/players/pdf/") return "document.html";
  return /^\/demo\/content\/([\w-]+\.\w+)$/.exec(pathname)?.[1];
}

export async function readContent(name: string): Promise<File | undefined> {
  const content = await readFile(fileURLToPath(new URL(name, FOLDER))).catch(() => undefined);
  return content && new File([content], name, { type: TYPES[extname(name)] });
}

/** Videos are asked for in parts. */
export async function sendFile(
  file: File | undefined,
  { headers }: IncomingMessage,
  reply: ServerResponse,
) {
  if (!file) {
    reply.statusCode = 404;
    reply.end();
    return;
  }
  const content = Buffer.from(await file.arrayBuffer());
  reply.setHeader("content-type", file.type || "application/octet-stream");
  reply.setHeader("accept-ranges", "bytes");
  const range = /^bytes=(\d+)-(\d*)$/.exec(headers.range ?? "");
  if (!range) {
    reply.end(content);
    return;
  }
  const start = Number(range[1]);
  const end = Math.min(Number(range[2] || content.length - 1), content.length - 1);
  reply.statusCode = 206;
  reply.setHeader("content-range", `bytes ${start}-${end}/${content.length}`);
  reply.end(content.subarray(start, end + 1));
}
