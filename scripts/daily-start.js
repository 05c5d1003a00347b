import { runnerImport } from "vite";

/** Runs in the entry page, before the program has come. */
function askForHome(files, texts) {
  try {
    if (!/"active_role":"(learner|teacher)"/i.test(localStorage.user)) return;
    const { currentSystemLanguageValue = 0 } = JSON.parse(localStorage.language || "{}");
    for (const file of [...files, texts[currentSystemLanguageValue]]) fetch(file).catch(() => {});
  } catch {
    // The browser forbids storage: the program asks by itself.
  }
}

/**
 * Learners and teachers open their home every day. Its files and the texts in their language are asked
 * for together with the program, which finds them in the browser's store. An app has its files beside it.
 */
export function dailyStart() {
  let base = "/";
  let isWebApp = true;
  return {
    name: "daily-start",
    apply: "build",
    configResolved(config) {
      base = config.base;
      isWebApp = config.env.VITE_HOST === "web";
    },
    // More than half of these files runs at the start. Told so in the first line, a browser compiles them
    // while they still arrive; otherwise the page stands still at the first call of every function.
    generateBundle: {
      order: "post",
      handler(_, bundle) {
        for (const file of Object.values(bundle)) {
          if (!file.isEntry && file.name !== "home") continue;
          file.code = `//# allFunctionsCalledOnLoad\n${file.code}`;
        }
      },
    },
    transformIndexHtml: {
      order: "post",
      async handler(_, { bundle }) {
        if (!isWebApp) return;
        const { module: languages } = await runnerImport("./src/core/language-list.ts");
        const chunk = (name) => Object.values(bundle).find((file) => file.name === name);
        const home = chunk("home");
        const files = [home.fileName, ...home.viteMetadata.importedCss, chunk("pages").fileName];
        const texts = languages.LanguageEnum.map(({ key }) => chunk(key).fileName);
        const list = (names) => JSON.stringify(names.map((name) => base + name));
        const children = `(${askForHome})(${list(files)}, ${list(texts)})`;
        return [{ tag: "script", children, injectTo: "head-prepend" }];
      },
    },
  };
}
