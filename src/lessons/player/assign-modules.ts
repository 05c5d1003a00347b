import { getAssignmentContentType } from "../../core/content/content-types";
import { getReadableName } from "../../core/content/file-names";
import { getLang } from "../../core/language";
import { getAllFirstUniqueByKey } from "../../core/values/lists";
import type { ModuleRecord } from "../../core/records";
import { navigate } from "../../core/router";
import { Enum_Routs } from "../../core/routes";
import { updateRouterStore } from "../../core/stores";
import { showToast, withdrawFault } from "../../core/toast";
import { uniqueId } from "../../core/values/unique-id";
import { type Assignment, readAssignment } from "./assignment-content";
import { fetchAssignmentJson } from "../../content/content-launch";
import { filterTeacherOnlyModules, isTypeOf } from "./lesson-modules";

/** A module for each file of an assignment, as assignment creation takes it. */
function filesOf(row: ModuleRecord, { files = [], rubric_data }: Assignment = {}): ModuleRecord[] {
  return files.map((file) => {
    const id = `${row.cms_content_id}_${file.name || file.path}`;
    return {
      module_unique_identifier: uniqueId(),
      cms_container_guid: row.container_id || "",
      cms_content_id: row.cms_content_id,
      content_type: getAssignmentContentType(file),
      content_sub_type: "assignment",
      title: file.name || getReadableName(file.path),
      isLessonPicked: 0,
      direct_url: file.path,
      unique_id: id,
      id,
      rubric_data,
      is_rubric_assignment: rubric_data ? 1 : 0,
      is_checked: true,
    };
  });
}

/** Takes the modules that a teacher has ticked to a new assignment. */
export async function assignSelectedModules(modules: { items: ModuleRecord[] }): Promise<void> {
  for (const row of modules.items) {
    row.module_unique_identifier ??= uniqueId();
    if (row.content_status) row.content_status = 0;
  }

  const chosen = filterTeacherOnlyModules(modules.items).filter((row) => row.is_checked === true);
  if (chosen.length === 0) {
    showToast(getLang("select_atleast_one_object"));
    return;
  }
  withdrawFault();

  const assignment = chosen.find((row) => isTypeOf(row, "assignment"));
  if (assignment) {
    const { pathname } = location;
    const content = await fetchAssignmentJson(assignment.cms_content_id);
    // The teacher may have left the player by then.
    if (content === undefined || location.pathname !== pathname) return;
    chosen.push(...filesOf(assignment, readAssignment(content?.json_data)));
  }

  updateRouterStore({
    back_url: Enum_Routs.TEACHER_LESSON_PLAYER.link,
    assign_modules: getAllFirstUniqueByKey(chosen, "id"),
  });
  navigate(Enum_Routs.TEACHER_ASSIGNMENT_CREATE.link);
}
