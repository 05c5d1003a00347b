import { getJSON } from "../../core/content/files";
import { CONTENT_HOST } from "../../core/settings";
import { dbConn } from "../database/connection";
import type { Run } from "./state";

/** A small web application that plays one kind of content, as the content server lists it. */
type PlayerVersion = {
  id: string;
  name: string;
  version: string;
  /** The path of its package, seen from the content server. */
  player: string;
  /** The other kinds that it plays. */
  other_ids?: string[];
  size_bytes?: number | string;
};

/** Counts for a player whose package has no known size. */
const USUAL_SIZE = 10_000_000;

const server = () => new URL(CONTENT_HOST, document.baseURI);

/** The kinds of content on this device that need a player. */
async function neededTypes(): Promise<Set<string>> {
  const found = await dbConn.query<{ type: string }>(
    `SELECT 'assessment' AS type WHERE EXISTS (SELECT 1 FROM content_assessments)
     UNION SELECT lower(content_type) FROM content_generic WHERE content_type IS NOT NULL
     UNION SELECT lower(content_subtype) FROM content
       WHERE lower(content_subtype) NOT IN ('', 'null', 'game');`,
  );
  const types = new Set(found.map(({ type }) => type));
  if (types.has("document")) types.add("pdf");
  return types;
}

const OWN_MACHINE = /(^|\.)localhost$|^127\.0\.0\.1$/;

/**
 * Where a player's package lies. Its code will run inside the program, so it comes from the content
 * server alone, over a line on which nobody can change it, and its id must not choose a folder.
 */
function packageAddress({ id, player }: PlayerVersion): string | undefined {
  const { href, origin, protocol, hostname } = new URL(player, server());
  const isProtected = protocol === "https:" || OWN_MACHINE.test(hostname);
  if (/^[\w-]+$/.test(id) && origin === server().origin && isProtected) return href;
  console.error(`The player "${id}" was not installed: it does not come safely from ${origin}.`);
}

async function isInstalled({ id, version }: PlayerVersion): Promise<boolean> {
  const sql = "SELECT 1 FROM players WHERE id = @id AND version = @version;";
  return (await dbConn.query(sql, { id, version })).length > 0;
}

async function install(player: PlayerVersion, address: string, { signal }: Run): Promise<void> {
  const { id, name, version, other_ids = [] } = player;
  const [{ data }] = await dbConn.downloadRemoteURLs([address], { isPlayer: true, signal });
  // Nobody may open a player of which a part is still missing.
  await dbConn.write("DELETE FROM players WHERE id = @id;", { id });
  const url = await dbConn.extractZip(data!, `players/${id}`);
  if (!url) throw new Error(`The package of the player "${id}" has no page.`);
  await dbConn.write(
    `INSERT OR REPLACE INTO players (id, name, version, url, other_ids)
     VALUES (@id, @name, @version, @url, @others);`,
    { id, name, version, url, others: other_ids.join(",") },
  );
}

/** Installs the players of all content that is on this device, where newer ones are to be had. */
export async function downloadPlayers(run: Run): Promise<void> {
  const types = await neededTypes();
  if (!types.size || run.signal.aborted) return;
  const list = new URL("player-versions.json", server()).href;
  const { data: players } = await getJSON<PlayerVersion[]>(list);

  const missing: [PlayerVersion, string][] = [];
  for (const player of players) {
    const { id, other_ids = [], size_bytes } = player;
    const isNeeded = types.has(id.toLowerCase()) || other_ids.some((other) => types.has(other));
    if (!isNeeded || (await isInstalled(player))) continue;
    const address = packageAddress(player);
    if (!address) continue;
    missing.push([player, address]);
    const size = Number.parseInt(String(size_bytes));
    if (!(size > 0)) console.log("not able to find download size of ", id);
    run.totalDownloadSize += size > 0 ? size : USUAL_SIZE;
  }
  for (const [player, address] of missing) {
    if (run.signal.aborted) return;
    await install(player, address, run);
  }
}
