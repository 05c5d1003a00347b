/*
 * Answers the messages that the players in the content frame post to this window, using the local
 * database. serveFrame must run first: it remembers the launched module and starts looking up what
 * its results are judged by. Each message is then matched by name to a handler, which gets the
 * module, the current person and a way to reply. Results go on to the assessment and game modules,
 * while bookmarks are read and written here. A reply is dropped once another launch has taken the
 * module's place.
 */
import type { NavigationContext } from "../../core/records";
import { gateway } from "../../core/server/gateway-state";
import { findContentFrame } from "../../core/content/content-frame";
import { dbConn } from "../database/connection";
import { type Person, read } from "./answer";
import {
  getAssessmentData,
  saveAssessmentData,
  saveClickerAssessmentData,
  type Tested,
} from "./assessments";
import { courseOf, type Result, type ResultContext } from "./attempts";
import { findGame, getGamesData, saveGamesData } from "./games";
import { parseText, toText } from "./json-text";
import { findFile } from "./stored-files";

/** The module that was launched last: the players in the content frame ask for no other. */
type Launched = {
  /** Without the digit of its kind. */
  id: string;
  /**
   * A promise, so that launching need not wait for the lookups; a result that arrives early waits
   * for them instead.
   */
  context: Promise<ResultContext>;
  /** Who answers with a clicker. */
  clickerData?: { activeStudentData?: Record<string, unknown>[] };
};

/** What a player says; some send it as JSON text. */
type Message = { message?: string; data?: { json_data?: string; dto?: string }; srcFile?: string };

type Reply = (answer: unknown) => void;
type Hear = (said: Message, launched: Launched, person: Tested, reply: Reply) => Promise<unknown>;

/**
 * Read anew for each message. With nobody there it is an empty object, whose `prole` is not 0, so
 * a game's result is not saved.
 */
export const currentPerson = (): Tested => gateway.user_data ?? {};

async function getEbookBookmark(user_id: Person["user_id"], id: string): Promise<string> {
  const [row] = await read<{ json_data: string | null }>(
    "SELECT json_data FROM users_bookmarking WHERE user_id = @user_id AND content_id = @id;",
    { user_id, id },
  );
  // No bookmark yet and a stored null both reach the player as empty text.
  return row?.json_data ?? "";
}

async function saveEbookBookmark(
  user_id: Person["user_id"],
  id: string,
  json_data: string,
): Promise<true> {
  await dbConn.write(
    `INSERT OR REPLACE INTO users_bookmarking (user_id, content_id, json_data)
     VALUES (@user_id, @id, @json_data);`,
    { user_id, id, json_data },
  );
  return true;
}

/**
 * Builds a handler that differs only in the name of its reply. When no assessment is found, the
 * player gets no answer at all.
 */
const sendAssessment =
  (message: string): Hear =>
  async (_, { id }, person, reply) => {
    const found = await getAssessmentData(id, person);
    if (found) reply(JSON.stringify({ message, data: toText(found.data) }));
  };

/** A result that is no JSON text is no result. */
const record =
  (save: (result: never, ...rest: [string, Person, ResultContext]) => Promise<void>): Hear =>
  async ({ data }, { id, context }, person) => {
    const result = parseText(data?.dto);
    if (result) await save(result as never, id, person, await context);
  };

const saveAssessment = record(saveAssessmentData);

/**
 * The keys are the message names that players send. Several of them share a handler, as saving and
 * submitting an assessment do.
 */
const answers: Record<string, Hear> = {
  async "get-media-file"({ srcFile }, _, __, reply) {
    const file = await findFile(srcFile);
    // Without a file nothing is loaded, and the player is sent neither an empty buffer nor an
    // error.
    const { data } = file ? await dbConn.loadFilesIntoBrowser([file]) : {};
    if (data?.length) reply({ arrayBuffer: data[0], mimeType: "audio/mp3" });
  },

  "offline-ebook-bookmarking-save": ({ data }, { id }, { user_id }) =>
    saveEbookBookmark(user_id, id, data?.json_data ?? ""),
  async "offline-ebook-bookmarking"(_, { id }, { user_id }, reply) {
    const data = await getEbookBookmark(user_id, id);
    reply(JSON.stringify({ message: "offline-ebook-bookmarking-set", data }));
  },

  "offline-assessment-ready": sendAssessment("offline-assessment-data"),
  "offline-assessment-save": saveAssessment,
  "offline-assessment-submitted": saveAssessment,

  async "clicker-assessment-ready"(said, launched, person, reply) {
    const { activeStudentData, ...others } = launched.clickerData ?? {};
    if (launched.clickerData) {
      // The learners' `pwd` is taken out here, so it does not reach the content frame.
      const learners = activeStudentData?.map(({ pwd, ...learner }) => learner);
      const data = toText({ ...others, activeStudentData: learners });
      reply(JSON.stringify({ message: "clicker-student-data", data }));
    }
    // Sent after the learners, so the player knows who answers before the questions arrive.
    await sendAssessment("clicker-assessment-data")(said, launched, person, reply);
  },
  "clicker-assessment-save": saveAssessment,
  "clicker-assessment-submitted": record(saveClickerAssessmentData),

  async "offline-game-ready"(_, { id }, __, reply) {
    const found = await getGamesData(id);
    if (!found) return;
    const data = { is_content_type: 1, json_data: found.data };
    reply(JSON.stringify({ message: "offline-game-data", data }));
  },
  async "offline-game-submitted"({ data }, { id, context }, person) {
    // Here `data` is the result itself, not JSON text in `dto` as for assessments, so it is passed
    // on without parsing.
    if (person.prole === 0) {
      await saveGamesData(data as unknown as Result, id, person, await context);
    }
  },
};

let launched: Launched | undefined;

/** Answers the local players; other windows can post to this one, too, and are not heard. */
function handleOfflineFrameMessage({ source, data }: MessageEvent): void {
  const frame = findContentFrame()?.contentWindow;
  const said = parseText(data) as Message | undefined;
  // Only the table's own keys count: a message named "toString" would otherwise find an inherited
  // function. A message without a name becomes "", which is no key here.
  const hear = Object.hasOwn(answers, said?.message ?? "") && answers[said!.message!];
  if (!launched || !frame || source !== frame || !hear) return;

  // Keeps this launch for the whole handling, since `launched` may be replaced while the handler
  // waits.
  const asked = launched;
  const reply: Reply = (answer) => {
    // Meanwhile the frame may show another module.
    if (asked === launched) frame.postMessage(answer, "*");
  };
  // A failed handler is only logged; the player is not told.
  hear(said!, asked, currentPerson(), reply).catch((error) =>
    console.error(`The content's message "${said!.message}" failed.`, error),
  );
}

/** Whatever is missing here is looked up again, and missed, when there is a result. */
async function judgedBy(id: string, context: NavigationContext): Promise<ResultContext> {
  // Each failure turns into undefined, so this promise does not reject and a result waiting for it
  // can still be saved.
  const [course, game] = await Promise.all([
    courseOf(context.class_id).catch(() => undefined),
    findGame(id).catch(() => undefined),
  ]);
  return { ...context, course, game_type: game?.content_type };
}

type Opened = Omit<Launched, "context"> & { context: NavigationContext };

/** From now on the players' messages are about this module. */
export function serveFrame({ context, ...module }: Opened): void {
  // The browser listens with one function once.
  addEventListener("message", handleOfflineFrameMessage);
  // The clicker data of the previous launch stays in use unless the new module brings its own. As
  // the object is new each time, even opening the same module again drops replies still under way.
  const { clickerData } = launched ?? {};
  launched = { clickerData, ...module, context: judgedBy(module.id, context) };
}
