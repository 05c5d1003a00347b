import { EnumContentStatus } from "../../core/enums";
import type { ModuleRecord } from "../../core/records";
import { isSameId } from "../../core/values/same-id";
import type { ModuleTrackingEntry } from "./module-progress";

/** The list that an assignment keeps of how far a learner is in each of its modules. */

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
function isEntryOf(entry: ModuleTrackingEntry, row: ModuleRecord): boolean {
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

/** Brings the saved statuses back to the modules. */
export function applyTrackingStatuses(
  rows: ModuleRecord[],
  entries: ModuleTrackingEntry[],
): ModuleRecord[] {
  return rows.map((row, index) => ({ ...row, content_status: entries[index].content_status }));
}
