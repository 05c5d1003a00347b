import { checkifGame, getAssignmentContentType } from "../../core/content/content-types";
import { checkiFrameExists, getIFrameSrc } from "../../core/content/embeds";
import { getReadableName } from "../../core/content/file-names";
import { getLang } from "../../core/language";
import type { AssignmentModuleEntry, AssignmentRubric, Id } from "../../core/records";
import { getAllFirstUniqueByKey } from "../../core/values/lists";
import { uniqueId } from "../../core/values/unique-id";

/** The modules of a new assignment, and what the content service's picker adds to them. */

type AssignmentContentFile = { name?: string; path: string; linkType?: number };

type ContentJson = {
  files?: AssignmentContentFile[];
  rubric_data?: AssignmentRubric | null;
  /** An address, or the markup of a frame. */
  link?: string;
};

export type PickedContentItem = {
  content_id: Id;
  content_type: string;
  content_sub_type?: string;
  title?: string;
  ContentUrl?: string;
  AbsoluteContentURL?: string;
  isLessonPicked?: number | boolean;
  /** A record, or its JSON text. */
  json_data?: ContentJson | string | null;
  container_guid?: Id;
  container_id?: Id;
  comingFrom?: string;
};

/** Content of the maker's own collection. */
const MAKERS_CONTENT = "/content/qm-content";

const QUIZZES = ["MCQ", "ARTICLE"];

/** Damaged content still has its launch address. */
function readContent(json_data: PickedContentItem["json_data"]): ContentJson {
  if (typeof json_data !== "string") return json_data ?? {};
  try {
    return JSON.parse(json_data) ?? {};
  } catch (error) {
    console.error("Picked content cannot be read:", error);
    return {};
  }
}

const afterLastDot = (name: string) => name.split(".").at(-1)!;

const getModuleContentType = (type: string) => (QUIZZES.includes(type) ? "ASSESSMENT" : type);

function getModuleSubType(item: PickedContentItem, type: string, { files }: ContentJson) {
  if (QUIZZES.includes(type)) return type;
  if (checkifGame({ content_type: type })) return "GAME";
  return afterLastDot(files?.[0]?.name ?? "") || item.content_sub_type;
}

function getModuleDirectUrl(item: PickedContentItem, type: string, content: ContentJson): string {
  const { link = "", files } = content;
  const isText = typeof item.json_data === "string";
  if (type === "LINK" || (isText && (type === "GAME" || item.comingFrom === MAKERS_CONTENT))) {
    return (checkiFrameExists(link) ? getIFrameSrc(link) : link) ?? "";
  }
  return (["DOCUMENT", "HTML_ZIP"].includes(type) && files?.[0]?.path) || "";
}

const commonFields = (item: PickedContentItem) => ({
  module_unique_identifier: uniqueId(),
  cms_container_guid: item.container_guid || item.container_id,
  cms_content_id: item.content_id,
  ContentUrl: item.ContentUrl,
  AbsoluteContentURL: item.AbsoluteContentURL,
  isLessonPicked: item.isLessonPicked ? 1 : 0,
});

function entriesOfFiles(item: PickedContentItem, content: ContentJson): AssignmentModuleEntry[] {
  const { files = [], rubric_data } = content;
  const container = item.container_guid || item.container_id || item.content_id;
  return files.map((file) => {
    const content_type = getAssignmentContentType(file);
    const name = content_type === "EMBED_TAG" ? getLang("embedded_content") : file.name;
    return {
      ...commonFields(item),
      content_type,
      content_sub_type: afterLastDot(name ?? ""),
      title: name || getReadableName(file.path),
      direct_url: file.path,
      unique_id: `${container}_${file.name || file.path}`,
      rubric_data,
      is_rubric_assignment: rubric_data ? 1 : 0,
    };
  });
}

/** A lesson's modules know their content with the digit of its kind before the id. */
const isOfContent = ({ cms_content_id }: AssignmentModuleEntry, content_id: Id) =>
  [String(cms_content_id), String(cms_content_id).slice(1)].includes(String(content_id));

export const hasRubric = ({ is_rubric_assignment }: AssignmentModuleEntry) =>
  is_rubric_assignment === 1;

/**
 * The attached modules with those that were picked. Work is graded by one rubric: an assignment that
 * brings a second one is refused.
 */
export function addPicked(
  attached: AssignmentModuleEntry[],
  picked: PickedContentItem[],
): { modules: AssignmentModuleEntry[]; isRubricRefused: boolean } {
  const modules = [...attached];
  let isRubricRefused = false;
  for (const item of picked) {
    const type = item.content_type.toUpperCase();
    const content = readContent(item.json_data);
    if (type === "ASSIGNMENT") {
      if (content.rubric_data && modules.some(hasRubric)) isRubricRefused = true;
      else modules.push(...entriesOfFiles(item, content));
    } else if (item.container_guid || !modules.some((one) => isOfContent(one, item.content_id))) {
      modules.push({
        ...commonFields(item),
        content_type: getModuleContentType(type),
        content_sub_type: getModuleSubType(item, type, content),
        title: item.title,
        direct_url: getModuleDirectUrl(item, type, content),
      });
    }
  }
  const keys = ["unique_id", "cms_content_id", "cms_container_guid"] as const;
  return { modules: getAllFirstUniqueByKey(modules, ...keys), isRubricRefused };
}

const lessonOf = (modules: AssignmentModuleEntry[]) =>
  modules.find(({ lesson_guid }) => lesson_guid)?.lesson_guid;

export function isOfOtherLesson(
  attached: AssignmentModuleEntry[],
  chosen: AssignmentModuleEntry[],
) {
  const [one, other] = [attached, chosen].map(lessonOf);
  return Boolean(one && other && one !== other);
}

/** What is chosen in a lesson now takes the place of what was chosen there before. */
export function chooseAnew(attached: AssignmentModuleEntry[], chosen: AssignmentModuleEntry[]) {
  // The files of an assignment know it by the id of their content alone.
  const ofLesson = [...chosen, ...attached.filter(({ lesson_guid }) => lesson_guid)];
  const isFromElsewhere = ({ cms_content_id }: AssignmentModuleEntry) =>
    !ofLesson.some((entry) => entry.cms_content_id === cms_content_id);
  return [...chosen, ...attached.filter(isFromElsewhere)];
}

const isFile = ({ content_sub_type }: AssignmentModuleEntry) => content_sub_type === "assignment";

/** An assignment that only holds the files beside it is not shown, and goes with the last of them. */
export const isHolder = ({ content_type }: AssignmentModuleEntry) => content_type === "assignment";

export function withoutModule(
  modules: AssignmentModuleEntry[],
  removed: AssignmentModuleEntry,
): AssignmentModuleEntry[] {
  const others = modules.filter((entry) => entry !== removed);
  return others.some(isFile) ? others : others.filter((entry) => !isHolder(entry));
}

/** Whether some of them are marked by the program that plays them. */
export function hasAutoGradedModule(modules: AssignmentModuleEntry[]): boolean {
  return modules.some(({ content_type, content_sub_type, content_subtype }) =>
    [content_type, content_sub_type, content_subtype].some((type) =>
      ["game", "assessment"].includes(type?.toLowerCase() ?? ""),
    ),
  );
}
