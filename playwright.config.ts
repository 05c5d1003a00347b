import { defineConfig } from "@playwright/test";
import { BROWSER_ARGUMENTS, findBrowser } from "./scripts/browser.js";

const PORT = 4174;

/** Drives the production build, with a demo school of its own behind it. */
export default defineConfig({
  testDir: "e2e",
  fullyParallel: true,
  workers: 4,
  reporter: "list",
  use: {
    baseURL: `http://localhost:${PORT}`,
    launchOptions: { executablePath: findBrowser(), args: BROWSER_ARGUMENTS },
  },
  webServer: {
    command: `npx --no-install vite preview --port ${PORT}`,
    port: PORT,
    reuseExistingServer: false,
  },
});
