import { createRequire } from "node:module";
import { mkdirSync, readdirSync, readFileSync, writeFileSync } from "node:fs";
import { dirname, join } from "node:path";
import subsetFont from "subset-font";

const require = createRequire(import.meta.url);
const fonts = dirname(require.resolve("remixicon/fonts/remixicon.css"));
const folder = ".cache/icons";

/** The font has thousands of icons; a page pays for those that the sources name. */
async function cutDown() {
  const glyphs = JSON.parse(readFileSync(join(fonts, "remixicon.glyph.json"), "utf8"));
  const sources = sourceFiles().map((file) => readFileSync(file, "utf8"));
  const named = new Set(sources.join("\n").match(/\bri-[a-z\d]+(-[a-z\d]+)*/g));
  const icons = [...named].flatMap((name) => {
    const code = glyphs[name.slice("ri-".length)]?.unicode.match(/[\da-f]{4,}/i)?.[0];
    return code ? { name, code } : [];
  });

  const text = icons.map(({ code }) => String.fromCodePoint(parseInt(code, 16))).join("");
  const whole = readFileSync(join(fonts, "remixicon.woff2"));
  mkdirSync(folder, { recursive: true });
  writeFileSync(
    join(folder, "icons.woff2"),
    await subsetFont(whole, text, { targetFormat: "woff2" }),
  );
  writeFileSync(
    join(folder, "icons.css"),
    `@font-face{font-family:remixicon;src:url("./icons.woff2") format("woff2");font-display:block}
[class^="ri-"],[class*=" ri-"]{font-family:remixicon!important;font-style:normal;-webkit-font-smoothing:antialiased}
${icons.map(({ name, code }) => `.${name}:before{content:"\\${code}"}`).join("\n")}`,
  );
}

function sourceFiles() {
  return readdirSync("src", { recursive: true })
    .filter((file) => /\.(svelte|ts)$/.test(file))
    .map((file) => join("src", file));
}

/** `icon-font.css` is the whole font while developing and the cut-down one in a build. */
export function iconFont() {
  let isBuild = false;
  return {
    name: "icon-font",
    enforce: "pre",
    configResolved: ({ command }) => void (isBuild = command === "build"),
    async resolveId(id) {
      if (id !== "icon-font.css") return;
      if (!isBuild) return join(fonts, "remixicon.css");
      await cutDown();
      return join(process.cwd(), folder, "icons.css");
    },
  };
}
