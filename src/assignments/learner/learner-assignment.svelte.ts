import { callWebAPI, replyOf } from "../../core/server/api";
import { EnumAssignmentStatus } from "../../core/enums";
import { getLang } from "../../core/language";
import type { Id } from "../../core/records";
import { showToast } from "../../core/toast";
import { latest } from "../../core/values/latest";
import { hasCome } from "../../core/values/time";
import { AssignmentThread } from "../thread.svelte";
import { draftFor } from "./draft.svelte";
import type { LearnerAssignmentRecord } from "./record";

/** An assignment that a learner has open. */
export class LearnerAssignment {
  record = $state.raw<LearnerAssignmentRecord>();
  /** The server knows no such assignment. */
  isMissing = $state(false);
  isSending = $state(false);
  readonly thread: AssignmentThread;
  readonly draft;

  readonly isPastDue = $derived.by(() => {
    // Looked at again whenever something has come from the server.
    void this.thread.posts;
    return hasCome(this.record?.due_date);
  });

  readonly #newest = latest(() =>
    replyOf(callWebAPI("learner_assignments_detail", { assignment_id: this.id, is_custom: false })),
  );

  constructor(readonly id: Id) {
    this.thread = new AssignmentThread(id);
    this.draft = draftFor(id);
  }

  async loadLearnerAssignment(): Promise<void> {
    const reply = await this.#newest();
    if (!reply) return;
    if (reply.error_code !== 0) {
      showToast(getLang("system_error"));
      return;
    }
    this.record = reply.data[0];
    this.isMissing = !this.record;
    await this.#loadLearnerPosts();
  }

  async #loadLearnerPosts() {
    if (!this.record) return;
    await this.thread.load(this.record.author_id);
    this.draft.compare(this.thread.posts);
  }

  /** Hands in all that is typed and attached, or asks what is typed. */
  async sendLearnerPost(is_submission: 0 | 1): Promise<void> {
    if (!this.record) return;
    const { assignment_id, author_id } = this.record;
    const { text, attachments } = this.draft.send(is_submission, this.thread.posts);
    this.isSending = true;
    const isAccepted = await this.thread.write({
      text,
      assignment_id,
      is_submission,
      attachments,
      is_remark: 0,
      receiver_id: author_id,
    });
    this.isSending = false;
    if (isAccepted !== undefined) this.draft.settle(isAccepted);
    if (!isAccepted) return;
    if (!is_submission) return this.#loadLearnerPosts();

    this.record = { ...this.record, assignment_status: EnumAssignmentStatus.SUBMITTED };
    showToast(getLang("assignment_submission_success"), true);
    await this.loadLearnerAssignment();
  }
}
