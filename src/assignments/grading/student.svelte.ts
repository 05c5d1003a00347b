import { get } from "svelte/store";
import { EnumAssignmentStatus, EnumScoreStatus } from "../../core/enums";
import { getLang } from "../../core/language";
import type { AssignmentRecord, Attachment, Id } from "../../core/records";
import { attempt } from "../../core/server/attempt";
import { send } from "../../core/server/send.svelte";
import { rememberSession } from "../../core/server/service";
import { type GradingDraft, gradingDrafts, userStore } from "../../core/stores";
import { showToast } from "../../core/toast";
import type { Figure } from "../../core/values/numbers";
import { isSameId } from "../../core/values/same-id";
import { joinTexts } from "../../core/values/text";
import { attachedAddresses, attachmentAt } from "../attachments";
import type { AssignmentPost } from "../posts";
import { readRubricEntries, rubricMark, type RubricUserEntry } from "../rubric";
import { AssignmentThread } from "../thread.svelte";

/** A learner's part in an assignment, as the server has it. All dates are UTC. */
export type AssignmentStudentRow = {
  id: Id;
  /** By this the report of the attempts knows it. */
  user_assignment_id?: Id;
  user_id: Id;
  assignment_id: Id;
  full_name?: string | null;
  profile_image?: string | null;
  /** One of `EnumAssignmentStatus`. */
  assignment_status: number;
  /** Nothing before the work is marked. */
  earned_score?: Figure;
  total_score?: Figure;
  submitted_on?: string | null;
  completed_on?: string | null;
  /** JSON texts: how far the modules are, and what was given for each criterion of the rubric. */
  tracking_data?: string | null;
  rubric_earned_score?: string | null;
  scored_by_name?: string | null;
  scored_by_profile_image?: string | null;
};

declare module "../../core/server/api" {
  interface Operations {
    assignment_users: {
      sends: { assignment_id: Id; class_id: Id };
      gives: AssignmentStudentRow[];
    };
    score_assignment: {
      sends: { assignment_id: Id; user_id: Id; score: number; total_score: number; class_id: Id };
      gives: unknown;
    };
    update_rubric_user_score: {
      /** `rubric_user_data` is the JSON text of a list of `RubricUserEntry`. */
      sends: { user_id: Id; assignment_id: Id; earned_score: number; rubric_user_data: string };
      gives: unknown;
    };
  }
}

type Manner = Parameters<typeof attempt>[2];

const { COMPLETED } = EnumAssignmentStatus;

const marksOf = (score: Figure) => (score === null || score === undefined ? null : Number(score));
const isRemark = ({ is_remark }: AssignmentPost) => is_remark === 1;

/** One learner of an assignment: the work, the marks, and what the teacher writes about it. */
export class AssignmentStudent {
  isChecked = $state(false);

  /** Files beside the remark that have not reached the server. */
  unsent = $state.raw<File[]>([]);
  /** How many are on their way there: the remark goes back with all of them. */
  sending = $state(0);

  readonly thread: AssignmentThread;

  /** The marks of work that was given back have changed since: it can be given back again. */
  score_change = $state(false);

  /** As the server last told it. */
  #known: AssignmentStudentRow = $state.raw()!;
  /** What was given on this page; a list that was asked for before doesn't undo it. */
  #given = $state.raw<Partial<AssignmentStudentRow>>({});
  readonly row: AssignmentStudentRow = $derived({ ...this.#known, ...this.#given });
  // By these the learners are grouped: new marks alone don't draw the list anew.
  readonly full_name = $derived(this.row.full_name ?? "");
  readonly assignment_status = $derived(this.row.assignment_status);

  readonly #remark = $derived.by(() =>
    this.thread.value?.find(
      (post) => isRemark(post) && isSameId(post.receiver_id, this.row.user_id),
    ),
  );
  /** What was typed and attached here stands in the place of what the server has. */
  #typed = $state<string>();
  #attached = $state.raw<Attachment[]>();
  #comment = $state("");
  /** A comment on its way. */
  #posting = "";
  readonly #isAuthorHere = rememberSession();
  /** Names what is kept on the device until the server has it. */
  readonly #draft: string;

  #isSaving = $state(false);
  #hasNewMarks = $state(false);
  #hasNewRemark = false;
  /** The last one may have reached the server, though no reply came. */
  #isRemarkLost = false;
  #saved = Promise.resolve(true);

  readonly entries: RubricUserEntry[] = $derived(
    readRubricEntries(this.row.rubric_earned_score).filter(({ user_id }) =>
      isSameId(user_id, this.row.user_id),
    ),
  );
  /** Marks, or the percentage that the rubric gives. */
  readonly earned_score: Figure = $derived(
    this.entries.length ? rubricMark(this.entries) : this.row.earned_score,
  );
  readonly isMarked = $derived(this.earned_score !== null && this.earned_score !== undefined);
  readonly isReturned = $derived(this.assignment_status === COMPLETED);
  /** Something got no reply when it was sent last, and has to go out again. */
  isWaiting = $state(false);

  readonly score_status = $derived.by(() => {
    if (this.#isSaving) return EnumScoreStatus.SAVING;
    if (this.#hasNewMarks || this.isWaiting) return EnumScoreStatus.UNSAVED;
    return this.isReturned ? EnumScoreStatus.SAVED : EnumScoreStatus.DRAFT;
  });

  constructor(
    row: AssignmentStudentRow,
    private readonly assignment: AssignmentRecord,
  ) {
    this.#known = row;
    this.thread = new AssignmentThread(assignment.id);
    this.#draft = [get(userStore).user_id, assignment.id, row.user_id].join(" ");
    this.#takeUp(get(gradingDrafts)[this.#draft] ?? {});
  }

  #takeUp({ marks, remark, attachments, comment = "" }: GradingDraft): void {
    this.#typed = remark;
    this.#attached = attachments;
    this.#hasNewRemark = Boolean(remark || attachments);
    this.#comment = comment;
    if (marks?.replaced.includes(marksOf(this.row.earned_score)))
      return this.giveMarks(marks.given);
    if (marks) this.#keep({ marks: undefined });
    if (this.#hasNewRemark) void this.save();
  }

  #keep(fields: GradingDraft): void {
    gradingDrafts.update((all) => {
      const draft = { ...all[this.#draft], ...fields };
      const isEmpty = Object.values(draft).every((field) => !field);
      return { ...all, [this.#draft]: isEmpty ? undefined : draft };
    });
  }

  update(row: AssignmentStudentRow): this {
    this.#known = row;
    return this;
  }

  loadAssignmentPosts(): Promise<void> {
    return this.thread.refresh(this.row.user_id);
  }

  giveMarks(earned_score: number): void {
    if (earned_score > this.assignment.total_score) {
      showToast(getLang("obtained_marks_greater_than_total"));
      return;
    }
    if (this.isReturned && earned_score !== Number(this.earned_score)) this.score_change = true;
    const { replaced = [] } = get(gradingDrafts)[this.#draft]?.marks ?? {};
    const marks = { given: earned_score, replaced: [...replaced, marksOf(this.row.earned_score)] };
    this.#keep({ marks });
    const { full_name, profile_image } = get(userStore);
    this.#given = {
      ...this.#given,
      earned_score,
      scored_by_name: full_name,
      scored_by_profile_image: profile_image,
    };
    this.#hasNewMarks = true;
    void this.save();
  }

  /** The remark as the teacher reads and writes it. */
  get teacherFeedback(): string {
    return this.#typed ?? this.#remark?.text ?? "";
  }
  set teacherFeedback(text: string) {
    this.#typed = text;
    this.#keep({ remark: text });
  }

  /** What is said to the learner beside the remark. */
  get comment(): string {
    return this.#comment;
  }
  set comment(text: string) {
    this.#comment = text;
    this.#keep({ comment: text });
  }

  /** The newest first. */
  get attachedModules(): Attachment[] {
    return this.#attached ?? attachedAddresses(this.#remark?.attachments).map(attachmentAt);
  }
  set attachedModules(attachments: Attachment[]) {
    this.#attached = attachments;
    this.#keep({ attachments });
    this.#saveRemark();
  }

  /** Nobody takes a remark back by emptying its field: the text that the server has is there again. */
  leaveRemark(): void {
    this.#typed ||= undefined;
    if (this.#typed !== undefined && this.#typed !== this.#remark?.text) this.#saveRemark();
    else this.#keep({ remark: undefined });
  }

  #saveRemark(): void {
    this.#hasNewRemark = true;
    void this.save();
  }

  /**
   * Sends what the server lacks, and says whether it has everything then. One thing goes after the
   * other: of two marks the last one has to stay, and a second remark changes the first.
   */
  save(isAgain = false): Promise<boolean> {
    return (this.#saved = this.#saved.then(async () => {
      this.isWaiting = false;
      const manner = { isAuthorHere: this.#isAuthorHere, isAgain };
      if (this.#hasNewMarks) await this.#sendMarks(manner);
      if (this.#hasNewRemark) await this.#sendRemark(manner);
      return !this.#hasNewMarks && !this.#hasNewRemark;
    }));
  }

  async #sendMarks(manner: Manner): Promise<void> {
    const { id: assignment_id, class_id, total_score } = this.assignment;
    const { user_id, earned_score } = this.row;
    const score = Number(earned_score);
    this.#isSaving = true;
    const fields = { assignment_id, user_id, score, total_score, class_id };
    const { reply, isLost } = await attempt("score_assignment", fields, manner);
    this.#isSaving = false;
    this.isWaiting ||= isLost;
    if (!reply) return;
    const given = Number(this.row.earned_score);
    this.#hasNewMarks = given !== score;
    this.#keep({ marks: this.#hasNewMarks ? { given, replaced: [score] } : undefined });
  }

  async #sendRemark(manner: Manner): Promise<void> {
    const { thread } = this;
    if (!thread.value || thread.hasFailed || this.#isRemarkLost) {
      const posts = await thread.lookAgain(this.row.user_id).catch(console.warn);
      if (!posts) {
        // Nobody knows whether there is a remark already.
        this.isWaiting = true;
        return;
      }
    }
    const remark = this.#remark;
    const fields = {
      text: this.teacherFeedback || remark?.text || "",
      assignment_id: this.assignment.id,
      attachments: this.attachedModules.map(({ url }) => url),
    };
    this.#hasNewRemark = false;
    if (!remark && !fields.text && !fields.attachments.length) return;
    const receiver_id = this.row.user_id;
    const first = { ...fields, is_submission: 0, is_remark: 1, receiver_id } as const;
    const { reply, isLost } = remark
      ? await attempt("update_assignment_post", { ...fields, post_id: remark.id }, manner)
      : await attempt("create_assignment_post", first, manner);
    this.#isRemarkLost = isLost;
    this.isWaiting ||= isLost;
    if (!reply) {
      this.#hasNewRemark = true;
      return;
    }
    // More may have been typed and attached meanwhile.
    if (this.teacherFeedback === fields.text) this.#keep({ remark: undefined });
    if (!this.#hasNewRemark) this.#keep({ attachments: undefined });
    await this.loadAssignmentPosts();
  }

  /** Says whether the server has them. */
  async saveRubricGrading(entries: RubricUserEntry[]): Promise<boolean> {
    const rubric_user_data = JSON.stringify(entries);
    const isSaved = await send("update_rubric_user_score", {
      user_id: this.row.user_id,
      assignment_id: this.assignment.id,
      earned_score: Number(rubricMark(entries)),
      rubric_user_data,
    });
    if (isSaved) this.#given = { ...this.#given, rubric_earned_score: rubric_user_data };
    return Boolean(isSaved);
  }

  /** A comment that doesn't arrive is there again, before whatever was typed since. */
  async postComment(): Promise<void> {
    const text = this.comment;
    if (!text) return;
    this.comment = "";
    this.#posting = text;
    const isPosted = await this.thread.write({
      text,
      assignment_id: this.assignment.id,
      is_submission: 0,
      attachments: [],
      is_remark: 0,
      receiver_id: this.row.user_id,
    });
    this.#posting = "";
    this.comment = joinTexts(isPosted ? "" : text, this.comment);
    if (isPosted) await this.loadAssignmentPosts();
  }

  /** Whoever closes the window before a comment is there finds it in its field again. */
  putAside(): void {
    if (this.#posting) this.#keep({ comment: joinTexts(this.#posting, this.#comment) });
  }

  /** The work was given back. */
  finish(): void {
    this.#known = { ...this.#known, assignment_status: COMPLETED };
    this.isChecked = false;
    this.score_change = false;
  }
}
