import { getLang } from "../../core/language";
import type { ClassOption, ClassRecord } from "../../core/records";
import { classNameFormate } from "../../core/values/text";

/** Classes as the entries of a choice list; pages that offer classes share them in `subjectsStore`. */

function classOption(entry: ClassRecord): ClassOption {
  const name = classNameFormate(entry);
  return {
    label: name,
    value: name,
    selected: false,
    class_id: entry.class_id,
    subject: entry.subject,
    grade: entry.grade,
    section: entry.section,
    start_date: entry.start_date,
    end_date: entry.end_date,
    alias: entry.alias ?? "",
    cms_course_id: entry.cms_course_id,
  };
}

const allSubjects = (): ClassOption => ({
  get label() {
    return getLang("all_subjects") ?? "";
  },
  value: "all",
  selected: true,
  class_id: 0,
  grade: "",
  section: "",
  start_date: "",
  end_date: "",
});

/** Several classes can also be chosen all at once. */
export function classOptions(classes: ClassRecord[]): ClassOption[] {
  return [...(classes.length > 1 ? [allSubjects()] : []), ...classes.map(classOption)];
}
