import { get } from "svelte/store";
import type { TollanContentType } from "../core/enums";
import type { Id } from "../core/records";
import { navigate } from "../core/router";
import { routerStore, updateRouterStore } from "../core/stores";
import { findTestCourse } from "./test-class";
import { buildContentLaunchUrl, openableAddress } from "../content/content-launch";
import { ask, askForReply, askForRows, rowsOf } from "../core/server/ask";
import type { ReportPage } from "../reports/report-list.svelte";

/** The tests of the entrance exam: those that there are, those that a learner took, the way in. */

type Kind = (typeof TollanContentType)[keyof typeof TollanContentType];

/** Where a test lies, and whose results its player reports. */
type LaunchableTest = {
  title: string | null;
  content_subtype: Kind;
  launch_url: string;
  cms_course_id: Id;
  lesson_guid: string;
  cms_content_id: Id;
  module_alias?: string | null;
};

export type TollanForm = LaunchableTest & {
  id: Id;
  /** JSON text of `TestMetadata`. */
  json_metadata: string | null;
};

type TestMetadata = {
  year?: Id;
  /** The English name of a province, or "Generic". */
  province?: string;
  show_questions?: number;
  /** In seconds. */
  timer?: number;
};

export type TollanAttempt = LaunchableTest & {
  attempt_id: Id;
  /** One of `TollanStatusEnum`. */
  content_status: number;
  weighted_score: number;
  total_score: number;
  correct_questions: number;
  total_questions: number;
  /** UTC. */
  attempted_on: string | null;
  is_attempt_in_progress: 0 | 1;
};

/** What the server wants to hear again when it is asked for the next page. */
type Lead = { course_modules_data: unknown; total_records_lms: number; total_records_cms: number };

declare module "../core/server/api" {
  interface Operations {
    tollan_form: {
      sends: {
        cms_course_id: Id | undefined;
        content_type: "assessment";
        content_subtype: Kind;
        year?: Id;
        province?: string;
        page?: number;
      };
      gives: TollanForm[] | null;
      beside: { total_pages?: number };
    };
    tollan_previous_atttempts: {
      sends: Lead & { page: number; sort_by: "title"; cms_course_id?: Id };
      gives: Lead & { result: TollanAttempt[]; total_pages: number };
    };
  }
}

/** Nothing where the text is damaged. */
export function metadataOf({ json_metadata }: TollanForm): TestMetadata | undefined {
  try {
    return JSON.parse(json_metadata || "null") ?? {};
  } catch {
    // The callers say what that means for them.
  }
}

/** There is more as long as the server doesn't call this page the last; 0 pages are no last one. */
const lastPage = (page: number, total_pages: number | undefined) =>
  total_pages === page ? page : page + 1;

export const FIRST_LEAD: Lead = {
  course_modules_data: "",
  total_records_lms: 0,
  total_records_cms: 0,
};

/** `leads` holds what each page is asked for with, and grows with the pages. */
export async function loadAttempts(
  page: number,
  leads: Lead[],
): Promise<ReportPage<TollanAttempt> | undefined> {
  const cms_course_id = await findTestCourse();
  if (cms_course_id === undefined) return;
  const data = await ask("tollan_previous_atttempts", {
    page,
    sort_by: "title",
    ...leads[page - 1],
    cms_course_id,
  });
  if (!data?.result) return;
  const { course_modules_data, total_records_lms = 0, total_records_cms = 0 } = data;
  leads[page] = { course_modules_data, total_records_lms, total_records_cms };
  return { rows: data.result, total_pages: lastPage(page, data.total_pages) };
}

export type PaperFilter = { year: Id; province: string };

export async function loadPastPapers(
  page: number,
  filter: PaperFilter,
): Promise<ReportPage<TollanForm> | undefined> {
  const cms_course_id = await findTestCourse();
  if (cms_course_id === undefined) return;
  const reply = await askForReply("tollan_form", {
    cms_course_id,
    content_type: "assessment",
    content_subtype: "PastPaper",
    ...filter,
    page,
  });
  return (
    reply && {
      rows: rowsOf<"tollan_form">(reply),
      total_pages: lastPage(page, reply.total_pages),
    }
  );
}

/** The simulated test of the learner's course; null when it has none, nothing without a reply. */
export async function findSimulation(): Promise<TollanForm | null | undefined> {
  const cms_course_id = await findTestCourse();
  if (cms_course_id === undefined) return;
  const forms = await askForRows("tollan_form", {
    cms_course_id,
    content_type: "assessment",
    content_subtype: "Simulation",
  });
  return forms && (forms[0] ?? null);
}

/** Carries the learner's token: it may not be logged. */
export function buildTestLaunchUrl(test: LaunchableTest, kind: Kind): string {
  const callbackData = {
    CMSCourseID: test.cms_course_id,
    LessonGUID: test.lesson_guid,
    CMSContentID: test.cms_content_id,
    ContentType: "assessment",
    ClassID: get(routerStore).class_id,
    Origin: location.origin,
  };
  const row = { ...test, title: test.title ?? undefined, content_type: "assessment" };
  const address =
    test.launch_url &&
    openableAddress(buildContentLaunchUrl(row, test.launch_url, { callbackData }));
  if (!address) return "";
  const url = new URL(address);
  url.searchParams.set("assessment_type", kind);
  return url.href;
}

const PLAYER = "/learner/tollan/tests/player";

/** Opens a test from this page, to which its way back leads. */
export function openTest(test: LaunchableTest, kind: Kind, back_text: string | undefined): void {
  updateRouterStore({
    launch_url: buildTestLaunchUrl(test, kind),
    back_url: location.href,
    back_text,
    title: test.title ?? undefined,
    content_subtype: test.content_subtype,
  });
  navigate(PLAYER);
}

/** Opens the test that the context holds. */
export const openPreparedTest = () => navigate(PLAYER);
