import type { Device, Row } from "../core/host/host";
import { extractQueries, isResultNeeded } from "../offline/database/statements";

type Send = (text: string, isResultNeeded: boolean) => Promise<Row[] | undefined>;

/**
 * How a program that keeps the database is asked: what reads goes one statement at a time, what
 * writes as one script.
 */
export const queryThrough =
  (send: Send): Device["queryDatabase"] =>
  async (text) => {
    const texts = isResultNeeded(text) ? extractQueries(text) : [text];
    const results = await Promise.all(texts.map((sql) => send(sql, isResultNeeded(text))));
    return results.map((rows) => rows ?? []);
  };
