import { convertHtmlEntities } from "../../core/values/markup";

/**
 * Content players put JSON text into JSON text, and read entities where the school's data has them
 * for single characters.
 */

/** What JSON text says; nothing for any other text. A record that was never text stays as it is. */
export function parseText(value: unknown): unknown {
  if (typeof value !== "string") return value ?? undefined;
  try {
    return JSON.parse(value) ?? undefined;
  } catch {
    return undefined;
  }
}

/** Entities become characters without breaking the JSON text that a text may be itself. */
function decode(_key: string, value: unknown): unknown {
  if (typeof value !== "string" || !value.includes("&")) return value;
  const inner = parseText(value);
  return typeof inner === "object" ? JSON.stringify(inner, decode) : convertHtmlEntities(value);
}

export const toText = (value: unknown): string => JSON.stringify(value, decode);
