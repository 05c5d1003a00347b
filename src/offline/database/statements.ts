import type { Row } from "../../core/host/host";

/**
 * How statements are written: `@name` stands for the parameter of that name, whose value arrives as
 * a text. A column's type turns the text into its number when it is stored, but a comparison or a
 * division needs a cast: `CAST(@total AS REAL)`.
 */
export type Parameters = Record<string, unknown>;

/** A value as a text literal. A missing value is stored as the text "null": see `withNulls`. */
export function sanitize(value: unknown): string {
  // The database takes the text of a statement to end at a zero character.
  const text = String(value ?? null).replaceAll("\0", "");
  return `'${text.replaceAll("'", "''")}'`;
}

/** Puts the parameters in; what a value says is never read as SQL nor as another parameter. */
export function applyParams(sql: string, parameters?: Parameters): string {
  if (!parameters) return sql;
  return sql.replace(/@(\w+)/g, (placeholder, name: string) =>
    Object.hasOwn(parameters, name) ? sanitize(parameters[name]) : placeholder,
  );
}

/** The statements of a text, which all end with a semicolon; a text without any is one itself. */
export function extractQueries(text: string): string[] {
  const statements: string[] = [];
  let start = 0;
  // A literal with a doubled quote in it reads as two literals side by side.
  for (const { 0: part, index } of text.matchAll(/'[^']*'|;/g)) {
    if (part !== ";") continue;
    if (index > start) statements.push(text.slice(start, index + 1));
    start = index + 1;
  }
  return statements.length ? statements : [text];
}

/** Whether a text reads: its first word decides for all of its statements. */
export function isResultNeeded(text: string): boolean {
  return !/^\s*(insert|update|delete|create)/i.test(text);
}

/** Rows with a real null where the text "null" is stored. A `pwd` stays: its readers know it. */
export function withNulls<Stored extends Row>(rows: Stored[]): Stored[] {
  return rows.map(
    (row) =>
      Object.fromEntries(
        Object.entries(row).map(([name, value]) => [
          name,
          value === "null" && name !== "pwd" ? null : value,
        ]),
      ) as Stored,
  );
}
