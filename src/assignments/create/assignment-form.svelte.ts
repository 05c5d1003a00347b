import dayjs from "dayjs";
import { ClassLearners } from "../../class-list/class-learners.svelte";
import { classChoices } from "../../class-list/class-options";
import { EnumAssignmentType } from "../../core/enums";
import { INPUT_CHANGE, type UiEvent } from "../../core/events";
import type {
  AssignmentModuleEntry,
  AssignmentRecord,
  AssignmentRubric,
  ClassRecord,
  Option,
} from "../../core/records";
import { getLang } from "../../core/language";
import { readList } from "../../core/values/lists";
import { ALL, allOption } from "../../ui/multiple-choice";
import type { NewAssignment } from "../assignment";
import { momentOf, shownMoment, toLocalDateTime, toUtcDateTime } from "../date-texts";
import { readMarks } from "../marks";
import { hasAutoGradedModule, hasRubric, withoutModule } from "./module-entries";

const { AUTO_GRADED, GRADED, UNGRADED } = EnumAssignmentType;

/** Work that is graded by a rubric is marked in percent. */
const RUBRIC_MARKS = "100";

/** What the server keeps of a rubric; an empty record without one. */
function criteriaOf(rubric: AssignmentRubric | null | undefined): object {
  try {
    return JSON.parse(rubric?.criterion_json || "{}") ?? {};
  } catch {
    return {};
  }
}

/** Whoever is to get it is chosen anew: it may be taken up on another day, for another class. */
export type NewAssignmentDraft = {
  title: string;
  instructions: string;
  modules: AssignmentModuleEntry[];
  marks: string;
  type: number;
  due: string;
  start: string;
};

type TypedField =
  "assignment_title" | "assignment_instructions" | "totalMarks" | "due_datetime" | "start_datetime";

/** What a teacher says of a new assignment, or of one that is changed. */
export class AssignmentForm {
  assignment_title = $state("");
  assignment_instructions = $state("");
  modules = $state.raw<AssignmentModuleEntry[]>([]);
  due_datetime = $state(shownMoment(dayjs().endOf("day")));
  /** Empty for the moment in which the assignment is given. */
  start_datetime = $state("");
  /** There is something to save. */
  changesMade = $state(false);

  /** All that the teacher has. */
  rooms = $state.raw<ClassRecord[]>([]);
  /** `ALL`, or the ids of the chosen ones joined by commas. */
  classes = $state("");
  readonly learners = new ClassLearners();
  readonly shownDueDay = $derived.by(() => {
    const due = momentOf(this.due_datetime);
    return due.isValid() && due.format("DD/MM/YYYY");
  });
  /** Learners are chosen in one class alone. */
  isStudentDisabled = $derived(!this.learners.isThere);

  /** What was typed and chosen; the modules may decide otherwise. */
  #marks = $state("");
  #type = $state<number>(GRADED);

  readonly classOptions = $derived<Option[]>([allOption(), ...classChoices(this.rooms)]);
  readonly #class_ids = $derived(
    this.classes === ALL ? this.rooms.map(({ class_id }) => class_id).join() : this.classes,
  );
  /** The class, or how many were chosen. */
  readonly shownClasses = $derived.by(() => {
    const { length } = this.classes.split(",");
    if (length > 1) return `${length} ${getLang("select_class")}`;
    return this.classOptions.find(({ value }) => String(value) === this.classes)?.label;
  });
  readonly is_rubric = $derived(this.modules.some(hasRubric));
  readonly rubric = $derived(this.modules.find(hasRubric)?.rubric_data);
  readonly assignmentType = $derived.by(() => {
    if (hasAutoGradedModule(this.modules)) return AUTO_GRADED;
    return this.is_rubric ? GRADED : this.#type;
  });

  get totalMarks() {
    return this.is_rubric ? RUBRIC_MARKS : this.#marks;
  }
  set totalMarks(typed: string) {
    this.#marks = typed;
  }
  /** The marks as they are read, also where no teacher gives them. */
  get shownMarks() {
    if (this.assignmentType === GRADED) return this.totalMarks;
    return getLang(this.assignmentType === UNGRADED ? "Ungraded" : "auto_graded");
  }
  /** None for an assignment that no teacher marks. */
  readonly total_score = $derived(
    this.assignmentType === GRADED ? (readMarks(this.totalMarks) ?? 0) : 0,
  );

  handleChange = ({ name, detail }: UiEvent) => {
    if (name !== INPUT_CHANGE) return;
    this[detail.name as TypedField] = String(detail.v);
    if (detail.name === "assignment_title") this.changesMade = true;
  };

  /** Takes over what another assignment says. One that is changed also keeps its dates. */
  fill(record: AssignmentRecord, isEditMode: boolean) {
    this.assignment_title = record.title;
    this.assignment_instructions = record.description ?? "";
    this.modules = readList(record.json_data);
    this.#type = record.assignment_type;
    this.#marks = String(record.total_score || "");
    this.changesMade = true;
    if (!isEditMode) return;
    this.due_datetime = toLocalDateTime(record.due_date);
    this.start_datetime = toLocalDateTime(record.start_date);
  }

  readonly draft: NewAssignmentDraft = $derived({
    title: this.assignment_title,
    instructions: this.assignment_instructions,
    modules: this.modules,
    marks: this.#marks,
    type: this.#type,
    due: this.due_datetime,
    start: this.start_datetime,
  });

  /** Goes on with what was written before; dates that are over since are not its dates any more. */
  takeUp({ title, instructions, modules, marks, type, due, start }: NewAssignmentDraft) {
    this.assignment_title = title;
    this.assignment_instructions = instructions;
    this.modules = modules;
    this.#marks = marks;
    this.#type = type;
    this.changesMade = Boolean(title);
    if (momentOf(due).isAfter(dayjs())) this.due_datetime = due;
    if (momentOf(start).isAfter(dayjs())) this.start_datetime = start;
  }

  chooseClasses(classes: string) {
    this.classes = classes;
    const isOne = classes !== ALL && !classes.includes(",");
    void this.learners.load(isOne && classes ? classes : undefined);
  }

  toggleUngraded() {
    this.#type = this.#type === UNGRADED ? GRADED : UNGRADED;
    this.#marks = "";
  }

  /** Whoever marks by hand from now on types the marks anew. */
  remove(entry: AssignmentModuleEntry) {
    const { assignmentType, totalMarks } = this;
    this.modules = withoutModule(this.modules, entry);
    this.#type = GRADED;
    const isSame = assignmentType === this.assignmentType && this.modules.length > 0;
    this.#marks = isSame ? totalMarks : "";
  }

  /** What is sent of every assignment. */
  written() {
    const start = this.start_datetime ? momentOf(this.start_datetime) : dayjs();
    return {
      title: this.assignment_title,
      description: this.assignment_instructions,
      start_date: toUtcDateTime(start),
      due_date: toUtcDateTime(momentOf(this.due_datetime)),
      total_score: this.total_score,
    };
  }

  /** What is sent of a new one. */
  asNew(): NewAssignment {
    const ids = this.modules.map(({ cms_content_id }) => String(cms_content_id ?? 0));
    const { user_ids } = this.learners;
    return {
      ...this.written(),
      class_ids: this.#class_ids,
      cms_content_ids: ids.filter((id) => id !== "0").join() || "0",
      allowed_attempts: 1,
      is_custom: false,
      json_data: this.modules,
      assignment_type: this.assignmentType,
      rubric_data: criteriaOf(this.rubric),
      ...(user_ids && { user_ids }),
    };
  }
}
