import { getLang } from "../core/language";
import type { ClassOption, ClassRecord, Option } from "../core/records";
import { classNameFormate } from "../core/values/text";

/** Classes as the entries of a choice list; pages that offer classes share them in `subjectsStore`. */

type Named = Parameters<typeof classNameFormate>[0];

/** What classes are called where one is chosen: of several with one alias each says who learns what. */
function namesApart(classes: Named[]): string[] {
  const names = classes.map(classNameFormate);
  return classes.map((entry, index) => {
    const name = names[index];
    const isAlone = names.indexOf(name) === names.lastIndexOf(name);
    return isAlone || !entry.alias
      ? name
      : `${name} (${classNameFormate({ ...entry, alias: "" })})`;
  });
}

/** The classes that a form offers, by their ids. */
export function classChoices(classes: ClassRecord[]): Option[] {
  const names = namesApart(classes);
  return classes.map(({ class_id }, index) => ({ value: class_id, label: names[index] }));
}

function classOption(entry: ClassRecord, label: string): ClassOption {
  return {
    label,
    value: classNameFormate(entry),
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
  const names = namesApart(classes);
  return [
    ...(classes.length > 1 ? [allSubjects()] : []),
    ...classes.map((entry, index) => classOption(entry, names[index])),
  ];
}
