import { readSheet } from "read-excel-file/node";
import writeWorkbook from "write-excel-file/node";
import type { Envelope } from "./operation";
import { refuse } from "./operation";

/** A message that can still be read. */
const MOST_FAULTS = 5;

type Cell = string | number | null | undefined;

/** A workbook whose first row names the columns. */
export async function workbook(rows: Cell[][]): Promise<Blob> {
  const [titles, ...others] = rows;
  const head = titles.map((value) => ({ value: value ?? undefined, fontWeight: "bold" as const }));
  const columns = titles.map(() => ({ width: 24 }));
  const content = await writeWorkbook([head, ...others], { columns }).toBuffer();
  return new Blob([new Uint8Array(content)]);
}

/** The cells of a text whose lines are rows; the titles tell what stands between them. */
function readText(text: string): string[][] {
  const separator = /^[^\n]*;/.test(text) ? ";" : ",";
  const rows: string[][] = [[]];
  const cell = new RegExp(
    `(?:"((?:[^"]|"")*)"|([^${separator}\\r\\n]*))(${separator}|\\r?\\n|$)`,
    "y",
  );
  while (cell.lastIndex < text.length) {
    const [, quoted, plain, end] = cell.exec(text) ?? [];
    if (end === undefined) return [];
    rows.at(-1)!.push(quoted?.replaceAll('""', '"') ?? plain);
    if (end !== separator && end) rows.push([]);
  }
  return rows;
}

async function readRows(file: File): Promise<unknown[][]> {
  const [kind] = /\.[^.]*$/.exec(file.name.toLowerCase()) ?? [];
  if (kind === ".csv") return readText((await file.text()).replace("\uFEFF", ""));
  return readSheet(file as never);
}

const textOf = (cell: unknown) =>
  cell instanceof Date ? cell.toISOString().slice(0, 10) : String(cell ?? "").trim();

type Row<Name extends string> = Record<Name, string>;

/** A day as workbooks hold it, such as "2026-03-21". */
export const isDay = (text: string) => /^\d{4}-\d\d-\d\d$/.test(text) && !isNaN(Date.parse(text));

/**
 * The rows of a workbook by the names of its columns. A refusal of any other file, and of one with
 * rows in which `faultOf` finds something wrong: it names them, and nothing is taken.
 */
export async function rowsOf<Name extends string>(
  file: File,
  names: readonly Name[],
  faultOf: (row: Row<Name>) => string | false,
): Promise<Row<Name>[] | Envelope<{ error_message: string }>> {
  const sheet = await readRows(file).catch(() => undefined);
  if (!sheet) {
    return refuse(
      -4,
      "This school reads workbooks of the kinds .xlsx and .csv. Save it as one of them.",
    );
  }
  const [titles = [], ...rows] = sheet.map((row) => row.map(textOf));
  const missing = names.filter((name) => !titles.includes(name));
  if (missing.length > 0) return refuse(-4, `The workbook lacks the column ${missing.join(", ")}.`);
  const found: Row<Name>[] = [];
  const faults: string[] = [];
  for (const [index, cells] of rows.entries()) {
    if (!cells.some(Boolean)) continue;
    const row = Object.fromEntries(titles.map((title, column) => [title, cells[column]]));
    const fault = faultOf(row as Row<Name>);
    // The first row of the sheet holds the titles.
    if (fault) faults.push(`Row ${index + 2}: ${fault}.`);
    found.push(row as Row<Name>);
  }
  if (faults.length === 0) return found;
  const more = faults.length > MOST_FAULTS ? ` And ${faults.length - MOST_FAULTS} more.` : "";
  return refuse(-4, `Nothing was imported. ${faults.slice(0, MOST_FAULTS).join(" ")}${more}`);
}
