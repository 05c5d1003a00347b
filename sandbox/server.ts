import type { IncomingMessage, ServerResponse } from "node:http";
import { setTimeout as pause } from "node:timers/promises";
import type { Connect, Plugin } from "vite";
import { uploads } from "./answers/uploads";
import { contentFile, sendContent, sendFile } from "./files";
import { googleUser } from "./google";
import { perSchool, type School } from "./per-school";
import { answer } from "./school";

/** What the next reply of a path is to be like instead of the school's own. */
type Trouble = { status: string | null; wait: number };

async function read(request: IncomingMessage): Promise<Record<string, unknown>> {
  const chunks: Buffer[] = [];
  for await (const chunk of request) chunks.push(chunk);
  const type = request.headers["content-type"] ?? "";
  if (chunks.length === 0) return {};
  const body = new Response(Buffer.concat(chunks), { headers: { "content-type": type } });
  if (type.startsWith("multipart/form-data")) return Object.fromEntries(await body.formData());
  return type.startsWith("application/json") ? body.json() : {};
}

const troubles = perSchool(() => new Map<string, Trouble>());
const line = perSchool(() => ({ wait: 0 }));
const MOST_SCHOOLS = 50;

/**
 * The demo school behind the program: both back ends at /api/ and /content/api/. A browser with a
 * cookie `school` is at a school of that name, which nobody else spoils. An address like
 * /demo/next?path=classes&status=500&wait=2000 spoils the next reply of an operation's path;
 * `status=none` drops the connection, `status=lost` does so after the work is done.
 * /demo/line?wait=2000 makes the line look slow to learners, whose program times it, until
 * /demo/line?wait=0. Content lies at /demo/content/, uploads at /demo/uploads/.
 */
export function demoSchool(): Plugin {
  /** Those that were visited last come last. */
  const schools = new Map<string, School>();

  function schoolOf({ headers }: IncomingMessage): School {
    const name = /\bschool=([^;]+)/.exec(headers.cookie ?? "")?.[1] ?? "";
    const school = schools.get(name) ?? { name };
    schools.delete(name);
    schools.set(name, school);
    // A long run of tests visits more of them than fit into memory.
    if (schools.size > MOST_SCHOOLS) schools.delete(schools.keys().next().value!);
    return school;
  }

  async function serve(request: IncomingMessage, response: ServerResponse, next: () => void) {
    const { pathname, searchParams } = new URL(request.url ?? "/", "http://localhost");
    const school = schoolOf(request);

    if (pathname === "/demo/next") {
      const { path = "", status = null, wait } = Object.fromEntries(searchParams);
      troubles(school).set(path, { status, wait: Number(wait ?? 0) });
      response.end("noted");
      return;
    }

    if (pathname === "/demo/line") {
      line(school).wait = Number(searchParams.get("wait"));
      response.end("noted");
      return;
    }
    if (request.method === "HEAD" && pathname === "/") await pause(line(school).wait);

    const file = contentFile(pathname);
    if (file) return sendFile(file, request, response);

    if (pathname === "/downloads/android/version.json") {
      response.end(JSON.stringify({ version: "1.0.0", url: "/demo/content/document.html" }));
      return;
    }

    const upload = uploads(school).get(pathname);
    if (upload) {
      // What people hand in lies on the program's own host here, and would run as a part of it.
      response.setHeader("content-security-policy", "sandbox");
      response.setHeader("x-content-type-options", "nosniff");
      const content = Buffer.from(await upload.arrayBuffer());
      return sendContent(content, upload.type, request, response);
    }

    const token = request.headers.authorization?.replace("Bearer ", "") ?? "";
    if (pathname === "/demo/google-user") {
      response.end(JSON.stringify(googleUser(school, token)));
      return;
    }

    const path = /^\/(?:content\/)?api\/(.*)$/.exec(pathname)?.[1];
    if (path === undefined) return next();

    const params = await read(request);
    const trouble = troubles(school).get(path);
    troubles(school).delete(path);
    if (trouble?.wait) await pause(trouble.wait);
    // A browser would repeat by itself a request to which not one byte came.
    if (trouble?.status === "none") return void request.socket.end("?");

    const isLost = trouble?.status === "lost";
    const { status, reply } =
      trouble?.status && !isLost
        ? { status: Number(trouble.status), reply: {} }
        : await answer(school, path, { params, origin: `http://${request.headers.host}`, token });
    if (isLost) return void request.socket.end("?");
    // Reports are files, without an envelope.
    const report: unknown = "data" in reply && reply.data;
    if (report instanceof Blob) {
      return sendContent(Buffer.from(await report.arrayBuffer()), report.type, request, response);
    }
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
