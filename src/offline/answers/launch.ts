import { get } from "svelte/store";
import { checkifGame } from "../../core/content/content-types";
import { fixLocalPath, loadablePath } from "../../core/content/local-content";
import { cleanBlobs, convertToBlob } from "../../core/host/files";
import { host, type StoredContent } from "../../core/host/host";
import type { ModuleRecord, NavigationContext } from "../../core/records";
import { isAnsweredHere } from "../../core/server/offline";
import { findContentFrame } from "../../core/content/content-frame";
import { dbConn } from "../database/connection";
import { read } from "./answer";
import { getAssessmentData } from "./assessments";
import { currentPerson, serveFrame } from "./frame-bridge";
import { findGame, getGamesData } from "./games";
import { addressOf, extensionOf, fileOfContent } from "./stored-files";

/** The learners who answer with clickers. */
type ClickerData = { activeStudentData?: Record<string, unknown>[] };

/**
 * Gives the address of a downloaded module on this device; the empty text or false when it is not
 * there. A file that the player shows by itself also tells its extension.
 */
export type OfflineLaunch = (
  module: ModuleRecord,
  context: NavigationContext,
  clickerData?: ClickerData | null,
  tellExtension?: (extension: string) => void,
) => Promise<string | false>;

/** `id` and `other_ids`, which are joined by commas, name the types of content that it plays. */
type Player = { id: string; url: string; other_ids: string | null };

const VIDEO_PAGE = "internal_players/video.html?src=";
/** By then the frame shows the video. */
const VIDEO_DELAY = 1500;

const findPlayers = () => read<Player>("SELECT id, url, other_ids FROM players;");

async function getPlayerUrl(id: string): Promise<string> {
  return (await findPlayers()).find((player) => player.id === id)?.url ?? "";
}

async function buildEbookUrl(player: string, id: string): Promise<string> {
  const file = await fileOfContent(id);
  const book = file && (await addressOf(file));
  if (!book) throw new Error(`The book ${id} is not on this device.`);
  return `${loadablePath(player)}?external_url=${book}&is_offline_lms=1&is_no_branding=1`;
}

/** The address, or the empty text when the test or game that its player would ask for is not here. */
async function checkIfContentDataExists(
  { content_type }: ModuleRecord,
  id: string,
  address: string,
): Promise<string> {
  try {
    if (content_type.toLowerCase() === "assessment") {
      const found = await getAssessmentData(id, currentPerson());
      return found?.data.questions.length ? address : "";
    }
    if (checkifGame({ content_type })) return (await getGamesData(id))?.data ? address : "";
    // Other players may bring all that they need. What is not kept here the server has, while there is one.
    if (!get(isAnsweredHere)) await findGame(id);
    return address;
  } catch (error) {
    console.error("Error in checkIfContentDataExists:", error);
    return "";
  }
}

async function launchInPlayer(module: ModuleRecord, id: string, player: Player): Promise<string> {
  const parameters = module.direct_url?.split("?")[1] ?? "";
  // Such a game runs at its maker's alone.
  if (parameters.includes("ContentGuid")) return "";
  const address = fixLocalPath(player.url) + parameters;
  return checkIfContentDataExists(
    module,
    id,
    address.includes("e_book") ? await buildEbookUrl(player.url, id) : address,
  );
}

async function launchFile(
  content: StoredContent,
  extension: string,
  tellExtension?: (extension: string) => void,
): Promise<string> {
  const isAddress = typeof content === "string";
  // A phone shows no PDF by itself.
  const pdfPlayer = extension === "pdf" && !host.isShared && (await getPlayerUrl("pdf"));
  if (isAddress && pdfPlayer) return `${pdfPlayer}?file=${encodeURIComponent(content)}`;
  if (extension === "mp4") {
    if (!isAddress) return VIDEO_PAGE + (await convertToBlob(content, extension));
    setTimeout(() => {
      const video = findContentFrame()?.contentDocument?.querySelector("video");
      video?.setAttribute("controlsList", "nodownload");
    }, VIDEO_DELAY);
    return content;
  }
  tellExtension?.(extension);
  return String(await convertToBlob(content, extension));
}

export const handleOfflineURL: OfflineLaunch = async (
  module,
  context,
  clickerData,
  tellExtension,
) => {
  const { cms_content_id, content_type, content_subtype } = module;
  const id = String(cms_content_id).slice(1);
  cleanBlobs();
  serveFrame({ id, context, ...(clickerData && { clickerData }) });

  const player = (await findPlayers()).find(
    (entry) =>
      entry.id === content_type ||
      entry.id === content_subtype ||
      entry.other_ids?.includes(content_type),
  );
  if (player) return launchInPlayer(module, id, player);

  const file = await fileOfContent(id);
  if (!file) return false;
  // Whoever shows the module takes the loader away when the package is unpacked.
  if (extensionOf(file) === "zip") document.body.classList.remove("loaded");
  const { data, zip } = await dbConn.loadFilesIntoBrowser([file]);
  if (zip) return host.loadable ? fixLocalPath(zip) : zip;
  return data?.length ? launchFile(data[0], extensionOf(file), tellExtension) : false;
};
