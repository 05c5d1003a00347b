import type { Outcome } from "../../offline/database/sqlite";
import { extractQueries, isResultNeeded } from "../../offline/database/statements";
import type { Answer, Question } from "./database.worker";

type Waiting = { resolve(outcome: Outcome | undefined): void; reject(reason: Error): void };

/** The phone's own SQLite database; it works beside the page, which stays free meanwhile. */
let worker: Worker | undefined;
const waiting = new Map<number, Waiting>();
let last = 0;

function startWorker(): Worker {
  const started = new Worker(new URL("./database.worker.ts", import.meta.url), { type: "module" });
  started.addEventListener("message", ({ data }: MessageEvent<Answer>) => {
    const asked = waiting.get(data.id);
    waiting.delete(data.id);
    if (data.failure) asked?.reject(new Error(data.failure));
    else asked?.resolve(data.outcome);
  });
  // It could not be loaded, or could not open the database: the next question tries again.
  started.addEventListener("error", ({ message }) => {
    started.terminate();
    worker = undefined;
    for (const { reject } of waiting.values()) reject(new Error(message));
    waiting.clear();
  });
  return started;
}

function ask(question: Question): Promise<Outcome | undefined> {
  return new Promise((resolve, reject) => {
    waiting.set(++last, { resolve, reject });
    worker ??= startWorker();
    worker.postMessage({ id: last, ...question });
  });
}

export const database = {
  async queryDatabase(text: string) {
    const isWrite = !isResultNeeded(text);
    const outcome = await ask({ kind: "run", statements: extractQueries(text), isWrite });
    const { results, failure } = outcome!;
    if (failure) console.error("A statement failed.", failure);
    return results;
  },
  async writeDatabase(script: string) {
    await ask({ kind: "write", script });
  },
};

export async function removeDatabase(): Promise<void> {
  await ask({ kind: "remove" });
}
