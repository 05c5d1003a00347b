import { get } from "svelte/store";
import { beforeEach, expect, test, vi } from "vitest";
import { extractPaths } from "../../src/core/content/file-names";
import { EnumDownloadStatus } from "../../src/core/enums";
import type { Id } from "../../src/core/records";
import { lessonsOf, modules, modulesOf } from "../courses";
import { progress } from "../progress";
import { sentResults } from "../answers/synchronisation";
import { contentAt, hardLife, PLAYER_PARTS } from "./hard-life.fixture";

type Life = Awaited<ReturnType<typeof hardLife>>;

const world = vi.hoisted(() => ({}) as { run: ReturnType<Life["startRun"]> });
vi.mock("../../src/core/toast", () => ({ showToast: () => {} }));
vi.mock("../../src/core/server/transport", async (load) => {
  const transport = await load<typeof import("../../src/core/server/transport")>();
  const fail = (status?: number) => new transport.RequestFailure(status);
  return { ...transport, transmit: (message: never) => world.run.send(message, fail) };
});

/** Loads the program anew, as its start does, on what the phone has kept. */
async function startProgram(life: Life) {
  const run = life.startRun();
  world.run = run;
  vi.resetModules();
  vi.stubGlobal("fetch", run.fetch);
  vi.stubGlobal("navigator", { onLine: true });
  const page = { baseURI: "http://school.localhost/", body: { classList: new Set() } };
  vi.stubGlobal("document", Object.assign(new EventTarget(), page));

  const { useHost } = await import("../../src/core/host/host");
  const { browser } = await import("../../src/hosts/browser");
  useHost({ ...browser, device: run.device, followsConnection: true });
  return {
    run,
    ...(await import("../../src/core/stores")),
    ...(await import("../../src/offline/download-control")),
    ...(await import("../../src/offline/engine/prepare-content")),
    ...(await import("../../src/offline/engine/state")),
    ...(await import("../../src/offline/engine/tables")),
    ...(await import("../../src/offline/kept-downloads")),
    ...(await import("../../src/offline/sync/synchronisation")),
  };
}

type Program = Awaited<ReturnType<typeof startProgram>>;

/** She has a class with 1,000 lessons. */
const LEARNER = 10;
const LIBRARY = { class_id: 503, cms_course_id: 73 };
const { PAUSE, IN_PROGRESS, COMPLETED } = EnumDownloadStatus;

const contentOf = (lesson_guid: string) =>
  modulesOf(lesson_guid)
    .filter(({ content_type }) => content_type !== "assignment")
    .map(({ cms_content_id }) => cms_content_id);

/** The engine has nothing more to do by itself. */
async function rest({ engine, run }: Program) {
  while (engine.isContentDownloadStarted && run.isAlive()) await new Promise(setImmediate);
}

/** A learner finishes a lesson's assessment without a connection. */
function finishAssessment({ database, random }: Life, made: string[]) {
  const lessons = lessonsOf(LIBRARY.cms_course_id);
  const { lesson_guid } = lessons[Math.floor(random() * lessons.length)];
  const test = modulesOf(lesson_guid).find((module) => module.content_type === "assessment")!;
  database.exec({
    sql: `INSERT INTO users_content_attempts (sync_guid, user_id, class_id, cms_content_id,
      accuracy, content_status, completion, time_spent_in_seconds, is_processed)
      VALUES (?, ?, ?, ?, 80, 2, 100, 60, 0)`,
    bind: [`result ${made.length}`, LEARNER, LIBRARY.class_id, test.cms_content_id],
  });
  made.push(String(test.cms_content_id));
}

/** What a learner does next with a phone: goes on with a download, starts one, or synchronises. */
async function act(life: Life, program: Program, started: Id[]) {
  const unfinished = get(program.downloadsStore).find(
    ({ status }) => status !== COMPLETED && status,
  );
  if (unfinished?.status === PAUSE) {
    await program.resumeDownload(IN_PROGRESS, unfinished.id);
  } else if (unfinished) {
    // Nothing has come for a while.
    await vi.advanceTimersByTimeAsync(40_000);
  } else if (life.random() < 0.5) {
    await program.syncContentService().catch(() => {});
  } else {
    const lessons = lessonsOf(LIBRARY.cms_course_id);
    const from = Math.floor(life.random() * lessons.length);
    const chosen = lessons.slice(from, from + 3);
    const subject = {
      ...LIBRARY,
      subject: LIBRARY.class_id,
      grade: "",
      content_types: [],
      cms_content_id: chosen.flatMap(({ lesson_guid }) => contentOf(lesson_guid)),
    };
    await program.prepareContent([subject], (missingBytes, navigate = true) => {
      if (missingBytes === false && navigate) started.push(program.engine.run.downloadId);
    });
  }
  await rest(program);
}

beforeEach(() => {
  vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout"] });
  for (const name of ["log", "warn", "error"] as const) {
    vi.spyOn(console, name).mockImplementation(() => {});
  }
});

/** What the learner did: results that were made, by their content, and downloads that were started. */
type Deeds = { made: string[]; started: Id[] };

/** One run of the program, to its end or for some steps. */
async function liveThrough(life: Life, { made, started }: Deeds, steps = Infinity) {
  const program = await startProgram(life);
  const live = async () => {
    await program.getDownloadsFromDB().catch(() => {});
    program.keepDownloads();
    await vi.advanceTimersByTimeAsync(20_000);
    for (let step = 0; step < steps && program.run.isAlive(); step++) {
      if (!life.mood.isCalm) finishAssessment(life, made);
      await act(life, program, started);
    }
  };
  await Promise.race([program.run.ended, live()]);
  return program;
}

const countBy = (names: string[]) =>
  names.reduce<Record<string, number>>(
    (counts, name) => ({ ...counts, [name]: (counts[name] ?? 0) + 1 }),
    {},
  );

/** How often the program ends before its time. */
const RUNS = 50;

test.each([1, 2])(
  "however hard life is, nothing is lost or doubled (%i)",
  async (seed) => {
    const life = await hardLife(seed, LEARNER);
    const { database, files, school, mood } = life;
    vi.stubGlobal("localStorage", {
      getItem: (key: string) => life.storage.get(key) ?? null,
      setItem: (key: string, value: string) => void life.storage.set(key, value),
    });
    life.storage.set("user", JSON.stringify(life.session));
    const attempts = (id: string) => progress(school).of(LEARNER, LIBRARY.class_id, id).attempts;
    const tests = modules.filter(({ content_type }) => content_type === "assessment");
    const before = tests.map(({ cms_content_id }) => attempts(String(cms_content_id)));
    const deeds: Deeds = { made: [], started: [] };
    const { made, started } = deeds;

    const count = (sql: string) => Number(database.selectValue(`SELECT count(*) FROM ${sql}`));
    await liveThrough(life, deeds, 5);
    // Meanwhile there are newer players.
    database.exec("UPDATE players SET version = ''");
    mood.isCalm = false;
    for (let run = 0; run < RUNS; run++) {
      await liveThrough(life, deeds);
      // What the school doesn't count yet is still here.
      const { all, waiting } = sentResults(school);
      const here = database.selectValues("SELECT sync_guid FROM users_content_attempts");
      const known = [...all.keys()].filter((guid) => !waiting.has(guid)).concat(here as string[]);
      expect(known).toEqual(expect.arrayContaining(made.map((_, n) => `result ${n}`)));
    }
    mood.isCalm = true;
    const program = await liveThrough(life, deeds, 20);

    // Nothing was spared the device.
    expect(Object.keys(life.faults)).toHaveLength(11);

    // Every result counts once at the school, and nothing waits here.
    expect([...sentResults(school).all.keys()].sort()).toEqual(
      made.map((_, n) => `result ${n}`).sort(),
    );
    const after = tests.map(({ cms_content_id }) => attempts(String(cms_content_id)));
    const counts = countBy(made);
    expect(after).toEqual(
      tests.map(({ cms_content_id }, index) => before[index] + (counts[cms_content_id] ?? 0)),
    );
    expect(count("users_content_attempts WHERE is_synced = 0")).toBe(0);

    // Every lesson of a finished download is here with all of its files.
    const stored = new Map(
      database.selectArrays("SELECT url, guid FROM files") as [string, string][],
    );
    const done = get(program.downloadsStore).filter(({ status }) => status === COMPLETED);
    expect(done.map(({ id }) => id)).toEqual(expect.arrayContaining(started));
    for (const id of done.flatMap(({ courses }) => courses[0].content_ids.map(String))) {
      const table = id.startsWith("1") ? "content_assessments" : "content_generic";
      expect(count(`${table} WHERE id = ${id.slice(1)}`), `content ${id}`).toBe(1);
    }
    for (const [table, columns] of Object.entries(program.downloadableTables)) {
      expect(count(`${table} WHERE is_ready = 0`)).toBe(0);
      for (const texts of database.selectArrays(`SELECT ${columns.join(", ")} FROM ${table}`)) {
        for (const url of texts.flatMap((text) => extractPaths(text as string))) {
          expect(files.get(stored.get(url)!), url).toEqual(contentAt(new URL(url).pathname));
        }
      }
    }
    const players = database.selectValues("SELECT id FROM players");
    expect(players).toHaveLength(3);
    for (const id of players) {
      for (const part of PLAYER_PARTS) expect(files.has(`players/${id}/${part}`), part).toBe(true);
    }
  },
  120_000,
);
