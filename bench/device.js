import { execFileSync } from "node:child_process";
import { mkdtempSync, readdirSync, rmSync } from "node:fs";
import { createServer } from "node:http";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { Readable } from "node:stream";
import { chromium } from "playwright";
import { build, preview } from "vite";
import { measureAnswers } from "./answers.js";
import { measureResults } from "./results.js";

/**
 * The phone's program with a full database: how soon it answers, how long 100,000 rows of content
 * take, whether a large file passes into the file store without lying in memory, and how soon a result
 * is stored.
 */
const ROWS = 100_000;
const MEGABYTE = 1024 ** 2;
const FILE_SIZE = 500 * MEGABYTE;

const outDir = ".cache/phone";

/** A server elsewhere with one large file. */
async function serveLargeFile() {
  const part = Buffer.alloc(MEGABYTE, 7);
  const server = createServer((_, response) => {
    response.setHeader("access-control-allow-origin", "*");
    response.setHeader("content-length", FILE_SIZE);
    const parts = Array.from({ length: FILE_SIZE / MEGABYTE }, () => part);
    Readable.from(parts).pipe(response);
  });
  await new Promise((resolve) => server.listen(0, resolve));
  return { url: `http://localhost:${server.address().port}/a.mp4`, close: () => server.close() };
}

/** The memory of the browser and of its pages, in megabytes. */
function memoryOf(profile) {
  const processes = execFileSync("ps", ["-eo", "pgid,rss,args"], { encoding: "utf8" }).split("\n");
  const group = processes
    .find((line) => line.includes(profile))
    .trim()
    .split(/\s+/)[0];
  const own = processes.map((line) => line.trim().split(/\s+/)).filter(([id]) => id === group);
  return own.reduce((sum, [, size]) => sum + Number(size), 0) / 1024;
}

async function storeRows(count) {
  const text = "What is learned here. ".repeat(10);
  const statement = "INSERT INTO content_generic (id, title, json_data) VALUES";
  const rows = Array.from(
    { length: count },
    (_, id) => `${statement} (${id}, 'No. ${id}', '${text}');`,
  );
  const start = performance.now();
  await globalThis.device.write(rows.join("\n"));
  const stored = performance.now();
  const found = await globalThis.device.query("SELECT id, title, json_data FROM content_generic;");
  return { write: stored - start, read: performance.now() - stored, found: found.length };
}

export async function measureDevice(executablePath, args) {
  await build({ mode: "phone", logLevel: "error", build: { outDir } });
  const chunk = (name) =>
    "/assets/" + readdirSync(join(outDir, "assets")).find((file) => file.startsWith(name));
  const server = await preview({ mode: "phone", logLevel: "error", build: { outDir } });
  const [origin] = server.resolvedUrls.local;
  const file = await serveLargeFile();
  // A private window would keep the phone's storage in memory.
  const profile = mkdtempSync(join(tmpdir(), "bench-phone-"));
  const context = await chromium.launchPersistentContext(profile, {
    executablePath,
    args,
    // The large file comes from this machine, and not by way of HTTPS.
    bypassCSP: true,
  });
  const page = await context.newPage();

  /** Milliseconds from the start until the program can be used, and until its database answers. */
  async function open() {
    await page.goto(`${origin}login`);
    await page.locator('input[type="password"]').waitFor();
    return page.evaluate(async (address) => {
      const usable = performance.now();
      // The bundler chooses the names under which a file shares things with the others.
      globalThis.device = Object.values(await import(address)).find(({ query }) => query);
      await globalThis.device.query("SELECT title FROM content_generic WHERE id = 99999;");
      return { usable, answered: performance.now() };
    }, chunk("connection"));
  }

  await open();
  const { write, read, found } = await page.evaluate(storeRows, ROWS);
  console.log(
    `${found} rows stored in ${Math.round(write)} ms (aim: 4000), read in ${Math.round(read)} ms`,
  );

  await measureAnswers(page, chunk("offline-modules"));

  const before = memoryOf(profile);
  let most = before;
  const watch = setInterval(() => (most = Math.max(most, memoryOf(profile))), 100);
  const start = performance.now();
  await page.evaluate((url) => globalThis.device.downloadRemoteURLs([url]), file.url);
  clearInterval(watch);
  const seconds = ((performance.now() - start) / 1000).toFixed(1);
  console.log(
    `500 MB stored in ${seconds} s with ${Math.round(most - before)} MB of memory (aim: 250)`,
  );

  const { usable, answered } = await open();
  console.log(
    `the phone's program is usable after ${Math.round(usable)} ms; ` +
      `the full database answers after ${Math.round(answered)} ms`,
  );
  await measureResults(page, origin, chunk);

  await context.close();
  file.close();
  await server.close();
  rmSync(profile, { recursive: true, force: true });
}
