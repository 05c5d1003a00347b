/*
 * Builds the program, serves it on a free port together with the demo school's replies, and prints
 * what a visit to it costs in bytes and milliseconds. The steps run from top to bottom as a
 * script: the build has to come first, because the server reads its files from "dist". One browser
 * and one server are shared by the measures of the login page, the home and the lessons. Both are
 * closed before the device is measured, which gets only the path and arguments of the browser and
 * starts its own.
 */
import { createReadStream, existsSync, readFileSync } from "node:fs";
import { createServer } from "node:http";
import { extname, join } from "node:path";
import { brotliCompressSync, constants } from "node:zlib";
import { chromium } from "playwright";
import { build, runnerImport } from "vite";
import { BROWSER_ARGUMENTS, ensureBrowser } from "../scripts/browser.js";
import { sayHowLong } from "../scripts/lasting-files.js";
import { newPhone, openWindow } from "./cheap-phone.js";
import { measureDevice } from "./device.js";
import { measureHome } from "./home.js";
import { measureLessons } from "./lessons.js";

/**
 * What a first visit to "/login" costs on a cheap phone, with nothing in the cache. The same page,
 * written by hand without a program behind it, is measured in the same run: the ratio holds on any
 * machine.
 */
const RUNS = 5;

/**
 * These addresses are answered before "dist" is looked at. The paths are relative, so the script
 * has to be started in the project's root folder.
 */
const BY_HAND = {
  "/static": "bench/static.html",
  "/static-home": "bench/static-home.html",
  "/static.woff2":
    "node_modules/@fontsource-variable/figtree/files/figtree-latin-wght-normal.woff2",
};

const TYPES = {
  ".html": "text/html",
  ".js": "text/javascript",
  ".css": "text/css",
  ".svg": "image/svg+xml",
  ".png": "image/png",
  ".jpg": "image/jpeg",
  ".woff2": "font/woff2",
};
/**
 * Only text is worth packing; PNG, JPEG and WOFF2 are compressed formats already and go out as
 * they are.
 */
const COMPRESSED = new Set([".html", ".js", ".css", ".svg"]);

const packed = new Map();
/**
 * Packs a file at its first request and keeps the result under its path, so only the first visit
 * pays for the compression.
 */
function pack(file) {
  if (!packed.has(file)) {
    const quality = { params: { [constants.BROTLI_PARAM_QUALITY]: 9 } };
    packed.set(file, brotliCompressSync(readFileSync(file), quality));
  }
  return packed.get(file);
}

function sendFile(response, file) {
  const type = extname(file);
  response.setHeader("content-type", TYPES[type] ?? "application/octet-stream");
  if (!COMPRESSED.has(type)) return createReadStream(file).pipe(response);
  response.setHeader("content-encoding", "br");
  response.end(pack(file));
}

/** The built program as a web server would serve it, with the demo school behind it. */
async function serve() {
  const { module: sandbox } = await runnerImport("./sandbox/server.ts");
  let school;
  // The school expects a preview server to add itself to. This object offers only `use`, which
  // keeps the handler for the server below.
  sandbox.demoSchool().configurePreviewServer({ middlewares: { use: (part) => (school = part) } });

  function send(request, response) {
    const { pathname } = new URL(request.url, "http://localhost");
    if (pathname in BY_HAND) return sendFile(response, BY_HAND[pathname]);
    const file = join("dist", pathname);
    // An address without an extension is a page of the program: "/login" gets index.html and the
    // router does the rest. A file that doesn't exist gets index.html too.
    sendFile(response, extname(pathname) && existsSync(file) ? file : "dist/index.html");
  }
  // The school is asked first and passes on what isn't its own by calling its third argument; only
  // then is a file sent.
  const server = createServer((request, response) =>
    school(request, response, () => sayHowLong(request, response, () => send(request, response))),
  );
  await new Promise((resolve) => server.listen(0, resolve));
  return { origin: `http://localhost:${server.address().port}`, close: () => server.close() };
}

/** Opens an address with nothing cached; the page can be used when its button is there. */
async function visit(browser, address) {
  const phone = await newPhone(browser);
  const { page, device } = await openWindow(phone);

  const bytes = {};
  const kinds = new Map();
  // The kind and the size of a reply come in two separate events, joined by their request id. The
  // size is what passed over the network, after compression.
  device.on("Network.responseReceived", ({ requestId, type }) => kinds.set(requestId, type));
  device.on("Network.loadingFinished", ({ requestId, encodedDataLength }) => {
    const kind = kinds.get(requestId) ?? "Other";
    bytes[kind] = (bytes[kind] ?? 0) + encodedDataLength;
  });

  const start = Date.now();
  // Returns as soon as the reply begins, so the two waits below decide when the page counts as
  // usable.
  await page.goto(address, { waitUntil: "commit" });
  await page.locator('input[type="password"]').waitFor();
  await page.locator(".lms-theme-btn").first().waitFor();
  const usable = Date.now() - start;
  // Read before the network falls silent: this number holds only the scripts loaded until the page
  // was usable, while `bytes` goes on growing with what is fetched later.
  const scripts = bytes.Script;
  await page.waitForLoadState("networkidle");
  await phone.close();
  return { usable, scripts, bytes };
}

async function measure(browser, address) {
  const visits = [];
  for (let run = 0; run < RUNS; run++) visits.push(await visit(browser, address));
  visits.sort((a, b) => a.usable - b.usable);
  // With five runs this is the third fastest. The whole visit is returned, so its sizes and its
  // time belong to the same run.
  return visits[Math.floor(RUNS / 2)];
}

const kilobytes = (bytes) => `${(bytes / 1024).toFixed(1)} KB`.padStart(10);

await build({ logLevel: "error" });
const executablePath = ensureBrowser();
const browser = await chromium.launch({ executablePath, args: BROWSER_ARGUMENTS });
const { origin, close } = await serve();
const program = await measure(browser, `${origin}/login`);
const byHand = await measure(browser, `${origin}/static`);

for (const [kind, size] of Object.entries(program.bytes)) {
  console.log(kind.padEnd(12), kilobytes(size));
}
const total = Object.values(program.bytes).reduce((sum, size) => sum + size, 0);
console.log("all".padEnd(12), kilobytes(total), " (aim: 250 KB)");
console.log("first scripts", kilobytes(program.scripts), " (aim: 95 KB)");
console.log(`usable after ${program.usable} ms; the static page after ${byHand.usable} ms`);
console.log(`ratio ${(program.usable / byHand.usable).toFixed(2)} (aim: 2)`);
await measureHome(browser, origin);
await measureLessons(browser, origin);

await browser.close();
close();
await measureDevice(executablePath, BROWSER_ARGUMENTS);
