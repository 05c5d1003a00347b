import LZString from "lz-string";
import type { EventEmitter } from "node:events";
import type { IncomingMessage, ServerResponse } from "node:http";
import { Readable } from "node:stream";
import { fileURLToPath } from "node:url";
import type { Connect, Plugin } from "vite";
import { isClockRight } from "../answers/clock";
import { sendStored } from "../files";
import { openBridge } from "./clicker-bridge";
import { pack, unpack } from "./pack.js";
import { openStorage } from "./storage";

/** The parameters are those of the program's request. */
// eslint-disable-next-line @typescript-eslint/no-explicit-any
type Channel = (...parameters: any[]) => unknown;
type Storage = Awaited<ReturnType<typeof openStorage>>;

/** The scripts of the demo device, and the page on which people play with it. */
const OWN_FILES: Record<string, string> = {
  "/phone-shell.js": "phone-shell.js",
  "/demo/device": "device.html",
};
const ownFile = (name: string) => fileURLToPath(new URL(name, import.meta.url));

function bodyOf(request: IncomingMessage): Request {
  const { "content-type": type = "" } = request.headers;
  const init = { method: "POST", headers: { "content-type": type }, duplex: "half" as const };
  return new Request("http://localhost", { ...init, body: Readable.toWeb(request) as BodyInit });
}

/** What the page's `desktopShell` sends. */
async function answerShell(
  { channels }: Storage,
  channel: string,
  request: IncomingMessage,
  response: ServerResponse,
) {
  let answer: unknown;
  try {
    const parameters = await unpack(bodyOf(request));
    answer = await (channels as Record<string, Channel>)[channel](...parameters);
  } catch (error) {
    response.statusCode = 500;
    answer = String(error);
  }
  const reply = new Response(pack(answer));
  response.setHeader("content-type", reply.headers.get("content-type")!);
  response.end(new Uint8Array(await reply.arrayBuffer()));
}

type Question = { data: string; isResultNeeded: boolean; utc_datetime: string };

/** What the classroom server says to the browsers of its class. */
export function answerClassroom(
  { channels, write }: Storage,
  path: string,
  { data, isResultNeeded, utc_datetime }: Question,
): unknown {
  if (path === "time/check") return { data: { is_valid: isClockRight(utc_datetime) } };
  const text = LZString.decompressFromBase64(data);
  if (isResultNeeded) return channels["query-database"](text, true);
  write(text);
  return [];
}

/** The folders that a shell and a classroom server show to the pages of their content. */
function storedFile({ place }: Storage, pathname: string): string | undefined {
  const [, folder, path] = /^\/(userdir|userdata)\/(.+)$/.exec(pathname) ?? [];
  return folder && place(folder === "userdir" ? "players" : "data", decodeURIComponent(path));
}

/** A class sees a stored file as what its name says, and a package by its first page. */
async function showToClass(
  { channels, place }: Storage,
  [guid, name]: string[],
  request: IncomingMessage,
  response: ServerResponse,
) {
  if (!name.endsWith(".zip")) return sendStored(place("data", guid), request, response, name);
  const [archive] = await channels["read-files"]([{ guid, url: "" }]);
  const page = await channels["extract-zip"](archive, `opened/${guid}`);
  response.statusCode = 302;
  response.setHeader("location", page.replaceAll("\\", "/").replace("C:/device/data", "/userdata"));
  response.end();
}

/**
 * The machine under the program on one's own computer: a phone's shell, or the desktop shell and
 * the classroom server with their data. In a browser's build it does nothing.
 */
export function demoDevice(): Plugin {
  let host: string;
  let storage: Promise<Storage> | undefined;
  let bridge: ReturnType<typeof openBridge> | undefined;

  async function serve(request: IncomingMessage, response: ServerResponse, next: () => void) {
    const { pathname, searchParams } = new URL(request.url ?? "/", "http://localhost");
    const isToSchool = /^\/(content|api|demo\/(content|uploads))\//.test(pathname);

    const own = OWN_FILES[pathname] ?? /^\/demo\/device\/([\w-]+\.js)$/.exec(pathname)?.[1];
    if (own) return sendStored(ownFile(own), request, response);

    if (pathname === "/demo/clickers") {
      const { connected, clicker, button } = Object.fromEntries(searchParams);
      if (button) bridge?.press(clicker, button);
      else bridge?.plug(connected === "1");
      return response.end();
    }

    if (host === "desktop") {
      const opened = await (storage ??= openStorage());
      const channel = /^\/demo\/shell\/([\w-]+)$/.exec(pathname)?.[1];
      if (channel) return answerShell(opened, channel, request, response);
      const isFromClassroom = request.headers.host?.startsWith("classroom.");
      const question = /^\/api\/(electron\/fetch|time\/check)$/.exec(pathname)?.[1];
      if (question && isFromClassroom) {
        const answer = answerClassroom(opened, question, await bodyOf(request).json());
        response.setHeader("content-type", "application/json");
        return response.end(JSON.stringify(answer));
      }
      const [, viewed] = /^\/api\/electron\/view\/(.+\/.+)$/.exec(pathname) ?? [];
      if (viewed) {
        const place = viewed.split("/").map(decodeURIComponent);
        return showToClass(opened, place, request, response);
      }
      const file = storedFile(opened, pathname);
      if (file) return sendStored(file, request, response);
    }
    if (isToSchool && request.headers.cookie?.includes("demo-connection=off")) {
      return void request.socket.destroy();
    }
    next();
  }
  /** Told to the development server, a failure would cover the program's pages. */
  const guarded: Connect.NextHandleFunction = (request, response, next) =>
    void serve(request, response, next).catch((error) => {
      response.statusCode = 500;
      response.end(String(error));
    });

  type Server = { middlewares: Connect.Server; httpServer: EventEmitter | null };
  function open({ middlewares, httpServer }: Server) {
    middlewares.use(guarded);
    if (host !== "desktop") return;
    bridge = openBridge();
    httpServer?.once("close", () => bridge?.close());
  }

  return {
    name: "demo-device",
    configResolved: ({ env }) => void (host = env.VITE_HOST),
    configureServer: open,
    configurePreviewServer: open,
    // The desktop shell is around the page before its program starts.
    transformIndexHtml: (_, { server }) =>
      server && host === "desktop"
        ? [{ tag: "script", attrs: { type: "module", src: "/demo/device/desktop-shell.js" } }]
        : [],
  };
}
