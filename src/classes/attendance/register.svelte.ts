import dayjs from "dayjs";
import { get } from "svelte/store";
import { EnumAttendanceStatus } from "../../choices/attendance";
import { callWebAPI, replyOf } from "../../core/server/api";
import { onceSendable } from "../../core/server/connectivity";
import { getLang } from "../../core/language";
import type { ClassOption, Id } from "../../core/records";
import { userStore } from "../../core/stores";
import { showToast } from "../../core/toast";
import { newestBy } from "../../core/values/lists";
import { ask } from "../../core/server/ask";
import { LoadState } from "../../ui/loadable.svelte";

/** The marks of a class on one day. */

const { Present, Absent, Leave } = EnumAttendanceStatus;
/** The server knows them by number. */
export const MARKS = [
  { status: 1, name: Present, look: "success" },
  { status: 2, name: Absent, look: "danger" },
  { status: 3, name: Leave, look: "warning" },
];

type AttendanceRow = {
  user_id: Id;
  full_name: string;
  attendance_date: string;
  enrollment_date?: string | null;
  /** Nothing until the learner has a mark for the day. */
  attendance_details_id?: Id | null;
  attendance_status?: number | null;
};

export type AttendanceEntry = AttendanceRow & {
  isEnrolled: boolean;
  /** The server refused the mark that is shown. */
  isUnsent?: boolean;
};

type Summary = { full_name: string; presents: number; absents: number; leaves: number };

declare module "../../core/server/api" {
  interface Operations {
    get_attendance: {
      sends: { institution_id: Id; class_id: Id; attendance_date: string };
      gives: {
        attendance_id: Id;
        class_average_current_month: number | null;
        result: AttendanceRow[];
      };
    };
    assign_attendance: {
      sends: {
        attendance_date: string;
        user_id: Id;
        attendance_status: number;
        attendance_id: Id;
        /** 0 for the first mark of the day. */
        attendance_details_id: Id;
        total_students: number;
        present_students: number;
        absent_students: number;
        leave_students: number;
      };
      gives: { user_id: Id; attendance_detail_id: Id };
    };
    user_attendance_summary: {
      sends: { institution_id: Id; user_id: Id; class_id: Id; month: number; year: number };
      gives: { result: Summary[] };
    };
  }
}

/** Whose register is asked for: a class, the local time of a day, and between which days it may lie. */
export type Choice = { room: ClassOption; day: string; first: string; last: string };

type Register = {
  choice: Choice;
  attendance_id: Id;
  average: number | null;
  entries: AttendanceEntry[];
  /** Changed in place: a mark that had to wait is sent with the totals of that moment. */
  totals: ReturnType<typeof totalsOf>;
};

function readEntry(row: AttendanceRow): AttendanceEntry {
  const enrolled = row.enrollment_date ? dayjs(row.enrollment_date).format("YYYY-MM-DD") : "";
  return { ...row, isEnrolled: row.attendance_date >= enrolled };
}

const countMarks = (entries: AttendanceEntry[], status: number) =>
  entries.filter((entry) => entry.attendance_status === status).length;

const totalsOf = (entries: AttendanceEntry[]) => ({
  total_students: entries.length,
  present_students: countMarks(entries, 1),
  absent_students: countMarks(entries, 2),
  leave_students: countMarks(entries, 3),
});

/** Whole percents of all learners, whether they had joined the class by then or not. */
export const shareOf = (entries: AttendanceEntry[], status: number) =>
  entries.length ? Math.floor((countMarks(entries, status) / entries.length) * 100) : 0;

async function load(institution_id: Id, choice: Choice): Promise<Register | undefined> {
  const { class_id } = choice.room;
  const fields = { institution_id, class_id, attendance_date: choice.day };
  const data = await ask("get_attendance", fields);
  if (!data) return;
  const { attendance_id = 0, class_average_current_month: average = null, result = [] } = data;
  // Whoever is enrolled twice is one learner all the same.
  const entries = newestBy("user_id", result ?? []).map(readEntry);
  return { choice, attendance_id, average, entries, totals: totalsOf(entries) };
}

export class AttendanceBook extends LoadState {
  /** What the teacher looks for; the register of the last choice stays until this one's is here. */
  choice = $state.raw<Choice>();
  register = $state.raw<Register>();
  readonly isThere = $derived(this.register !== undefined);

  readonly #teacher = get(userStore).user_id;
  /** What the last mark of a learner and a day is stored as: the next one names it. */
  readonly #stored: Record<string, Promise<Id> | undefined> = {};

  constructor(private readonly institution_id: Id) {
    super();
  }

  show(choice: Choice): Promise<void> {
    this.choice = choice;
    return this.ask(
      // What doesn't come leaves the last one open: marks must go to the day that is named.
      async () => (await load(this.institution_id, choice)) ?? this.register,
      (register) => {
        this.register = register;
        this.choice = register.choice;
      },
    );
  }

  #keyOf = ({ user_id, attendance_date }: AttendanceEntry) =>
    [this.register!.choice.room.class_id, attendance_date, user_id].join();

  /** Of a learner and a day that are not shown any more nothing changes. */
  #change(key: string, fields: Partial<AttendanceEntry>): AttendanceEntry[] {
    const entries = this.register!.entries.map((entry) =>
      this.#keyOf(entry) === key ? { ...entry, ...fields } : entry,
    );
    this.register = { ...this.register!, entries };
    return entries;
  }

  #isSignedIn = () => get(userStore).user_id === this.#teacher;

  /**
   * A mark that got no reply goes again once the server answers, also when another class or page has
   * been opened since.
   */
  mark(entry: AttendanceEntry, attendance_status: number): void {
    const { attendance_id, totals } = this.register!;
    const { user_id, attendance_date, attendance_details_id } = entry;
    const key = this.#keyOf(entry);
    const entries = this.#change(key, { attendance_status, isUnsent: false });
    Object.assign(totals, totalsOf(entries));

    const send = () => {
      const last = this.#stored[key] ?? Promise.resolve(attendance_details_id || 0);
      const stored = last.then(async (id) => {
        const fields = { attendance_date, user_id, attendance_status, attendance_id, ...totals };
        const sentAt = Date.now();
        const call = callWebAPI("assign_attendance", { ...fields, attendance_details_id: id });
        const reply = await replyOf(call);
        const isStored = reply?.error_code === 0;
        const isLast = () => this.#stored[key] === stored;
        if (isLast()) this.#change(key, { attendance_status, isUnsent: !isStored });
        if (!reply) onceSendable(() => isLast() && this.#isSignedIn() && send(), sentAt);
        else if (!isStored) showToast(getLang("system_error"));
        return isStored ? reply.data.attendance_detail_id : id;
      });
      this.#stored[key] = stored;
    };
    send();
  }
}
