import { EnumContentStatus } from "../../core/enums";
import type { Id, ModuleRecord } from "../../core/records";
import { isSameId } from "../../core/values/same-id";

/** The list that an assignment keeps of how far a learner is in each of its modules. */

/** How far a learner is in one module of an assignment. */
export type ModuleTrackingEntry = {
  module_unique_identifier?: string;
  cms_content_id: Id;
  cms_container_guid?: Id;
  content_status: number;
  content_sub_type?: string;
  content_type: string;
  content_type_title?: ModuleRecord["content_type_title"];
  isLessonPicked?: number;
  title?: string;
};

function newEntry(row: ModuleRecord): ModuleTrackingEntry {
  return {
    module_unique_identifier: row.module_unique_identifier,
    cms_content_id: row.cms_content_id ?? 0,
    cms_container_guid: row.cms_container_guid,
    content_status: EnumContentStatus.NOT_STARTED,
    content_sub_type: row.content_sub_type,
    content_type: row.content_type.toLowerCase(),
    content_type_title: row.content_type_title,
    isLessonPicked: row.isLessonPicked,
    title: row.title,
  };
}

/** The entry goes by the first of these that it has. */
function isEntryOf(entry: ModuleTrackingEntry, row: ModuleRecord | ModuleTrackingEntry): boolean {
  if (entry.module_unique_identifier) {
    return entry.module_unique_identifier === row.module_unique_identifier;
  }
  if (entry.cms_content_id) return isSameId(entry.cms_content_id, row.cms_content_id);
  return entry.title === row.title;
}

/**
 * One entry for each module, in the order of the modules. What was saved is kept; modules that the
 * teacher has added since begin at the start.
 */
export function buildTrackingData(
  rows: ModuleRecord[],
  saved: ModuleTrackingEntry[] = [],
): ModuleTrackingEntry[] {
  return rows.map((row) => saved.find((entry) => isEntryOf(entry, row)) ?? newEntry(row));
}

/** The list as it is, except that what was done in the other one is done. */
export const withProgressOf = (entries: ModuleTrackingEntry[], others: ModuleTrackingEntry[]) =>
  entries.map((entry) => {
    const content_status = others.find((other) => isEntryOf(other, entry))?.content_status ?? 0;
    return content_status > entry.content_status ? { ...entry, content_status } : entry;
  });

/** Brings the saved statuses back to the modules. */
export function applyTrackingStatuses(
  rows: ModuleRecord[],
  entries: ModuleTrackingEntry[],
): ModuleRecord[] {
  return rows.map((row, index) => ({ ...row, content_status: entries[index].content_status }));
}
