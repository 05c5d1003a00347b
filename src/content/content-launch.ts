import { get } from "svelte/store";
import { isSafeAddress, urlValidation } from "../core/values/addresses";
import { callWebAPI, getAPIPath } from "../core/server/api";
import { askForRows } from "../core/server/ask";
import { lzStringDecrypt } from "../core/values/compact-values";
import { DEFAULT_THEME_COLOR_CONSTANT } from "../core/constants";
import {
  EnumGamesWithDirectUrls,
  onlineViewable,
  TrackableModuleTypes,
} from "../core/content/content-types";
import { viewerAddress } from "../core/content/document-viewer";
import { tokenFor } from "../core/content/trusted-hosts";
import { isVaroInstance } from "../core/editions";
import { getEmbedTagUrl, htmlDecode } from "../core/content/embeds";
import { host } from "../core/host/host";
import { isAnsweredHere, usesDeviceData } from "../core/server/offline";
import { getLang, LanguageStore } from "../core/language";
import { getThemeColors } from "../core/content/local-content";
import type { Id, ModuleRecord } from "../core/records";
import { isDesktop, isMobileApp } from "../core/settings";
import { userStore } from "../core/stores";
import { configStore } from "../core/tenant";
import { showToast } from "../core/toast";
import { isValidUrl } from "../core/values/validation";
import { hasServerSession } from "../offline/frame/relogin";

/**
 * The addresses at which modules are opened. Many of them carry the user's token, because the
 * content players read it there: none of them may be logged.
 */

const origin = () => globalThis.location?.origin ?? "http://localhost";

function read(address: string): URL | undefined {
  try {
    return new URL(address, origin());
  } catch {
    return undefined;
  }
}

/** Content that a phone or a desktop keeps has addresses of that host. */
const LOCAL_PROTOCOLS = ["blob:", "file:", "filesystem:", "content:", "cdvfile:"];

/**
 * The one gate before a frame or a window: gives the complete address, or nothing when it is
 * neither a web address nor one of the host's own.
 */
export function openableAddress(address: string, isLocal = false): string {
  if (!address) return "";
  const isOfThisHost = isLocal || /^\/(?!\/)/.test(address);
  const complete = isOfThisHost ? address : urlValidation(address);
  const url = complete && isSafeAddress(complete) && read(complete);
  const allowed = ["http:", "https:", ...(isLocal && host.device ? LOCAL_PROTOCOLS : [])];
  return url && allowed.includes(url.protocol) ? url.href : "";
}

/** Where a module lies, before what its player is told. */
export function pickModuleUrl(row: ModuleRecord, isAssignmentMode: boolean): string {
  return row.direct_url || (isAssignmentMode ? row.AbsoluteContentURL : row.launch_url) || "";
}

export const isTrackableModule = ({ content_type, content_sub_type }: ModuleRecord) =>
  TrackableModuleTypes.includes(content_type.toLowerCase()) ||
  content_sub_type?.toLowerCase() === "game";

/** A row may name a place without "https://", which would look like one of the program. */
const playerToken = (address = "") => tokenFor(openableAddress(address));

/** The institution's colours, without the "#" that would cut an address off. */
function themeColors(): string {
  const colors = get(configStore).config[0] ?? DEFAULT_THEME_COLOR_CONSTANT;
  const { secondary_color, primary_color, secondary_text_color, primary_text_color } = colors;
  const values = [secondary_color, primary_color, secondary_text_color, primary_text_color];
  const [secondary, primary, secondaryText, primaryText] = values.map((color) =>
    String(color ?? "").replace("#", ""),
  );
  return getThemeColors(secondary, primary, secondaryText, primaryText, true).replace(/^&/, "");
}

/** What the content hands back with its reports, so that the server knows whose they are. */
type CallbackData = Record<string, Id | undefined>;

type LaunchOptions = { isAssignmentMode?: boolean; callbackData?: CallbackData };

const THEME = "theme=Halvex";

/** The parameters that content players read, in the order in which they are sent. */
function playerParameters(
  row: ModuleRecord,
  address: string,
  { isAssignmentMode, callbackData = {} }: LaunchOptions,
): string[] {
  if (row.direct_url || ["video", "document"].includes(row.content_type)) return [];

  const report = reportParameters(callbackData, address);
  if (!isAssignmentMode) {
    const edition = isVaroInstance();
    const tenant = edition && edition.isVaro ? "merix" : "";
    return [themeColors(), "isLmsPlayer=1", ...report, THEME, `tenant=${tenant}`];
  }
  if (Number(row.cms_content_id) > 0) return [themeColors(), "isLmsPlayer=1", ...report];
  return isTrackableModule(row) ? ["isLmsPlayer=1", ...report] : report;
}

const callbackParameter = (data: CallbackData) =>
  `callback_data=${encodeURIComponent(JSON.stringify(data))}`;

/** Other hosts call it, so the address must be complete. */
function endpointParameter(): string {
  const endpoint = new URL(getAPIPath("module_tracking_save"), origin()).href;
  return `endpoint_url=${encodeURIComponent(endpoint)}`;
}

const reportParameters = (callbackData: CallbackData, address: string) => [
  callbackParameter(callbackData),
  `auth_token=${playerToken(address)}`,
  endpointParameter(),
];

const join = (address: string, parameters: string[]) => [address, ...parameters].join("&");

/** How a downloaded assessment is to run; appended to the address of the local player. */
function localAssessmentMode({ clicker_mode, exam_mode }: ModuleRecord): string {
  const mode = clicker_mode ? "is_clicker" : exam_mode ? "is_exam_mode" : "is_preview_mode";
  return [`${mode}=1`, themeColors(), THEME].join("&");
}

/**
 * The address at which a module's player is launched. `contentURL` has a query of its own, which
 * the parameters continue. The address of an e-book is also kept in its row.
 */
export function buildContentLaunchUrl(
  row: ModuleRecord,
  contentURL: string,
  options: LaunchOptions = {},
): string {
  const { content_type, direct_url } = row;
  const isAssessment = content_type.toLowerCase() === "assessment";
  const isForClass = row.clicker_mode || row.exam_mode || row.preview_mode;
  const isLocal = (isMobileApp || isForClass) && get(usesDeviceData);
  if (isAssessment && isLocal && !direct_url && !options.isAssignmentMode) {
    return localAssessmentMode(row);
  }

  const parameters = playerParameters(row, contentURL, options);
  if (isAssessment) {
    const language = get(LanguageStore).currentSystemLanguage || "english";
    const alias = row.module_alias?.toLowerCase() === "practice" ? "practice" : "";
    return join(contentURL, [...parameters, `language=${language}`, `alias=${alias}`]);
  }

  const { user_id } = get(userStore);
  switch (content_type) {
    case "game":
      if (!EnumGamesWithDirectUrls.some((part) => direct_url?.includes(part))) break;
      return join(direct_url!, [
        callbackParameter(options.callbackData ?? {}),
        `sessionid=${playerToken(direct_url)}`,
        endpointParameter(),
      ]);
    case "e_book":
      row.launch_url ||= row.AbsoluteContentURL || "";
      return (row.launch_url = join(row.launch_url, [
        "isLmsPlayer=1",
        `user_id=${user_id ?? ""}`,
        `auth_token=${playerToken(row.launch_url)}`,
      ]));
    case "link":
      return contentURL;
    case "embed_tag":
      return getEmbedTagUrl(contentURL) ?? "";
    case "document":
      // Without an address of its own it is shown by a page of the content service.
      if (!direct_url && !row.launch_url) break;
      return contentURL && viewerAddress(contentURL);
  }
  return join(contentURL, parameters);
}

/** Assessments that the classroom server or the desktop plays take on the institution's colours. */
export function appendAssessmentTheme(address: string, type: string): string {
  if (!address || type !== "assessment" || !isDesktop) return address;
  return /[?&]$/.test(address) ? address + themeColors() : `${address}&${themeColors()}`;
}

/** `extension` comes without its dot. */
export const isOfficeDocument = (extension: string) => onlineViewable.includes(`.${extension}`);

/** The stored record of a video or a document, as far as its address is concerned. */
type GenericContent = {
  video_path?: { url?: string }[];
  files?: { path?: string }[];
  link?: string;
};

function addressIn({ video_path, files, link = "" }: GenericContent, type: string) {
  if (type === "video") {
    if (video_path?.length) return video_path[0].url;
    if (link.includes("iframe")) return htmlDecode(link);
  } else if (files?.length) {
    return files[0].path;
  }
  return isValidUrl(link) ? link : undefined;
}

declare module "../core/server/api" {
  interface Operations {
    launch_generic_content: {
      sends: { auth_token: string | undefined; content_id: string; institution_id: string | null };
      /** `json_data` is compressed. */
      gives: { content?: { json_data?: string } };
    };
    assignment_json: {
      sends: { content_id: number; token: string | undefined };
      gives: AssignmentContent[];
    };
  }
}

/**
 * Finds the address of a video or a document itself, in the place of the page that shows it, and
 * keeps it in the row. Nothing when there is none; the row's own address serves then.
 */
export async function resolveGenericContentUrl(row: ModuleRecord): Promise<string | undefined> {
  const parameters = read(row.AbsoluteContentURL || row.launch_url || "")?.searchParams;
  const content_id = parameters?.get("content_id");
  if (!content_id) return;

  try {
    const { error_code, data } = await callWebAPI("launch_generic_content", {
      auth_token: get(userStore).auth_token,
      content_id,
      institution_id: parameters!.get("institution_id"),
    });
    if (error_code < 0) return;
    const record = JSON.parse(lzStringDecrypt(data.content?.json_data ?? "") ?? "");
    const address = addressIn(record, row.content_type.toLowerCase());
    if (address) row.launch_url = address;
    return address || undefined;
  } catch {
    // Neither a damaged record nor a lost reply names an address.
  }
}

/** An assignment that is itself a module; `json_data` is its text. */
export type AssignmentContent = { json_data: string; [field: string]: unknown };

/** The content service knows contents without the digit of their kind. */
const withoutKind = (content_id: Id | undefined) => String(content_id ?? "").slice(1);

/** Null when the content service has none. */
export async function fetchAssignmentJson(
  content_id: Id | undefined,
): Promise<AssignmentContent | null | undefined> {
  // Only the server has it, and it has never seen a session that a classroom opened by itself.
  if (!(await hasServerSession())) {
    showToast(getLang("system_error"));
    return;
  }
  const rows = await askForRows("assignment_json", {
    content_id: Number(withoutKind(content_id)),
    token: get(userStore).auth_token,
    ...(get(isAnsweredHere) && { isForcedOnline: true }),
  });
  return rows && (rows[0] ?? null);
}
