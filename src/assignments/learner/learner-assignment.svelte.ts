import { EnumAssignmentStatus } from "../../core/enums";
import { getLang } from "../../core/language";
import type { Id } from "../../core/records";
import { showToast } from "../../core/toast";
import { hasCome } from "../../core/values/time";
import { askForRows } from "../../core/server/ask";
import { Loadable } from "../../ui/loadable.svelte";
import { AssignmentThread } from "../thread.svelte";
import { draftFor } from "./draft.svelte";

/** An assignment that a learner has open. */
export class LearnerAssignment {
  /** One row, or none when the server knows no such assignment. */
  readonly details = new Loadable(async () => {
    const fields = { assignment_id: this.id, is_custom: false };
    const rows = await askForRows("learner_assignments_detail", fields);
    if (rows?.length) void this.thread.refresh(rows[0].author_id);
    return rows;
  });
  readonly record = $derived(this.details.value?.[0]);
  readonly isMissing = $derived(this.details.value?.length === 0);
  readonly thread: AssignmentThread;
  readonly draft;

  readonly isPastDue = $derived.by(() => {
    // Looked at again whenever something has come from the server.
    void this.thread.value;
    return hasCome(this.record?.due_date);
  });

  constructor(readonly id: Id) {
    this.draft = draftFor(id);
    this.draft.onarrival = (is_submission) => this.#showPost(is_submission);
    this.thread = new AssignmentThread(id, (posts) => this.draft.compare(posts));
  }

  #showPost(is_submission: 0 | 1): void {
    const { record } = this;
    if (!record) return;
    if (!is_submission) return void this.thread.refresh(record.author_id);
    showToast(getLang("assignment_submission_success"), true);
    this.details.value = [{ ...record, assignment_status: EnumAssignmentStatus.SUBMITTED }];
    void this.details.refresh();
  }

  /** Hands in all that is typed and attached, or asks what is typed. */
  async sendLearnerPost(is_submission: 0 | 1): Promise<void> {
    const { record, draft } = this;
    if (!record || draft.isSending) return;
    const { assignment_id, author_id } = record;
    const { text, attachments } = draft.send(is_submission, this.thread.value);
    draft.isSending = true;
    const isThere = await this.thread.write({
      text,
      assignment_id,
      is_submission,
      attachments,
      is_remark: 0,
      receiver_id: author_id,
    });
    draft.isSending = false;
    if (isThere) draft.settle();
  }
}
