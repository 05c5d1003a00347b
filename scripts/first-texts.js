import { runnerImport } from "vite";

/**
 * `src/texts/first.ts` picks a few texts out of the English table. A build puts only these into the
 * program, and the others into the file that comes later.
 */
export const firstTexts = () => ({
  name: "first-texts",
  apply: "build",
  load: {
    filter: { id: /[\\/]texts[\\/](first|en)\.ts$/ },
    async handler(id) {
      const { module: first } = await runnerImport("./src/texts/first.ts");
      if (id.endsWith("first.ts")) return `export default ${JSON.stringify(first.default)}`;
      const { module: english } = await runnerImport("./src/texts/en.ts");
      const others = Object.entries(english.default).filter(([key]) => !(key in first.default));
      return `export default ${JSON.stringify(Object.fromEntries(others))}`;
    },
  },
});
