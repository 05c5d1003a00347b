import { run } from "./run.js";

/** A file that has not changed since is not read again. */
const keepResults = (name) => [
  "--cache",
  "--cache-strategy=content",
  `--cache-location=.cache/${name}`,
];

/** Everything that can be said of the sources without running them, at the same time. */
const results = await Promise.all([
  run("svelte-check", "--output", "human", "--fail-on-warnings", "--incremental"),
  run("eslint", ".", "--max-warnings", "0", "--concurrency", "4", ...keepResults("eslint")),
  run("prettier", "--check", "--log-level", "warn", ".", ...keepResults("prettier")),
  run(
    ...["depcruise", "src", "sandbox", "--config", "dependency-cruiser.config.js"],
    ...["--cache", ".cache/depcruise", "--cache-strategy", "content"],
  ),
]);

for (const { command, isGood, output } of results) {
  console.log(`${isGood ? "✔" : "✘"} ${command}`);
  if (!isGood) console.log(output);
}
process.exit(results.every(({ isGood }) => isGood) ? 0 : 1);
