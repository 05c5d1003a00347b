/** Keeps one format of a formula's letters: every browser that can run the program reads it. */
export function formulaFonts() {
  return {
    name: "formula-fonts",
    enforce: "pre",
    transform(code, id) {
      if (!/katex.*\.css$/.test(id)) return;
      return code.replace(/,\s*url\([^)]+\.(woff|ttf)\) format\([^)]+\)/g, "");
    },
  };
}
