/**
 * Fits Bootstrap's style sheet to this program, as a PostCSS plug-in: its rules speak of start and
 * end instead of left and right, so that one sheet serves both writing directions, and a build
 * keeps only the rules whose classes the sources name.
 */
import { readFileSync, readdirSync } from "node:fs";
import path from "node:path";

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

/** Classes that Bootstrap's own scripts set. */
const SET_BY_SCRIPTS = ["show", "fade", "collapse", "collapsing"];

/**
 * Every word of the sources counts as a class name. A word that ends in a hyphen, such as the
 * start of `alert-${type}`, keeps all classes that begin with it.
 */
function namedInSources(folders) {
  const words = new Set(SET_BY_SCRIPTS);
  for (const folder of folders) {
    for (const file of readdirSync(folder, { recursive: true })) {
      if (!/\.(svelte|ts)$/.test(file) || /\.test\.ts$/.test(file)) continue;
      const text = readFileSync(path.join(folder, file), "utf8");
      for (const [word] of text.matchAll(/[a-z][\w-]*/gi)) words.add(word);
    }
  }
  const beginnings = [...words].filter((word) => word.endsWith("-"));
  return (name) => words.has(name) || beginnings.some((beginning) => name.startsWith(beginning));
}

function classesOf(selector) {
  const positive = selector.replace(/:not\([^)]*\)/g, "");
  return [...positive.matchAll(/\.([\w-]+)/g)].map(([, name]) => name);
}

/** Variables that no remaining value reads, and those that only such variables read. */
function removeUnreadVariables(root, isBootstrap) {
  for (let removed = true; removed;) {
    removed = false;
    const read = new Set();
    root.walkDecls(({ value }) => {
      for (const [name] of value.matchAll(/--bs-[\w-]+/g)) read.add(name);
    });
    root.walkDecls(/^--bs-/, (declaration) => {
      if (isBootstrap(declaration) && !read.has(declaration.prop)) {
        declaration.remove();
        removed = true;
      }
    });
  }
}

/** @param {{ trim: boolean, sources: string[] }} options Folders whose files name the classes. */
export function bootstrapCss({ trim, sources }) {
  const isBootstrap = (node) => /[\\/]bootstrap[\\/]/.test(node.source?.input.file ?? "");
  return {
    postcssPlugin: "bootstrap-css",
    OnceExit(root) {
      root.walkDecls((declaration) => {
        if (isBootstrap(declaration)) makeLogical(declaration);
      });
      if (!trim) return;

      const isNamed = namedInSources(sources);
      root.walkRules((rule) => {
        if (!isBootstrap(rule) || rule.parent.name === "keyframes") return;
        const kept = rule.selectors.filter(
          (selector) =>
            !selector.includes("data-bs-theme=dark") && classesOf(selector).every(isNamed),
        );
        if (kept.length) rule.selectors = kept;
        else rule.remove();
      });
      removeUnreadVariables(root, isBootstrap);
      root.walkAtRules("media", (media) => {
        if (media.nodes.length === 0) media.remove();
      });
    },
  };
}
