import { readFileSync, readdirSync } from "node:fs";
import { join } from "node:path";

const LOGICAL_CORNERS = {
  "border-top-left-radius": "border-start-start-radius",
  "border-top-right-radius": "border-start-end-radius",
  "border-bottom-left-radius": "border-end-start-radius",
  "border-bottom-right-radius": "border-end-end-radius",
};

function makeLogical(declaration) {
  const { prop, value } = declaration;
  if (prop === "left" || prop === "right") {
    declaration.prop = prop === "left" ? "inset-inline-start" : "inset-inline-end";
  } else if (prop in LOGICAL_CORNERS) {
    declaration.prop = LOGICAL_CORNERS[prop];
  } else if (/^(margin|padding|border)-(left|right)/.test(prop)) {
    declaration.prop = prop.replace("-left", "-inline-start").replace("-right", "-inline-end");
  } else if (prop === "text-align") {
    declaration.value = value.replace("left", "start").replace("right", "end");
  } else if (prop === "float") {
    declaration.value = value.replace(/left|right/, (side) =>
      side === "left" ? "inline-start" : "inline-end",
    );
  }
}

/**
 * A window has as much room as letters fit into it: whoever has set them to twice their size gets the
 * pages of a window that is half as wide.
 */
function measureInLetters(media) {
  media.params = media.params.replace(/([\d.]+)px/g, (_, pixels) => `${pixels / 16}em`);
}

/** Classes that Bootstrap's own scripts set. */
const SET_BY_SCRIPTS = ["show", "fade", "collapse", "collapsing"];

/**
 * Every word of the sources counts as a class name. One that goes on with a value, as in
 * `alert-${type}`, keeps all classes that begin with it.
 */
function namedInSources() {
  const words = new Set(SET_BY_SCRIPTS);
  const beginnings = new Set();
  for (const file of readdirSync("src", { recursive: true })) {
    if (!/(\.svelte|(?<!\.test)\.ts)$/.test(file)) continue;
    const text = readFileSync(join("src", file), "utf8");
    for (const [, word, value] of text.matchAll(/([a-z][\w-]*)(\$?\{)?/gi)) {
      (value && word.endsWith("-") ? beginnings : words).add(word);
    }
  }
  return (name) =>
    words.has(name) || [...beginnings].some((beginning) => name.startsWith(beginning));
}

function classesOf(selector) {
  const positive = selector.replace(/:not\([^)]*\)/g, "");
  return [...positive.matchAll(/\.([\w-]+)/g)].map(([, name]) => name);
}

function isFromBootstrap(node) {
  return /[\\/]bootstrap[\\/]/.test(node.source?.input.file ?? "");
}

function keepNamedRules(root) {
  const isNamed = namedInSources();
  root.walkRules((rule) => {
    if (!isFromBootstrap(rule) || rule.parent.name === "keyframes") return;
    const kept = rule.selectors.filter(
      (selector) => !selector.includes("data-bs-theme=dark") && classesOf(selector).every(isNamed),
    );
    if (kept.length) rule.selectors = kept;
    else rule.remove();
  });
  root.walkAtRules("media", (media) => {
    if (media.nodes.length === 0) media.remove();
  });
}

/** Removes variables that no value reads, then those that only they read. */
function keepReadVariables(root) {
  const read = new Set();
  root.walkDecls(({ value }) => {
    for (const [name] of value.matchAll(/--bs-[\w-]+/g)) read.add(name);
  });
  let hasRemoved = false;
  root.walkDecls(/^--bs-/, (declaration) => {
    if (!isFromBootstrap(declaration) || read.has(declaration.prop)) return;
    declaration.remove();
    hasRemoved = true;
  });
  if (hasRemoved) keepReadVariables(root);
}

/**
 * Fits Bootstrap's style sheet to the program: its rules speak of start and end instead of left and
 * right, so that one sheet serves both writing directions, and a build keeps only the rules whose
 * classes the sources name. The widths at which any sheet changes its layout grow with the letters.
 */
export function bootstrapCss() {
  const fitting = (isBuild) => ({
    postcssPlugin: "bootstrap-css",
    OnceExit(root) {
      root.walkDecls((declaration) => {
        if (isFromBootstrap(declaration)) makeLogical(declaration);
      });
      root.walkAtRules("media", measureInLetters);
      if (!isBuild) return;
      keepNamedRules(root);
      keepReadVariables(root);
    },
  });
  return {
    name: "bootstrap-css",
    config: (_, { command }) => ({
      css: { postcss: { plugins: [fitting(command === "build")] } },
    }),
  };
}
