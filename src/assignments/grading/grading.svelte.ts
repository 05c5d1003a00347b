import { EnumAssignmentStatus, EnumAssignmentType } from "../../core/enums";
import { getLang } from "../../core/language";
import type { AssignmentRecord, Id } from "../../core/records";
import { byItself } from "../../core/server/api";
import { askForRows, lookUpRows } from "../../core/server/ask";
import { send } from "../../core/server/send.svelte";
import { rememberSession } from "../../core/server/service";
import { showToast } from "../../core/toast";
import { newestBy } from "../../core/values/lists";
import { isSameId } from "../../core/values/same-id";
import { LoadState, Loadable } from "../../ui/loadable.svelte";
import { readRubric } from "../rubric";
import { AssignmentStudent } from "./student.svelte";

declare module "../../core/server/api" {
  interface Operations {
    return_assignment: {
      /** `user_ids` are joined by commas. */
      sends: { assignment_id: Id; user_ids: string; assignment_status: number };
      gives: unknown;
    };
  }
}

const { NOT_SUBMITTED, SUBMITTED, COMPLETED } = EnumAssignmentStatus;
const { AUTO_GRADED, UNGRADED, GRADED } = EnumAssignmentType;

const TYPING_PAUSE = 250;

/** Whether there are any, and all of them are ticked. */
export const areChecked = (students: AssignmentStudent[]) =>
  students.length > 0 && students.every(({ isChecked }) => isChecked);

/** Those of the statuses, in the order of these. */
const ofStatus = (students: AssignmentStudent[] = [], ...statuses: number[]) =>
  statuses.flatMap((status) =>
    students.filter(({ assignment_status }) => assignment_status === status),
  );

/** An assignment that a teacher grades: the page, the list of learners and the work share it. */
export class AssignmentGrading extends LoadState {
  /** One row, or none when the server knows no such assignment. */
  readonly details = new Loadable(async (user_id?: Id) => {
    const rows = await askForRows("teacher_assignments_detail", { assignment_id: this.id });
    if (rows?.length) void this.#loadStudents(rows[0], user_id);
    return rows;
  });
  readonly assignmentDetails = $derived(this.details.value?.[0]);
  readonly isMissing = $derived(this.details.value?.length === 0);
  students = $state.raw<AssignmentStudent[]>();
  readonly isThere = $derived(this.students !== undefined);
  /** Whose work is shown. */
  activeStudent = $state.raw<AssignmentStudent>();
  /** A part of the names that are looked for. */
  search = $state("");
  /** Whose work is about to be given back; nobody's while no question is open. */
  returned = $state.raw<AssignmentStudent[]>([]);
  #choosing?: ReturnType<typeof setTimeout>;

  readonly #type = $derived(this.assignmentDetails?.assignment_type);
  readonly isAutoGraded = $derived(this.#type === AUTO_GRADED);
  readonly isUngraded = $derived(this.#type === UNGRADED);
  readonly isGraded = $derived(this.#type === GRADED);
  readonly rubric = $derived(readRubric(this.assignmentDetails?.rubric_json_data));

  /** Whose work waits for the teacher comes first. */
  readonly #byStatus = $derived(ofStatus(this.students, SUBMITTED, NOT_SUBMITTED, COMPLETED));
  /** Marks or remarks got no reply. */
  readonly isWaiting = $derived(Boolean(this.students?.some(({ isWaiting }) => isWaiting)));
  /** As their list shows them. */
  readonly inOrder = $derived(this.isUngraded ? (this.students ?? []) : this.#byStatus);
  readonly found = $derived.by(() => {
    const name = this.search.trim().toLowerCase();
    return (this.students ?? []).filter(({ full_name }) => full_name.toLowerCase().includes(name));
  });
  readonly turnedIn = $derived(ofStatus(this.found, SUBMITTED));
  readonly assigned = $derived(ofStatus(this.found, NOT_SUBMITTED));
  readonly graded = $derived(ofStatus(this.found, COMPLETED));
  readonly #groups = $derived([this.turnedIn, this.graded, this.assigned]);

  readonly #checked = $derived(
    ofStatus(this.students, SUBMITTED, COMPLETED, NOT_SUBMITTED).filter(
      ({ isChecked }) => isChecked,
    ),
  );
  /** Several learners, or a whole group: what is given back now is their work. */
  readonly hasSelection = $derived(this.#checked.length > 1 || this.#groups.some(areChecked));

  constructor(readonly id: Id) {
    super();
  }

  /** Shows the work of the given learner first, if there is one. */
  load(user_id?: Id): Promise<void> {
    return this.details.refresh(user_id);
  }

  #loadStudents(assignment: AssignmentRecord, user_id?: Id): Promise<void> {
    const fields = { assignment_id: this.id, class_id: assignment.class_id };
    return this.ask(
      () => askForRows("assignment_users", fields),
      (rows) => {
        this.students = newestBy("user_id", rows).map(
          (row) =>
            this.#studentBy(row.user_id)?.update(row) ?? new AssignmentStudent(row, assignment),
        );
        const shown = this.#studentBy(user_id || this.activeStudent?.row.user_id);
        this.choose(shown ?? this.#byStatus[0]);
      },
    );
  }

  #studentBy = (user_id: Id | undefined) =>
    this.students?.find(({ row }) => isSameId(row.user_id, user_id));

  choose(student: AssignmentStudent | undefined): void {
    clearTimeout(this.#choosing);
    if (student === this.activeStudent) return;
    this.activeStudent = student;
    void student?.loadAssignmentPosts();
  }

  /** For somebody who is being marked: whoever types on to the next learner doesn't wait for the work. */
  chooseSoon(student: AssignmentStudent): void {
    clearTimeout(this.#choosing);
    this.#choosing = setTimeout(() => byItself(() => this.choose(student)), TYPING_PAUSE);
  }

  /** Ticks all of them, or none when all are ticked. */
  toggle(students: AssignmentStudent[]): void {
    const isChecked = !areChecked(students);
    for (const student of students) student.isChecked = isChecked;
  }

  /** The network is back: marks and remarks go to the server, and the posts come from it. */
  reconnect(): void {
    for (const student of this.students ?? []) if (student.isWaiting) void student.save(true);
    void this.activeStudent?.loadAssignmentPosts();
  }

  /** Asks before the work of the selected learners, or that of the active one, is given back. */
  askToReturn(): void {
    if (this.hasSelection) this.returned = this.#checked;
    else if (this.activeStudent) this.returned = [this.activeStudent];
  }

  async return(): Promise<void> {
    const students = this.returned;
    const isSameSession = rememberSession();
    // Learners are told at once: the marks have to be there by then.
    const saved = await Promise.all(students.map((student) => student.save()));
    if (students.some(({ isWaiting }) => isWaiting)) showToast(getLang("unable_to_connect"));
    if (!saved.every(Boolean) || !isSameSession()) return;
    const isAlone = students.length === 1;
    const fields = {
      assignment_id: this.id,
      user_ids: students.map(({ row }) => row.user_id).join(),
      assignment_status: COMPLETED,
    };
    const done = isAlone ? "assignment_return_success" : "assignment_submission_all_success";
    // Of work that goes back once more nobody can tell whether it has.
    const isFirst = students.every(({ isReturned }) => !isReturned);
    const find = async () => isFirst && this.#areReturned(students);
    if (!(await send("return_assignment", fields, { done, find }))) return;
    for (const student of students) student.finish();
    if (this.returned === students) this.returned = [];
    await this.#loadStudents(this.assignmentDetails!);
  }

  async #areReturned(students: AssignmentStudent[]): Promise<boolean> {
    const { class_id } = this.assignmentDetails!;
    const rows = await lookUpRows("assignment_users", { assignment_id: this.id, class_id });
    const back = rows.filter(({ assignment_status }) => assignment_status === COMPLETED);
    return students.every(({ row }) => back.some(({ user_id }) => isSameId(user_id, row.user_id)));
  }

  /** Whether it is gone. */
  async delete(): Promise<boolean> {
    const fields = { assignment_id: this.id };
    const find = async () => !(await lookUpRows("teacher_assignments_detail", fields)).length;
    const deletes = `assignment ${this.id}` as const;
    const manner = { done: "assignment_delete_success", find, deletes } as const;
    return Boolean(await send("delete_assignment", fields, manner));
  }
}
