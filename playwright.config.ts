import { type AddressInfo, createServer } from "node:net";
import { defineConfig } from "@playwright/test";
import { BROWSER_ARGUMENTS, findBrowser } from "./scripts/browser.js";

/** Taken once: the workers read this file again and must reach the same server. */
const port = (process.env.TEST_PORT ??= await freePort());
const running = process.env.BASE_URL;

/**
 * Drives the production build, with a demo school for each test behind it. `BASE_URL` names a program
 * that runs already, such as the one of `npm start`.
 */
export default defineConfig({
  testDir: "e2e",
  fullyParallel: true,
  // A busy machine is slow, not broken.
  timeout: 90_000,
  expect: { timeout: 30_000 },
  // A browser may crash; what passes only then is listed as flaky.
  retries: 1,
  reporter: "list",
  use: {
    baseURL: running ?? `http://localhost:${port}`,
    // Where local time is not UTC, a time that is read in the wrong zone shows.
    timezoneId: "Asia/Kabul",
    launchOptions: { executablePath: findBrowser(), args: BROWSER_ARGUMENTS },
  },
  webServer: running
    ? undefined
    : {
        command: `npx --no-install vite preview --bypass-lock --port ${port}`,
        port: Number(port),
        reuseExistingServer: false,
      },
});

function freePort(): Promise<string> {
  return new Promise((resolve) => {
    const server = createServer().listen(0, () => {
      const { port } = server.address() as AddressInfo;
      server.close(() => resolve(String(port)));
    });
  });
}
