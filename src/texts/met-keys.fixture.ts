import { existsSync, readFileSync } from "node:fs";
import { dirname, join, relative } from "node:path";
import { fileURLToPath } from "node:url";

/** Which texts learners, teachers and visitors meet, as the program's own sources tell. */

const ROOT = fileURLToPath(new URL("..", import.meta.url));

/** Behind these stand the pages of principals, heads and administrators, who work in English. */
const ENGLISH_ONLY = /(Admin|Principal|Head)Main\.svelte$/;

const all = (source: string, pattern: RegExp) =>
  [...source.matchAll(pattern)].map(([, found]) => found);

function importsOf(file: string, source: string): string[] {
  return all(source, /\b(?:from|import)\b[\s(]*"(\.[^"]+)"/g).flatMap((path) => {
    const name = join(dirname(file), path);
    const files = [name, `${name}.ts`, join(name, "index.ts")];
    return files.find((each) => /\.(ts|svelte)$/.test(each) && existsSync(each)) ?? [];
  });
}

/** Every file that the program can load for somebody who is none of those. */
function filesMet(): Map<string, string> {
  const sources = new Map<string, string>();
  const waiting = [join(ROOT, "main.ts")];
  for (const file of waiting) {
    if (sources.has(file) || ENGLISH_ONLY.test(file)) continue;
    const source = readFileSync(file, "utf8");
    sources.set(file, source);
    waiting.push(...importsOf(file, source));
  }
  return sources;
}

/** From the key of each text to a file that looks it up; `isKey` tells names that have a text. */
export function keysMet(isKey: (name: string) => boolean): Map<string, string> {
  const files = [...filesMet()];
  const inCore = (file: string) => file.startsWith(join(ROOT, "core"));
  const core = files.flatMap(([file, source]) => (inCore(file) ? source : [])).join("\n");
  /** Fields of records and operations of the server have names like keys. */
  const isField = (name: string) => new RegExp(`\\b${name}\\??:`).test(core);

  const keysIn = (file: string, source: string) => [
    // getLang("yes"), getLang(isGood ? "yes" : "no")
    ...all(source, /\bgetLang\(([^()]*)\)/g).flatMap((key) =>
      all(key, /(?:^|[?:])\s*"([^"]+)"(?! in )/g),
    ),
    // <Page title="classes">, { title: "classes" }
    ...all(source, /\btitle(?:=|: )"([^"]+)"/g).filter(isKey),
    // A list of keys that are looked up elsewhere
    ...(inCore(file) ? [] : all(source, /"([a-z]+(?:_\w+)+)"/g)).filter(
      (name) => isKey(name) && !isField(name),
    ),
  ];
  return new Map(
    files.flatMap(([file, source]) =>
      keysIn(file, source).map((key) => [key, relative(dirname(ROOT), file)] as const),
    ),
  );
}
