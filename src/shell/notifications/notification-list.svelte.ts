import { get } from "svelte/store";
import { getLang } from "../../core/language";
import { callWebAPI, type ReplyTo, type Sent } from "../../core/server/api";
import { isAnsweredHere } from "../../core/server/offline";
import { showToast } from "../../core/toast";
import { newestBy } from "../../core/values/lists";
import { LoadState } from "../../ui/loadable.svelte";
import type { NotificationRow } from "./notifications";

/** Of what goes out by itself a refusal is told, but a lost line passes in silence. */
async function request<Name extends "notifications" | "read_notifications">(
  name: Name,
  fields: Sent<Name>,
  isPressed = false,
): Promise<ReplyTo<Name> | undefined> {
  // This device knows of none, which doesn't mean that there are none.
  if (get(isAnsweredHere)) return;
  const sent = { ...fields, isPressed };
  const reply = await callWebAPI<"notifications" | "read_notifications">(name, sent).catch(
    () => void (isPressed && showToast(getLang("unable_to_connect"))),
  );
  if (!reply || reply.error_code >= 0) return reply as ReplyTo<Name> | undefined;
  showToast(getLang("system_error"));
}

/** The notifications that have been asked for, page by page. */
export class NotificationList extends LoadState {
  #pages = $state.raw<NotificationRow[][]>([]);
  #totalPages = $state(1);

  readonly isThere = $derived(this.#pages.length > 0);
  /** Another page is on its way, not what is here already. */
  isGrowing = $state(false);
  hasMore = $derived(this.#pages.length < this.#totalPages);

  /** News push older ones to the next page: each is there once, as it was told last. */
  #rows = $derived(newestBy("users_notification_id", this.#pages.flat()));
  #unread = $derived(this.#rows.filter((row) => !row.is_read));
  unreadCount = $derived(this.#unread.length);
  cards = $derived([...this.#unread, ...this.#rows.filter((row) => row.is_read)]);

  /** What a page keeps of it that is left and found again. */
  get state() {
    return { pages: this.#pages, totalPages: this.#totalPages };
  }
  set state({ pages, totalPages }) {
    this.#pages = pages;
    this.#totalPages = totalPages;
  }

  /** Asks for the last page that is here; the others stay as they are. */
  refresh(): Promise<void> {
    return this.#load([Math.max(1, this.#pages.length)]);
  }

  /** Asks for all that is here, for somebody who was elsewhere. */
  renew(isPressed = false): Promise<void> {
    const numbers = Array.from({ length: this.#pages.length || 1 }, (_, index) => index + 1);
    return this.#load(numbers, isPressed);
  }

  async showMore(): Promise<void> {
    this.isGrowing = true;
    await this.#load([this.#pages.length + 1], true);
    this.isGrowing = false;
  }

  #load(numbers: number[], isPressed = false): Promise<void> {
    return this.ask(
      async () => {
        const asked = numbers.map((page) => request("notifications", { page }, isPressed));
        const replies = (await Promise.all(asked)).filter((reply) => reply !== undefined);
        return replies.length === numbers.length ? replies : undefined;
      },
      (replies) => {
        const pages = [...this.#pages];
        replies.forEach(({ data }, index) => (pages[numbers[index] - 1] = data?.result ?? []));
        this.#pages = pages;
        this.#totalPages = replies.at(-1)!.data?.total_pages ?? 1;
      },
    );
  }

  async markRead(id: number): Promise<void> {
    const ids = { users_notification_ids: String(id) };
    if (!(await request("read_notifications", ids))) return;
    this.#pages = this.#pages.map((rows) =>
      rows.map((row) => (row.users_notification_id === id ? { ...row, is_read: 1 } : row)),
    );
    await this.refresh();
  }
}
