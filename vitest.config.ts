import { svelte } from "@sveltejs/vite-plugin-svelte";
import { playwright } from "@vitest/browser-playwright";
import { runnerImport } from "vite";
import { defineConfig, type ViteUserConfig } from "vitest/config";
import { iconFont } from "./scripts/icon-font.js";
import { bootstrapCss } from "./scripts/bootstrap-css.js";
import { BROWSER_ARGUMENTS, findBrowser } from "./scripts/browser.js";

type Sandbox = typeof import("./sandbox/server");

// Where local time is not UTC, a time that is read in the wrong zone shows.
process.env.TZ = "Asia/Kabul";

/**
 * Plain modules are tested in Node; `X.browser.test.ts` runs in a real Chromium, with a demo
 * school behind it.
 */
export default defineConfig(async () => {
  const { module: sandbox } = await runnerImport<Sandbox>("./sandbox/server.ts");
  return {
    test: {
      // Node has no browser storage, and the stores say so in every file.
      onConsoleLog: (log) => !log.includes("no data will be persisted"),
      projects: [
        {
          plugins: [svelte()],
          // Node loads the framework itself, which is quicker than transforming it for every file.
          ssr: { external: ["svelte", "esm-env"] },
          test: {
            name: "node",
            include: ["{src,sandbox}/**/*.test.ts"],
            exclude: ["**/*.browser.test.ts"],
            environment: "node",
            setupFiles: ["src/test-setup.ts"],
          },
        },
        {
          plugins: [iconFont(), bootstrapCss(), svelte(), sandbox.demoSchool()],
          // Found before the first test: a dependency met later would reload the page under it.
          optimizeDeps: {
            entries: ["src/main.ts", "src/**/*.browser.test.ts", "src/reports/draw-chart.ts"],
            exclude: ["@sqlite.org/sqlite-wasm"],
          },
          test: {
            name: "browser",
            include: ["src/**/*.browser.test.ts"],
            setupFiles: ["src/browser-test-setup.ts"],
            // A busy machine is slow, not broken.
            testTimeout: 60_000,
            expect: { poll: { timeout: 10_000 } },
            browser: {
              enabled: true,
              headless: true,
              screenshotFailures: false,
              provider: playwright({
                launchOptions: { executablePath: findBrowser(), args: BROWSER_ARGUMENTS },
              }),
              instances: [{ browser: "chromium" }],
            },
          },
        },
      ],
    },
  } satisfies ViteUserConfig;
});
