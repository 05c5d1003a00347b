import { spawnSync } from "node:child_process";
import { ensureBrowser } from "./browser.js";

/** Every check of the program: sources, units and components, and the built program as a whole. */
process.env.CHROMIUM_PATH = ensureBrowser();

const steps = [
  ["node", "scripts/check.js"],
  ["npx", "--no-install", "vitest", "run"],
  ["npx", "--no-install", "vite", "build"],
  ["npx", "--no-install", "playwright", "test"],
];

for (const [command, ...parameters] of steps) {
  const { status } = spawnSync(command, parameters, { stdio: "inherit" });
  if (status !== 0) process.exit(status ?? 1);
}
