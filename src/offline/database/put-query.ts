import { dbConn } from "./connection";
import type { TableName } from "./schema";
import { sanitize } from "./statements";

type Options = {
  /** A stored row changes only when this column says that it is older than the given one. */
  date_column_name?: string;
  /** The files of a changed row are fetched anew. */
  is_ready?: boolean;
};

/** The statement that adds a row whose columns are known, or takes the place of the one before. */
export const insertion = (table: TableName, row: object) =>
  `INSERT OR REPLACE INTO ${table} (${Object.keys(row).join(", ")})
   VALUES (${Object.values(row).map(sanitize).join(", ")});`;

/**
 * The script that puts rows into a table: those that are new, and the changes of those that are
 * there. The first row's keys are those of all, and the first of them tells which row is which.
 */
export async function generatePutQuery(
  rows: object[],
  table: TableName,
  { date_column_name, is_ready }: Options = {},
): Promise<string> {
  if (!rows.length) {
    console.warn("Empty array is not allowed in this function");
    return "";
  }
  const columns = await dbConn.query(`SELECT name FROM PRAGMA_TABLE_INFO('${table}');`);
  const known = new Set(columns.map(({ name }) => name));
  const [first, ...others] = Object.keys(rows[0]).filter((key) => known.has(key));
  const unknown = Object.keys(rows[0]).filter((key) => !known.has(key));
  if (unknown.length) {
    const advice = "(Warning) Missing column in the DB. Please update the app.";
    console.warn(`${advice} Missing keys: ${unknown.join(",")}`);
  }

  const all = [first, ...others];
  const reset = is_ready ? "is_ready=0, client_retries=0, " : "";
  return rows
    .map((row) => {
      const value = (key: string) => sanitize(Reflect.get(row, key));
      const isSame = `${first}=${value(first)}`;
      const insert =
        ` INSERT INTO ${table} (${all.join(", ")}) SELECT ${all.map(value).join(", ")}` +
        ` WHERE NOT EXISTS(select ${first} from ${table} where ${isSame}) ;\n`;
      if (!others.length) return insert;
      const changes = others.map((key) => `${key}=${value(key)}`).join(", ");
      const isOlder = date_column_name
        ? ` and datetime(${date_column_name}) < datetime(${value(date_column_name)})`
        : "";
      return `${insert} Update ${table} set ${reset}${changes} where ${isSame}${isOlder} ;\n`;
    })
    .join("");
}
