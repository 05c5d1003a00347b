import { isSameId } from "../values/same-id";

/** The kinds of lesson content: how they are named, grouped, tracked and drawn. */

export const EnumSupportedContent = {
  VIDEO: "video",
  ZIP: "zip",
  GAME: "game",
  ASSESSMENT: "assessment",
  LINK: "link",
  MCQ: "mcq",
  ARTICLE: "article",
  DOCUMENT: "document",
  EMBEDTAG: "embed_tag",
  E_BOOK: "e_book",
  HTML_ZIP: "html_zip",
  JUNGLE_GYM_CLASSIC: "jungle_gym_classic",
  JUNGLE_GYM_PRIMARY: "jungle_gym_primary",
  KAMPONG: "kampong",
  TIMOR_THE_TURTLE: "timor_the_turtle",
  RUMBLE_IN_THE_JUMBLE: "rumble_in_the_jumble",
  CROSSWORD: "crossword",
  CLUE_ON: "clue_on",
  ASSIGNMENT: "assignment",
} as const;

/** Games that come as packages, and also run offline. */
const PACKAGED_GAMES = [
  "clue_on",
  "rumble_in_the_jumble",
  "kampong",
  "jungle_gym_classic",
  "jungle_gym_primary",
  "timor_the_turtle",
  "crossword",
];

/** Content that reports its own progress. */
export const TrackableModuleTypes: readonly string[] = [
  "assessment",
  "mcq",
  "article",
  "video",
  "game",
  "jungle_gym",
  ...PACKAGED_GAMES,
];

export const EnumGamesModuleTypes: readonly string[] = [
  "game",
  ...PACKAGED_GAMES,
  "puzzle",
  "sheep_run",
  "factor_monsters",
  "sumo_mochi",
  "sets_challenge",
  "martian_multiples",
];

export const EnumAssessmentModuleTypes: readonly string[] = ["assessment"];
export const EnumVideoModuleTypes: readonly string[] = ["video", "html_zip", "zip"];

/** Parts of the direct addresses at which a game is opened instead of through the player. */
export const EnumGamesWithDirectUrls: readonly string[] = [
  "ContentGuid",
  "sumo-mochi",
  "factor-monsters",
  "dino-eggs",
  "sets-challenge",
  "number-battle",
  "martian-multiples",
];

/** A lesson's download groups, in the order in which they are shown. */
export const lessonDefaultContentTypes: readonly string[] = [
  "assessment",
  "video",
  "game",
  "others",
];

export const onlineViewable: readonly string[] = [
  ".xls",
  ".xlsx",
  ".ppt",
  ".pptx",
  ".doc",
  ".docx",
];
export const pdfViewable: readonly string[] = [".pdf"];
export const imageViewable: readonly string[] = [".jpg", ".jpeg", ".png"];

type ContentSpec = { icon: string; icon_download?: string };

export const ContentSpecs: Readonly<Record<string, ContentSpec>> = {
  VIDEO: { icon: "ri-live-line", icon_download: "ri-video-line" },
  VIDEOS: { icon: "ri-live-line", icon_download: "ri-video-line" },
  GAME: { icon: "ri-gamepad-line", icon_download: "ri-gamepad-line" },
  GAMES: { icon: "ri-gamepad-line", icon_download: "ri-gamepad-line" },
  ASSESSMENT: { icon: "ri-draft-line", icon_download: "ri-file-text-line" },
  ASSESSMENTS: { icon: "ri-draft-line", icon_download: "ri-file-text-line" },
  ARTICLE: { icon: "ri-draft-line" },
  MCQ: { icon: "ri-draft-line" },
  LINK: { icon: "ri-link" },
  IMAGE: { icon: "ri-image-line" },
  JPG: { icon: "ri-image-line" },
  JPEG: { icon: "ri-image-line" },
  PNG: { icon: "ri-image-line" },
  DOCUMENT: { icon: "ri-file-word-line" },
  PDF: { icon: "ri-file-word-line" },
  DOC: { icon: "ri-file-word-line" },
  DOCX: { icon: "ri-file-word-line" },
  XLS: { icon: "ri-file-excel-line" },
  XLSX: { icon: "ri-file-excel-line" },
  PPT: { icon: "ri-file-ppt-line" },
  PPTX: { icon: "ri-file-ppt-line" },
  E_BOOK: { icon: "ri-book-2-line" },
  EMBED_TAG: { icon: "ri-code-s-slash-line" },
  ZIP: { icon: "ri-folder-zip-line" },
  HTML_ZIP: { icon: "ri-folder-zip-line" },
  LESSON_PLAN: { icon: "ri-file-list-line" },
  OTHERS: { icon: "ri-function-line", icon_download: "ri-dashboard-line" },
};

const specKey = (type: string | null | undefined) => (type ?? "").toUpperCase();
export const hasContentSpec = (type: string | null | undefined) =>
  Object.hasOwn(ContentSpecs, specKey(type));

/** An unknown type looks like a link. */
export function getContentSpec(type: string | null | undefined): ContentSpec {
  return { ...(hasContentSpec(type) ? ContentSpecs[specKey(type)] : ContentSpecs.LINK) };
}

type LessonSpec = { icon: string; icon_color: string; color: string };

function subject(icon: string, icon_color: string, color: string): LessonSpec {
  return { icon, icon_color, color };
}

export const LessonSpecs: Readonly<Record<string, LessonSpec>> = {
  CHEMISTRY: subject("i-chemistry", "icon-blue", "icon-light-blue-bg"),
  SCIENCE: subject("i-science", "icon-green", "icon-light-green-bg"),
  PHYSICS: subject("i-physics", "icon-yellow", "icon-light-yellow-bg"),
  MATHEMATICS: subject("i-maths", "icon-red", "icon-light-red-bg"),
  MATHS: subject("i-maths", "icon-red", "icon-light-red-bg"),
  "GENERAL MATHEMATICS": subject("i-maths", "icon-red", "icon-light-red-bg"),
  "MATHEMATICS FOUNDATION": subject("i-maths", "icon-red", "icon-light-red-bg"),
  ENGLISH: subject("i-english", "icon-blue", "icon-light-blue-bg"),
  BIOLOGY: subject("i-biology", "icon-green", "icon-light-green-bg"),
  URDU: subject("i-urdu", "icon-black", "icon-light-gray-bg"),
  GEOGRAPHY: subject("i-geography", "icon-blue", "icon-light-blue-bg"),
  HISTORY: subject("i-history", "icon-yellow", "icon-light-yellow-bg"),
  ISLAMIYAT: subject("i-islamiyat", "icon-black", "icon-light-gray-bg"),
  SOCIOLOGY: subject("i-sociology", "icon-purple", "icon-light-purple-bg"),
  PASHTO: subject("i-pashto", "icon-purple", "icon-light-purple-bg"),
  DARI: subject("i-dari", "icon-red", "icon-light-red-bg"),
  "COMPUTER CERTIFICATION": subject("i-computer-science", "icon-black", "icon-light-gray-bg"),
  "COMPUTER SCIENCE": subject("i-computer-science", "icon-black", "icon-gray-bg"),
  "GLOBAL PERSPECTIVES": subject("i-global-perspectives", "icon-green-2", "icon-light-green-2-bg"),
  "TARJUMAT UL AMBREL": subject("i-tarjumat-ul-ambrel", "icon-blue-2", "icon-light-blue-2-bg"),
  AMBREL: subject("i-tarjumat-ul-ambrel", "icon-blue-2", "icon-light-blue-2-bg"),
  "PAKISTAN STUDIES": subject("i-social-studies", "icon-purple", "icon-light-purple-bg"),
  "SOCIAL STUDIES": subject("i-social-studies", "icon-purple", "icon-light-purple-bg"),
  "PROFESSIONAL DEVELOPMENT": subject(
    "i-professional-development",
    "icon-blue",
    "icon-light-blue-bg",
  ),
  "PAST PAPER": subject("i-professional-development", "icon-blue", "icon-light-blue-bg"),
  "APTITUDE TEST": subject("i-aptitude-test", "icon-green-3", "icon-light-green-3-bg"),
  NUMBER: subject("i-numbers", "icon-blue-halvex", "icon-blue-light-halvex-bg"),
  ALGEBRA: subject("i-algebra", "icon-purple-halvex", "icon-purple-light-halvex-bg"),
  GEOMETRY: subject("i-geometry", "icon-green-halvex", "icon-green-light-halvex-bg"),
  "RATIO AND PROPORTION": subject(
    "i-ratio-and-proportion",
    "icon-red-halvex",
    "icon-red-light-halvex-bg",
  ),
  "PROBABILITY AND STATISTICS": subject(
    "i-probability-and-statistics",
    "icon-yellow-halvex",
    "icon-yellow-light-halvex-bg",
  ),
  SINDHI: subject("i-sindhi", "icon-red", "icon-light-red-bg"),
  "GENERAL PEDAGOGY": subject("i-general-pedagogy", "icon-blue", "icon-light-blue-bg"),
  GEOLOGY: subject("i-geology", "icon-bluish", "icon-bluish-light-bg"),
  LITERACY: subject("i-literacy", "icon-greenish", "icon-greenish-light-bg"),
  NUMERACY: subject("i-numeracy", "icon-orangish", "icon-orangish-light-bg"),
};

/** The look of a subject's card; a subject without one is shown plainly. */
export function getLessonSpec(name: string | undefined): Partial<LessonSpec> {
  const key = (name ?? "").toUpperCase();
  return Object.hasOwn(LessonSpecs, key) ? { ...LessonSpecs[key] } : {};
}

const LINK_TYPES = ["DOCUMENT", "LINK", "EMBED_TAG"];

/** What an assignment's attachment is. */
export function getAssignmentContentType({ linkType }: { linkType?: number }): string {
  return LINK_TYPES[linkType ?? -1] ?? "";
}

/** Any game; `checkifGame` tells those that come as packages. */
export const checkIfGame = (type = "") => EnumGamesModuleTypes.includes(type);

export function checkifGame({ content_type }: { content_type?: string | null }): boolean {
  return PACKAGED_GAMES.includes(content_type?.toLowerCase() ?? "");
}

/** The download group that a module belongs to. */
export function getContentModuleType(type = ""): "games" | "assessment" | "video" | "others" {
  if (checkIfGame(type)) return "games";
  if (EnumAssessmentModuleTypes.includes(type)) return "assessment";
  return EnumVideoModuleTypes.includes(type) ? "video" : "others";
}

/** Whether a course's downloads cover every group. `content_types` is joined by commas. */
export function hasAllContentTypes(
  courseId: number | string,
  courses: { course_id: number | string; content_types: string }[],
): boolean {
  const course = courses.find(({ course_id }) => isSameId(course_id, courseId));
  const types = course?.content_types.split(",") ?? [];
  return lessonDefaultContentTypes.every((type) => types.includes(type));
}
