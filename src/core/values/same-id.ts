import type { Id } from "../records";

/** Servers send ids as numbers and as texts. */
export const isSameId = (first: Id | null | undefined, second: Id | null | undefined) =>
  String(first) === String(second);
