import type { Id } from "../../core/records";
import { type Person, read } from "./answer";
import { type Result, type ResultContext, saveContentAttempt } from "./attempts";
import { localizeFileUrls } from "./stored-files";

type Game = { content_type: string; json_data: string };

export async function findGame(id: Id): Promise<Game> {
  const [game] = await read<Game>(
    "SELECT content_type, json_data FROM content_generic WHERE id = @id;",
    { id },
  );
  if (!game) throw new Error(`The game ${id} is not on this device.`);
  return game;
}

/** The game's own definition, as JSON text; nothing for an id that is none. */
export async function getGamesData(
  id: Id | undefined,
): Promise<{ error_code: 0; data: string } | undefined> {
  if (!(Number(id) >= 1)) {
    console.error("Invalid content id to getGamesData", id);
    return;
  }
  const { json_data } = await findGame(id!);
  return { error_code: 0, data: await localizeFileUrls(json_data) };
}

export async function saveGamesData(
  result: Result,
  id: string,
  person: Person,
  context: ResultContext,
): Promise<void> {
  const type = context.game_type ?? (await findGame(id)).content_type;
  await saveContentAttempt(result, `2${id}`, person, context, type);
}
