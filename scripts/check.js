import { run } from "./run.js";

/** Everything that can be said of the sources without running them, at the same time. */
const results = await Promise.all([
  run("svelte-check", "--output", "human", "--fail-on-warnings"),
  run("eslint", ".", "--max-warnings", "0"),
  run("prettier", "--check", "--log-level", "warn", "."),
  run("depcruise", "src", "sandbox", "--config", "dependency-cruiser.config.js"),
]);

for (const { command, isGood, output } of results) {
  console.log(`${isGood ? "✔" : "✘"} ${command}`);
  if (!isGood) console.log(output);
}
process.exit(results.every(({ isGood }) => isGood) ? 0 : 1);
