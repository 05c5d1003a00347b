import { resolve } from "node:path";
import { svelte } from "@sveltejs/vite-plugin-svelte";
import { build, defineConfig, type Plugin, runnerImport, type UserConfig } from "vite";
import { bootstrapCss } from "./scripts/bootstrap-css.js";
import { dailyStart } from "./scripts/daily-start.js";
import { firstTexts } from "./scripts/first-texts.js";
import { formulaFonts } from "./scripts/formula-fonts.js";
import { iconFont } from "./scripts/icon-font.js";
import { lastingFiles } from "./scripts/lasting-files.js";
import { pageHeaders } from "./scripts/page-headers.js";

type Sandbox = typeof import("./sandbox/server");
type Device = typeof import("./sandbox/device/plugin");

/** Whoever changes the demo school sees it at once: it opens anew. */
const reopenSchool: Plugin = {
  name: "reopen-school",
  configureServer({ watcher, restart }) {
    watcher.on("all", (_, file) => {
      if (file.startsWith(resolve("sandbox"))) void restart();
    });
  },
};

let isHelperReplaced = false;

/** Puts src/preload-helper.ts around every `import()`, and tells it also of files that come alone. */
const ownPreload: Plugin = {
  name: "own-preload",
  apply: "build",
  enforce: "pre",
  config: () => ({
    build: {
      modulePreload: {
        resolveDependencies: (file, files, { hostType }) =>
          hostType === "js" && files.length === 0 ? [file] : files,
      },
    },
  }),
  resolveId: {
    filter: { id: /^\0vite\/preload-helper/ },
    handler() {
      isHelperReplaced = true;
      return resolve("src/preload-helper.ts");
    },
  },
  buildEnd(failure) {
    // Without it, a page that was lost on its way could not be asked for again.
    if (!failure && !isHelperReplaced) this.error("The bundler's preload helper has a new name.");
  },
};

let outDir = "";

/** Built by itself, so that a frame with a certificate loads nothing of the program around it. */
const certificatePage: Plugin = {
  name: "certificate-page",
  apply: "build",
  configResolved: (config) => void (outDir = config.build.outDir),
  async closeBundle() {
    const input = "certificate-generator/certificates/tollan.html";
    await build({
      configFile: false,
      publicDir: false,
      logLevel: "warn",
      build: { outDir, emptyOutDir: false, rolldownOptions: { input } },
    });
  },
};

/** Most of a build is its plugins' work, of which it would warn every time. */
const checks = { bundlerTimings: false };

export default defineConfig(async () => {
  const { module: sandbox } = await runnerImport<Sandbox>("./sandbox/server.ts");
  const { module: device } = await runnerImport<Device>("./sandbox/device/plugin.ts");
  return {
    plugins: [
      ownPreload,
      iconFont(),
      formulaFonts(),
      bootstrapCss(),
      svelte(),
      device.demoDevice(),
      sandbox.demoSchool(),
      dailyStart(),
      firstTexts(),
      lastingFiles(),
      reopenSchool,
      certificatePage,
      pageHeaders(),
    ],
    // Prepared for development, it would no longer find its WebAssembly.
    optimizeDeps: { exclude: ["@sqlite.org/sqlite-wasm"] },
    worker: { format: "es", rolldownOptions: { checks } },
    build: {
      rolldownOptions: {
        checks,
        // A phone waits longer for twenty files than for their bytes. So all that the first page needs is
        // one file, and what the daily start needs behind the sign-in another, frame and page together.
        // The lists of pages come beside it, and bring another page at the same time.
        output: {
          codeSplitting: {
            groups: [
              { name: "start", tags: ["$initial"], priority: 1 },
              { name: "pages", test: /[\\/](learner|teacher)-pages\.ts$/, priority: 1 },
              { name: "home", test: /[\\/](Learner|Teacher)(Main|Dashboard)\.svelte$/ },
            ],
          },
        },
      },
    },
    server: { port: 5173, watch: { ignored: ["**/.cache/**", "**/.svelte-check/**"] } },
    // With it every answer would vary by its asker, and no file that was fetched ahead would serve.
    preview: { port: 4173, cors: false },
  } satisfies UserConfig;
});
