import type { IncomingMessage, ServerResponse } from "node:http";
import type { Connect, Plugin } from "vite";
import { contentFile, sendFile } from "./files";
import { openSchool } from "./school";

/** What the next reply of a path is to be like instead of the school's own. */
type Trouble = { status: string | null; wait: number };

async function read(request: IncomingMessage): Promise<Record<string, unknown>> {
  const chunks: Buffer[] = [];
  for await (const chunk of request) chunks.push(chunk);
  const isJson = request.headers["content-type"]?.startsWith("application/json");
  return isJson && chunks.length ? JSON.parse(Buffer.concat(chunks).toString()) : {};
}

/**
 * The demo school behind the program: both back ends at /api/ and /content/api/. An address like
 * /demo/next?path=classes&status=500&wait=2000 spoils the next reply of an operation's path;
 * `status=none` drops the connection. Content lies at /demo/content/.
 */
export function demoSchool(): Plugin {
  const answer = openSchool();
  const troubles = new Map<string, Trouble>();

  async function serve(request: IncomingMessage, response: ServerResponse, next: () => void) {
    const { pathname, searchParams } = new URL(request.url ?? "/", "http://localhost");

    if (pathname === "/demo/next") {
      const { path = "", status = null, wait } = Object.fromEntries(searchParams);
      troubles.set(path, { status, wait: Number(wait ?? 0) });
      response.end("noted");
      return;
    }

    const file = contentFile(pathname);
    if (file) return sendFile(file, request, response);

    const path = /^\/(?:content\/)?api\/(.*)$/.exec(pathname)?.[1];
    if (path === undefined) return next();

    const params = await read(request);
    const trouble = troubles.get(path);
    troubles.delete(path);
    if (trouble?.wait) await new Promise((resolve) => setTimeout(resolve, trouble.wait));
    if (trouble?.status === "none") return void request.socket.destroy();

    const token = request.headers.authorization?.replace("Bearer ", "") ?? "";
    const { status, reply } = trouble?.status
      ? { status: Number(trouble.status), reply: {} }
      : answer(path, params, token);
    response.statusCode = status;
    response.setHeader("content-type", "application/json");
    response.end(JSON.stringify(reply));
  }

  /** A request that makes no sense must not end the server. */
  const guarded: Connect.NextHandleFunction = (request, response, next) =>
    void serve(request, response, next).catch(next);

  return {
    name: "demo-school",
    configureServer: ({ middlewares }) => void middlewares.use(guarded),
    configurePreviewServer: ({ middlewares }) => void middlewares.use(guarded),
  };
}
