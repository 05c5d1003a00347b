import { readFileSync } from "node:fs";
import type { Database } from "@sqlite.org/sqlite-wasm";
import { TextReader, Uint8ArrayWriter, ZipWriter } from "@zip.js/zip.js";
import type { Device, StoredFile } from "../../src/core/host/host";
import { unpack } from "../../src/hosts/package";
import { fetchFiles, type Pieces, wholeOf } from "../../src/hosts/transfer";
import { loadSqlite, runStatements, writeWhole } from "../../src/offline/database/sqlite";
import { extractQueries, isResultNeeded } from "../../src/offline/database/statements";
import type { School } from "../per-school";
import { accounts, sessionOf } from "../people";
import { answer } from "../school";

/** The same numbers for the same seed. */
function numbersFrom(seed: number): () => number {
  let state = seed;
  return () => {
    state = (state + 0x6d2b79f5) | 0;
    let mixed = Math.imul(state ^ (state >>> 15), 1 | state);
    mixed = (mixed + Math.imul(mixed ^ (mixed >>> 7), 61 | mixed)) ^ mixed;
    return ((mixed ^ (mixed >>> 14)) >>> 0) / 2 ** 32;
  };
}

const never = () => new Promise<never>(() => {});
const ORIGIN = "http://school.localhost";

const versions = new URL("../content/player-versions.json", import.meta.url);

export const PLAYER_PARTS = ["index.html", ...Array.from({ length: 30 }, (_, n) => `${n}.js`)];

const writer = new ZipWriter(new Uint8ArrayWriter());
for (const name of PLAYER_PARTS) await writer.add(name, new TextReader(name));
const playerPackage = await writer.close();

/** What lies at an address of the school; every file differs from all others. */
export function contentAt(pathname: string): Uint8Array {
  if (pathname === "/content/player-versions.json") return new Uint8Array(readFileSync(versions));
  if (pathname.endsWith("wplayer.zip")) return playerPackage;
  return new TextEncoder().encode(pathname.repeat(50));
}

/**
 * A phone and a school between which everything goes wrong that can: the program ends at any step,
 * the line breaks, replies fail or come in part, the disk is full. What the phone has stored outlives
 * the program.
 */
export async function hardLife(seed: number, user_id: number) {
  const random = numbersFrom(seed);
  const sqlite3 = await loadSqlite();
  const database: Database = new sqlite3.oo1.DB(":memory:");
  const storage = new Map<string, string>();
  const files = new Map<string, Uint8Array>();
  const school: School = { name: "hard" };
  const session = sessionOf(accounts(school).find((person) => person.user_id === user_id)!);

  /** How often each of them happened. */
  const faults: Record<string, number> = {};
  const mood = { isCalm: true };
  let hasLine = true;
  let hasRoom = true;

  function happens(name: string, chance: number): boolean {
    if (mood.isCalm || random() >= chance) return false;
    faults[name] = (faults[name] ?? 0) + 1;
    return true;
  }

  /** One run of the program, from its start to its end at a step that nobody knows before. */
  function startRun() {
    let stepsLeft = mood.isCalm ? Infinity : 1 + Math.floor(random() ** 2 * 400);
    let written = new Map(storage);
    let end = () => {};
    const ended = new Promise<"killed">((resolve) => (end = () => resolve("killed")));

    /** Whatever the program asks of the world outside: it may end before that happened, or after. */
    async function step<Result>(effect: () => Result | Promise<Result>): Promise<Result> {
      if (stepsLeft <= 0) return never();
      // A browser writes its storage down now and then; what it has not is lost with it.
      if (random() < 0.05) written = new Map(storage);
      if (--stepsLeft > 0) return effect();
      // Nobody hears any more whether it succeeded.
      if (random() < 0.5)
        await Promise.resolve()
          .then(effect)
          .catch(() => {});
      happens("end of the program", 1);
      storage.clear();
      for (const [key, value] of written) storage.set(key, value);
      end();
      return never();
    }

    function loseLine(): boolean {
      if (hasLine && happens("lost connection", 0.01)) hasLine = false;
      else if (!hasLine && (mood.isCalm || random() < 0.2)) hasLine = true;
      return !hasLine;
    }

    const bodyOf = (content: Uint8Array, isCut: boolean) =>
      new ReadableStream({
        start(controller) {
          const half = Math.ceil(content.length / 2);
          controller.enqueue(content.slice(0, half));
          if (isCut) return controller.error(new Error("The line broke."));
          controller.enqueue(content.slice(half));
          controller.close();
        },
      });

    const fetch = (address: string) =>
      step(async () => {
        if (loseLine()) throw new TypeError("Failed to fetch");
        const { pathname } = new URL(address, ORIGIN);
        if (pathname === "/api/internet/check") return new Response();
        if (happens("failed file", 0.02)) return new Response("", { status: 503 });
        const content = contentAt(pathname);
        return new Response(bodyOf(content, happens("file in part", 0.02)), {
          headers: { "content-length": String(content.length) },
        });
      });

    /** Stands for the program's transport; `fail` makes the failure that it knows. */
    const send = (
      { url, headers, body }: { url: string; headers: Record<string, string>; body?: string },
      fail: (status?: number) => Error,
    ) =>
      step(async () => {
        if (loseLine()) throw fail();
        if (happens("failed request", 0.04)) throw fail(500);
        if (happens("refused token", 0.02)) throw fail(401);
        const token = headers.Authorization?.replace("Bearer ", "") ?? "";
        const path = url.replace("/api/", "");
        const question = { params: JSON.parse(body!), origin: ORIGIN, token };
        if (happens("refusal", 0.04)) return { error_code: -1, data: {} };
        const { status, reply } = await answer(school, path, question);
        if (happens("lost reply", 0.02)) throw fail();
        if (happens("reply in part", 0.02)) return JSON.stringify(reply).slice(0, 40);
        if (status !== 200) throw fail(status);
        return JSON.parse(JSON.stringify(reply));
      });

    function takeRoom(): void {
      if (hasRoom && happens("full disk", 0.008)) hasRoom = false;
      else if (!hasRoom && (mood.isCalm || random() < 0.05)) hasRoom = true;
      if (!hasRoom) throw new DOMException("No room.", "QuotaExceededError");
    }

    /** Another program may still hold the file of the database, for the first questions. */
    let questionsRefused = happens("closed database", 0.2) ? 5 : 0;
    function askDatabase<Result>(answer: () => Result) {
      return step(() => {
        if (questionsRefused-- > 0) throw new Error("The database could not be opened.");
        return answer();
      });
    }

    async function store(url: string, content: Pieces): Promise<StoredFile> {
      const guid = `file:///data/${files.size}`;
      const data = await wholeOf(content);
      return step(() => {
        takeRoom();
        files.set(guid, data);
        return { url, guid };
      });
    }

    const device: Device = {
      open: async () => {},
      queryDatabase: (text) =>
        askDatabase(
          () => runStatements(database, extractQueries(text), !isResultNeeded(text)).results,
        ),
      writeDatabase: (script) =>
        askDatabase(() => {
          // A few rows may still find room where no file does.
          if (hasRoom || random() < 0.5) takeRoom();
          writeWhole(sqlite3, database, script);
        }),
      downloadFiles: (urls, transfer, isPlayer) =>
        fetchFiles(urls, transfer, async (url, content) =>
          isPlayer ? { url, guid: "", data: await wholeOf(content) } : store(url, content),
        ),
      async extractZip(archive, folder = "") {
        // A package has many files: the program may end between any of them.
        const page = await unpack(new Blob([archive as Uint8Array<ArrayBuffer>]), (place) =>
          step(() => {
            takeRoom();
            files.set(`${folder}/${place}`, new Uint8Array());
          }),
        );
        return `${folder}/${page}`;
      },
      readFiles: never,
      deleteFiles: never,
      deleteAllData: never,
      // So does a web view, however full it is.
      availableStorageBytes: () => step(() => 1e10),
    };
    return { ended, isAlive: () => stepsLeft > 0, fetch, send, device };
  }

  return { database, files, storage, school, session, faults, mood, random, startRun };
}
