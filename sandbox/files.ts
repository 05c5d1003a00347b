import { readFile } from "node:fs/promises";
import type { IncomingMessage, ServerResponse } from "node:http";
import { extname } from "node:path";
import { fileURLToPath } from "node:url";
import { Uint8ArrayReader, Uint8ArrayWriter, ZipWriter } from "@zip.js/zip.js";

const FOLDER = new URL("./content/", import.meta.url);

const TYPES: Record<string, string> = {
  ".css": "text/css",
  ".html": "text/html",
  ".js": "text/javascript",
  ".mp4": "video/mp4",
  ".pdf": "application/pdf",
  ".svg": "image/svg+xml",
};

/** What the packages hold as their first page. */
const PACKAGES: Record<string, string> = {
  "package.zip": "story.html",
  "assessment-wplayer.zip": "assessment-player.html",
  "practice-wplayer.zip": "practice-player.html",
  "pdf-wplayer.zip": "document.html",
};

async function pack(page: string): Promise<Buffer> {
  const writer = new ZipWriter(new Uint8ArrayWriter());
  const content = await readFile(new URL(page, FOLDER));
  await writer.add("index.html", new Uint8ArrayReader(new Uint8Array(content)));
  return Buffer.from(await writer.close());
}

/** The name of a file of the school's content; nothing for every other address. */
export function contentFile(pathname: string): string | undefined {
  // The content service's own pages: for documents, and to pick or write content.
  if (pathname === "/content/players/pdf/") return "document.html";
  if (/^\/content\/cms\/(content-picker)?$/.test(pathname)) return "picker.html";
  // The players that a device keeps.
  if (pathname === "/content/player-versions.json") return "player-versions.json";
  const player = /^\/content\/players\/([\w-]+\.zip)$/.exec(pathname)?.[1];
  if (player) return player;
  // A module's file has its own address, by the module's id, though all of a kind are the same.
  const file = /^\/demo\/content\/(?:\d+\/)?([\w-]+\.\w+)$/.exec(pathname)?.[1];
  // The installers of the programs for computers have a folder each.
  return file ?? /^\/((?:desktop|patching-utility)-releases\/[\w.-]+)$/.exec(pathname)?.[1];
}

export async function sendFile(name: string, request: IncomingMessage, reply: ServerResponse) {
  const page = PACKAGES[name];
  if (page) return sendContent(await pack(page), "application/zip", request, reply);
  return sendStored(fileURLToPath(new URL(name, FOLDER)), request, reply);
}

/** `name` tells what a file is that lies under another one. */
export async function sendStored(
  file: string,
  request: IncomingMessage,
  reply: ServerResponse,
  name = file,
) {
  const content = await readFile(file).catch(() => undefined);
  if (content) return sendContent(content, TYPES[extname(name)], request, reply);
  reply.statusCode = 404;
  reply.end();
}

/** Videos are asked for in parts. */
export function sendContent(
  content: Buffer,
  type: string | undefined,
  { headers }: IncomingMessage,
  reply: ServerResponse,
): void {
  reply.setHeader("content-type", type || "application/octet-stream");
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
