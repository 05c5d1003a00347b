import { getLang } from "../../core/language";
import type { ApiReply } from "../../core/records";
import { callWebAPI, replyOf } from "../../core/server/api";
import { showToast } from "../../core/toast";
import { newestBy } from "../../core/values/lists";
import type { NotificationRow } from "./notifications";

/** Tells of a refusal; a lost line passes in silence. */
async function accepted<Data>(call: Promise<ApiReply<Data>>): Promise<ApiReply<Data> | undefined> {
  const reply = await replyOf(call);
  if (!reply || reply.error_code >= 0) return reply;
  showToast(getLang("system_error"));
}

/** The notifications that have been asked for, page by page. */
export class NotificationList {
  #pages = $state.raw<NotificationRow[][]>([]);
  #totalPages = $state(1);

  isLoading = $derived(this.#pages.length === 0);
  hasMore = $derived(this.#pages.length < this.#totalPages);

  /** News push older ones to the next page: each is there once, as it was told last. */
  #rows = $derived(newestBy("users_notification_id", this.#pages.flat()));
  #unread = $derived(this.#rows.filter((row) => !row.is_read));
  unreadCount = $derived(this.#unread.length);
  cards = $derived([...this.#unread, ...this.#rows.filter((row) => row.is_read)]);

  /** Asks for the last page that is here; the others stay as they are. */
  refresh(): Promise<void> {
    return this.#load(Math.max(1, this.#pages.length));
  }

  showMore(): Promise<void> {
    return this.#load(this.#pages.length + 1);
  }

  async #load(page: number): Promise<void> {
    const reply = await accepted(callWebAPI("notifications", { page }));
    if (!reply?.data?.result) return;
    const pages = [...this.#pages];
    pages[page - 1] = reply.data.result;
    this.#pages = pages;
    this.#totalPages = reply.data.total_pages;
  }

  async markRead(id: number): Promise<void> {
    const ids = { users_notification_ids: String(id) };
    if (!(await accepted(callWebAPI("read_notifications", ids)))) return;
    this.#pages = this.#pages.map((rows) =>
      rows.map((row) => (row.users_notification_id === id ? { ...row, is_read: 1 } : row)),
    );
    await this.refresh();
  }
}
