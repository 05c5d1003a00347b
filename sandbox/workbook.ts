import { readSheet } from "read-excel-file/node";
import writeWorkbook from "write-excel-file/node";
import type { Envelope } from "./operation";
import { refuse } from "./operation";

type Cell = string | number | null | undefined;

/** A workbook whose first row names the columns. */
export async function workbook(rows: Cell[][]): Promise<Blob> {
  const [titles, ...others] = rows;
  const head = titles.map((value) => ({ value: value ?? undefined, fontWeight: "bold" as const }));
  const columns = titles.map(() => ({ width: 24 }));
  const content = await writeWorkbook([head, ...others], { columns }).toBuffer();
  return new Blob([new Uint8Array(content)]);
}

const textOf = (cell: unknown) =>
  cell instanceof Date ? cell.toISOString().slice(0, 10) : String(cell ?? "").trim();

/** The rows of a workbook by the names of its columns; a refusal of any other file. */
export async function rowsOf(
  file: File,
  names: readonly string[],
): Promise<Record<string, string>[] | Envelope<{ error_message: string }>> {
  const sheet = await readSheet(file as never).catch(() => undefined);
  if (!sheet) return refuse(-4, "The file is no workbook of the kind .xlsx.");
  const [titles = [], ...rows] = sheet.map((row) => row.map(textOf));
  const missing = names.filter((name) => !titles.includes(name));
  if (missing.length > 0) return refuse(-4, `The workbook lacks the column ${missing.join(", ")}.`);
  return rows
    .filter((row) => row.some(Boolean))
    .map((row) => Object.fromEntries(titles.map((title, index) => [title, row[index]])));
}
