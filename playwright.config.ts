import { defineConfig } from "@playwright/test";
import { BROWSER_ARGUMENTS, findBrowser } from "./scripts/browser.js";

const PORT = 4174;
const running = process.env.BASE_URL;

/**
 * Drives the production build, with a demo school of its own behind it. `BASE_URL` names a program
 * that runs already, such as the one of `npm start`.
 */
export default defineConfig({
  testDir: "e2e",
  // They share the school: what one test spoils must not fail another.
  workers: 1,
  reporter: "list",
  use: {
    baseURL: running ?? `http://localhost:${PORT}`,
    launchOptions: { executablePath: findBrowser(), args: BROWSER_ARGUMENTS },
  },
  webServer: running
    ? undefined
    : {
        command: `npx --no-install vite preview --bypass-lock --port ${PORT}`,
        port: PORT,
        reuseExistingServer: false,
      },
});
