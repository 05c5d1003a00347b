import { execFileSync } from "node:child_process";
import { accessSync, constants, existsSync } from "node:fs";
import { delimiter, join } from "node:path";
import { chromium } from "playwright";

const NAMES = ["chromium", "chromium-browser", "google-chrome", "google-chrome-stable"];

/** Without these a browser on a closed network keeps asking for the outside. */
export const BROWSER_ARGUMENTS = [
  "--disable-background-networking",
  "--disable-component-update",
  "--disable-sync",
  "--disable-quic",
];

function onPath() {
  for (const folder of (process.env.PATH ?? "").split(delimiter)) {
    for (const name of NAMES) {
      const file = join(folder, name);
      try {
        accessSync(file, constants.X_OK);
        return file;
      } catch {
        // Not there.
      }
    }
  }
}

/** The Chromium to test with: CHROMIUM_PATH, the one on PATH, or Playwright's own. */
export function findBrowser() {
  const own = chromium.executablePath();
  return process.env.CHROMIUM_PATH || onPath() || (existsSync(own) ? own : undefined);
}

function run(command, ...parameters) {
  execFileSync(command, parameters, { stdio: "inherit" });
}

/** The same, installed first where there is none. */
export function ensureBrowser() {
  const found = findBrowser();
  if (found) return found;
  const isDebianRoot = process.getuid?.() === 0 && existsSync("/usr/bin/apt-get");
  if (isDebianRoot) {
    run("apt-get", "update", "-qq");
    run("apt-get", "install", "-y", "-qq", "chromium");
  } else {
    run("npx", "playwright", "install", "chromium");
  }
  return findBrowser();
}
