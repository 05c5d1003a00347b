import { toFixedTwoDecimalPlace } from "./numbers";
import { capitalizeFirstLetter } from "./text";

type Row = Record<string, unknown>;

// Single values

/** Numbers repeated texts in place: "a", "b", "a" becomes "a 1", "b", "a 2". */
export function suffixDuplicates(texts: string[]): string[] {
  const seen = new Map<string, { first: number; count: number }>();
  texts.forEach((text, index) => {
    const known = seen.get(text);
    if (!known) {
      seen.set(text, { first: index, count: 1 });
      return;
    }
    if (known.count === 1) texts[known.first] = `${text} 1`;
    texts[index] = `${text} ${++known.count}`;
  });
  return texts;
}

/** First occurrences, told apart by their text form, which `seen` collects. */
export function getUniqueArray<Value>(
  values: Value[],
  seen: Record<string, unknown> = {},
): Value[] {
  return values.filter((value) => {
    if (Object.hasOwn(seen, String(value))) return false;
    return (seen[String(value)] = true);
  });
}

export const hasNestedArray = (list: unknown[]) => list.some(Array.isArray);

export function isValueInNestedArray(value: unknown, list: unknown[]): boolean {
  return list.some((entry) => Array.isArray(entry) && entry.includes(value));
}

/** The list in a JSON text; none in a missing or damaged one. */
export function readList<Entry>(text: string | null | undefined): Entry[] {
  try {
    const list: unknown = JSON.parse(text || "[]");
    return Array.isArray(list) ? list : [];
  } catch {
    return [];
  }
}

// Records

export const isObjEmpty = (record: object) => Object.keys(record).length === 0;
export const isEmptyObject = isObjEmpty;

/** The fields named in the order, in that order; the others are dropped. */
export function reorderProperties(record: Row, order: string[]): Row {
  return Object.fromEntries(
    order.filter((key) => Object.hasOwn(record, key)).map((key) => [key, record[key]]),
  );
}

/** Rows of the given fields alone, with numbers as reports show them. */
export function retainProperties(rows: object[], keys: string[], order?: string[]): Row[] {
  return rows.map((row) => {
    const kept = Object.fromEntries(
      keys.map((key) => {
        const value = (row as Row)[key];
        return [key, typeof value === "number" ? toFixedTwoDecimalPlace(value) : value];
      }),
    );
    return order ? reorderProperties(kept, order) : kept;
  });
}

/** Copies whose fields carry the new names of the map. */
export function remapKeys(rows: object[], names: Record<string, string>): Row[] {
  return rows.map((row) =>
    Object.fromEntries(
      Object.entries(row).map(([key, value]) => [
        Object.hasOwn(names, key) ? names[key] : key,
        value,
      ]),
    ),
  );
}

// Rows

/** The first of the rows with the largest value. */
export function findMaxValueObject<Entry extends object>(
  rows: Entry[],
  field: keyof Entry,
): Entry | undefined {
  return rows.reduce<Entry | undefined>(
    (largest, row) => (largest && !(Number(row[field]) > Number(largest[field])) ? largest : row),
    undefined,
  );
}

export function getArrayOfObjProperty<Entry extends object, Key extends keyof Entry>(
  rows: Entry[],
  key: Key,
  capitalise = false,
): Entry[Key][] {
  return rows.map((row) =>
    capitalise ? (capitalizeFirstLetter(String(row[key])) as Entry[Key]) : row[key],
  );
}

/** The rows of each value of a field, in the order in which the values first occur. */
export function groupBy<Entry extends object, Key extends keyof Entry>(
  rows: Entry[],
  key: Key,
): Map<Entry[Key], Entry[]> {
  const groups = new Map<Entry[Key], Entry[]>();
  for (const row of rows) {
    const group = groups.get(row[key]);
    if (group) group.push(row);
    else groups.set(row[key], [row]);
  }
  return groups;
}

/** The first row of each identity: the first of the named fields that is set. */
export function getAllFirstUniqueByKey<Entry extends object>(
  rows: Entry[],
  ...keys: (keyof Entry)[]
): Entry[] {
  const seen = new Set<unknown>();
  return rows.filter((row) => {
    const key = keys.find((name) => row[name]);
    const identity = key && row[key];
    return !seen.has(identity) && seen.add(identity);
  });
}

/** The last row of each value of a field, at the place of the first. */
export function newestBy<Entry>(field: keyof Entry, rows: Entry[]): Entry[] {
  return [...new Map(rows.map((row) => [row[field], row])).values()];
}

export const newestById = <Entry extends { id: unknown }>(rows: Entry[]) => newestBy("id", rows);

/** The rows whose field is set and equals the given row's. */
export function findDuplicatesWithProperties<Entry extends object>(
  row: Entry,
  key: keyof Entry,
  rows: Entry[],
): Entry[] {
  return rows.filter((other) => other[key] && other[key] === row[key]);
}

export function extractUniques<Entry extends object>(rows: Entry[], key: keyof Entry): string {
  return [...new Set(rows.map((row) => row[key]))].sort().join(",");
}

/**
 * Brings a selection back into the list of all rows, in place. The list's content ids begin with
 * the digit of the content's kind, which those of the selection lack.
 */
export function compareAndReplace<Entry extends object>(
  selected: Entry[],
  all: Entry[],
  key: keyof Entry & string,
): Entry[] {
  for (const chosen of selected) {
    all.forEach((row, index) => {
      if (key !== "cms_content_id") {
        if (row[key] === chosen[key]) all[index] = chosen;
      } else if (String(row[key]).slice(1) === String(chosen[key])) {
        all[index] = { ...row, is_checked: true };
      }
    });
  }
  return all;
}

/** Each subject with its grades in short: "6", "5 to 8" or "5 & 7". */
export function generateSubjectGradeSummary(
  rows: { subject?: string; grade?: string | number }[],
): { subject: string; grade: string }[] {
  const grades = new Map<string, Set<string>>();
  for (const { subject = "", grade } of rows) {
    if (!grades.has(subject)) grades.set(subject, new Set());
    grades.get(subject)!.add(String(grade));
  }
  return [...grades].map(([subject, names]) => {
    const sorted = [...names].sort((first, second) => Number(first) - Number(second));
    const isRun = sorted.every((grade, index) => Number(grade) === Number(sorted[0]) + index);
    const isRange = isRun && sorted.length > 1;
    return { subject, grade: isRange ? `${sorted[0]} to ${sorted.at(-1)}` : sorted.join(" & ") };
  });
}
