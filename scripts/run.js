import { spawn } from "node:child_process";

/** Runs a command of the installed packages; resolves with how it went and what it said. */
export function run(command, ...parameters) {
  return new Promise((resolve) => {
    const child = spawn("npx", ["--no-install", command, ...parameters], { env: process.env });
    const output = [];
    child.stdout.on("data", (chunk) => output.push(chunk));
    child.stderr.on("data", (chunk) => output.push(chunk));
    child.on("close", (code) =>
      resolve({ command, isGood: code === 0, output: Buffer.concat(output).toString() }),
    );
  });
}
