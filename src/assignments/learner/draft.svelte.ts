import { fromStore, get } from "svelte/store";
import type { Attachment, Id } from "../../core/records";
import { type AssignmentDraft, assignmentDrafts, userStore } from "../../core/stores";
import { attachedAddresses } from "../attachments";
import type { AssignmentPost } from "../posts";

const EMPTY: AssignmentDraft = { text: "", attachments: [] };

/**
 * What a learner has typed and attached for an assignment. It stays on the device until the server
 * has it, whatever becomes of the page, the connection or the session meanwhile.
 */
class Draft {
  /** Files that could not be uploaded. They last until the program is closed. */
  unsent = $state.raw<File[]>([]);
  /** How many are on their way there: work is handed in with all of them. */
  sending = $state(0);
  /** The draft itself is: until then nobody can send what is left of it. */
  isSending = $state(false);
  /** Set by the page that is open, which may not be the one that has sent it. */
  onarrival?: (is_submission: 0 | 1) => void;

  readonly #all = fromStore(assignmentDrafts);

  constructor(
    private readonly key: string,
    private readonly user_id: string,
  ) {}

  get #kept(): AssignmentDraft {
    return this.#all.current[this.key] ?? EMPTY;
  }

  #keep(fields: Partial<AssignmentDraft>) {
    const draft = { ...this.#kept, ...fields };
    const isEmpty = !draft.text && !draft.attachments.length && !draft.sent;
    assignmentDrafts.update((all) => ({ ...all, [this.key]: isEmpty ? undefined : draft }));
  }

  get text(): string {
    return this.#kept.text;
  }
  set text(text: string) {
    this.#keep({ text });
  }

  /** The newest first. */
  get attachments(): Attachment[] {
    return this.#kept.attachments;
  }
  set attachments(attachments: Attachment[]) {
    this.#keep({ attachments });
  }

  /** Notes what is on its way to the server. A comment leaves the attachments here. */
  send(is_submission: 0 | 1, posts: AssignmentPost[] | undefined) {
    const attachments = is_submission ? this.attachments.map(({ url }) => url) : [];
    const sent = { text: this.text, attachments, is_submission, copies: 0 };
    this.#keep({ sent: { ...sent, copies: this.#copiesOf(sent, posts) } });
    return sent;
  }

  /** The server has it, perhaps for long: it is no draft any more, unlike what came since. */
  settle() {
    const { text, attachments, sent } = this.#kept;
    if (!sent) return;
    this.#keep({
      text: text === sent.text ? "" : text,
      attachments: attachments.filter(({ url }) => !sent.attachments.includes(url)),
      sent: undefined,
    });
    this.onarrival?.(sent.is_submission);
  }

  /**
   * A post may reach the server although no reply came, also when the page has been left since: it is
   * no draft any more when the posts have one more like it.
   */
  compare(posts: AssignmentPost[] | undefined) {
    const { sent } = this.#kept;
    if (sent && this.#copiesOf(sent, posts) > sent.copies) this.settle();
  }

  #copiesOf(
    { text, attachments, is_submission }: Omit<NonNullable<AssignmentDraft["sent"]>, "copies">,
    posts: AssignmentPost[] = [],
  ): number {
    return posts.filter(
      (post) =>
        String(post.sender_id) === this.user_id &&
        post.is_submission === is_submission &&
        (post.text ?? "") === text &&
        attachedAddresses(post.attachments).join("\n") === attachments.join("\n"),
    ).length;
  }
}

const drafts: Record<string, Draft> = {};

/** The signed-in learner's draft for an assignment. */
export function draftFor(assignment_id: Id): Draft {
  const user_id = String(get(userStore).user_id);
  const key = `${user_id} ${assignment_id}`;
  return (drafts[key] ??= new Draft(key, user_id));
}
