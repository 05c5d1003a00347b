import dayjs from "dayjs";
import { get } from "svelte/store";
import { EnumAttendanceStatus } from "../../choices/attendance";
import { ownDraft } from "../../core/drafts";
import type { ClassOption, Id } from "../../core/records";
import { ask, lookUp } from "../../core/server/ask";
import { attempt } from "../../core/server/attempt";
import { onceSendable } from "../../core/server/connectivity";
import { rememberSession } from "../../core/server/service";
import { userStore } from "../../core/stores";
import { newestBy } from "../../core/values/lists";
import { isSameId } from "../../core/values/same-id";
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
  /** The mark that is shown got no reply, or was refused. */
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

/** Whose register is asked for: a class, and the local time of a day. */
type Page = { room: { class_id: Id }; day: string };
/** The day may lie between two others. */
export type Choice = Page & { room: ClassOption; first: string; last: string };

type Register<Asked extends Page = Choice> = {
  choice: Asked;
  attendance_id: Id;
  average: number | null;
  entries: AttendanceEntry[];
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

/** What the last mark of a learner and a day is stored as: the next one names it. */
type Stored = {
  /** 0 without one. */
  id: Id;
  /** A first one may be there though its reply was lost. */
  isLost?: boolean;
};

type Mark = {
  stored: Promise<Stored>;
  /** Lies over what the server's register says. */
  shown: Partial<AttendanceEntry>;
  /** It has its reply: whatever is asked for from now on has it, too. */
  isSettled: boolean;
};

/** They outlive their page: the next visit goes on with them. */
const marks: Record<string, Mark | undefined> = {};
/** Those of a day, as they were marked last. */
const totals: Record<string, ReturnType<typeof totalsOf>> = {};

const dayKey = ({ room }: Page, { attendance_date }: AttendanceRow) =>
  [get(userStore).user_id, room.class_id, attendance_date].join();
const keyOf = (choice: Page, row: AttendanceRow) => [dayKey(choice, row), row.user_id].join();

type UnsentMark = {
  page: Page;
  attendance_status: number;
  /** It counts as long as the server has one that it replaces: of several, any may be there. */
  replaced: (number | null)[];
};
/** By `keyOf`; they outlive the window, too. */
const unsentMarks = () => ownDraft<Record<string, UnsentMark | undefined>>("register");
const unsentMark = (key: string) => unsentMarks().kept()?.[key];

function keepUnsent(key: string, mark: UnsentMark | undefined): void {
  const draft = unsentMarks();
  draft.keep({ ...draft.kept(), [key]: mark });
}

const askedFor = (institution_id: Id, { room, day }: Page) => ({
  institution_id,
  class_id: room.class_id,
  attendance_date: day,
});

async function load<Asked extends Page>(
  institution_id: Id,
  choice: Asked,
  isMute = false,
): Promise<Register<Asked> | undefined> {
  const settled = Object.entries(marks).filter(([, mark]) => mark?.isSettled);
  const fields = askedFor(institution_id, choice);
  const data = isMute
    ? await lookUp("get_attendance", fields).catch(console.warn)
    : await ask("get_attendance", fields);
  if (!data) return;
  for (const [key, mark] of settled) if (marks[key] === mark) marks[key] = undefined;
  const { attendance_id = 0, class_average_current_month: average = null, result = [] } = data;
  // Whoever is enrolled twice is one learner all the same.
  const entries = newestBy("user_id", result ?? [])
    .map(readEntry)
    .map((entry) => ({ ...entry, ...marks[keyOf(choice, entry)]?.shown }));
  return { choice, attendance_id, average, entries };
}

/** In the register that is open, whoever has sent the mark. */
let showMark: (key: string, shown: Partial<AttendanceEntry>) => void = () => {};
/** Its average, if it is that of the class. */
let recount: (class_id: Id) => void = () => {};

export class AttendanceBook extends LoadState {
  /** What the teacher looks for; the register of the last choice stays until this one's is here. */
  choice = $state.raw<Choice>();
  register = $state.raw<Register>();
  readonly isThere = $derived(this.register !== undefined);
  #isRecountDue = false;
  #isCounting = false;

  constructor(private readonly institution_id: Id) {
    super();
    showMark = (key, shown) => this.#change(key, shown);
    recount = (class_id) => {
      if (this.register?.choice.room.class_id === class_id) void this.#recount();
    };
  }

  show(choice: Choice): Promise<void> {
    this.choice = choice;
    return this.ask(
      // What doesn't come leaves the last one open: marks must go to the day that is named.
      async () => (await load(this.institution_id, choice)) ?? this.register,
      (register) => {
        this.register = register;
        this.choice = register.choice;
        void this.#goOn();
      },
    );
  }

  /** What has been marked on another device meanwhile must not be marked here as if nothing was there. */
  async refresh(): Promise<void> {
    const { register } = this;
    const newer = register && (await load(this.institution_id, register.choice, true));
    if (newer && newer.choice === this.register?.choice) this.register = newer;
  }

  /**
   * The average of the month is the school's to tell, which knows the marks of all days. Marks that
   * arrive while it is asked for are told together.
   */
  async #recount(): Promise<void> {
    this.#isRecountDue = true;
    if (this.#isCounting) return;
    this.#isCounting = true;
    while (this.#isRecountDue) {
      this.#isRecountDue = false;
      await this.refresh();
    }
    this.#isCounting = false;
  }

  /** Sends what was marked in a window that is gone, unless others have marked since. */
  async #goOn(): Promise<void> {
    const next = () =>
      Object.entries(unsentMarks().kept() ?? {}).find(([key, mark]) => mark && !marks[key]);
    for (let left = next(); left; left = next()) {
      const [first, mark] = left;
      const register = await load(this.institution_id, mark!.page, true);
      if (!register) return;
      for (const entry of register.entries) {
        const key = keyOf(register.choice, entry);
        const { attendance_status, replaced } = unsentMark(key) ?? {};
        if (!attendance_status || marks[key]) continue;
        if (replaced?.includes(entry.attendance_status ?? null))
          this.mark(entry, attendance_status, register);
        else keepUnsent(key, undefined);
      }
      // The learner has left the class.
      if (!marks[first]) keepUnsent(first, undefined);
    }
  }

  /** Of a learner and a day that are not shown any more nothing changes. */
  #change(key: string, fields: Partial<AttendanceEntry>): void {
    if (!this.register) return;
    const { choice } = this.register;
    const entries = this.register.entries.map((entry) =>
      keyOf(choice, entry) === key ? { ...entry, ...fields } : entry,
    );
    this.register = { ...this.register, entries };
  }

  /** A first mark that went out again without its id would count the day twice. */
  async #find(choice: Page, entry: AttendanceEntry): Promise<Stored> {
    const { result } = await lookUp("get_attendance", askedFor(this.institution_id, choice));
    const found = result?.find(
      (row) => isSameId(row.user_id, entry.user_id) && row.attendance_details_id,
    );
    return { id: found?.attendance_details_id ?? 0 };
  }

  /**
   * A mark that got no reply goes again once the server answers, also when another class or page has
   * been opened since.
   */
  mark(
    entry: AttendanceEntry,
    attendance_status: number,
    { attendance_id, choice, entries }: Register<Page> = this.register!,
  ): void {
    const { user_id, attendance_date, attendance_details_id } = entry;
    const [day, key] = [dayKey(choice, entry), keyOf(choice, entry)];
    const isAuthorHere = rememberSession();
    const { room, day: time } = choice;
    keepUnsent(key, {
      page: { room: { class_id: room.class_id }, day: time },
      attendance_status,
      replaced: [...(unsentMark(key)?.replaced ?? []), entry.attendance_status ?? null],
    });

    const deliver = async ({ id, isLost }: Stored, isAgain: boolean) => {
      const known = isLost ? await this.#find(choice, entry) : { id };
      const fields = { attendance_date, user_id, attendance_status, attendance_id, ...totals[day] };
      const sent = { ...fields, attendance_details_id: known.id };
      return { known, ...(await attempt("assign_attendance", sent, { isAuthorHere, isAgain })) };
    };

    const send = (isAgain = false) => {
      const last = marks[key]?.stored ?? Promise.resolve({ id: attendance_details_id || 0 });
      const isLast = () => marks[key] === mark && isAuthorHere();
      const stored = last.then(async (before): Promise<Stored> => {
        const sentAt = Date.now();
        const nobodyKnows = () => ({ known: before, reply: undefined, isLost: true });
        const { known, reply, isLost } = await deliver(before, isAgain).catch(nobodyKnows);
        const id = reply?.data.attendance_detail_id ?? known.id;
        mark.isSettled = !isLost;
        mark.shown = { attendance_status, attendance_details_id: id, isUnsent: !reply };
        if (isLast()) {
          showMark(key, mark.shown);
          if (!isLost) keepUnsent(key, undefined);
        }
        if (reply) recount(room.class_id);
        const goOn = () => {
          if (isLast()) send(true);
          // Its teacher has left, and goes on with what is kept at the next visit.
          else if (marks[key] === mark) marks[key] = undefined;
        };
        if (isLost) onceSendable(goOn, sentAt);
        return { id, isLost: isLost && !id };
      });
      const mark: Mark = {
        stored,
        shown: { attendance_status, isUnsent: false },
        isSettled: false,
      };
      marks[key] = mark;
      showMark(key, mark.shown);
    };
    send();
    totals[day] = totalsOf(entries.map((one) => ({ ...one, ...marks[keyOf(choice, one)]?.shown })));
  }
}
