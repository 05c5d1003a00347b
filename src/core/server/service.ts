import { get } from "svelte/store";
import { above } from "../above";
import { apis, MULTIPART } from "./operations";
import { findServer, goesOnWithoutServer, isConnected, isServerThere } from "./offline";
import { gateway } from "./gateway-state";
import { getLang } from "../language";
import type { ApiReply } from "../records";
import { path } from "../router";
import { CONTENT_API, LEARNING_API } from "../settings";
import { temporaryUserStore, userStore } from "../stores";
import { hushToasts, showToast } from "../toast";
import { type ApiRequest, type HeaderSet, RequestFailure, transmit } from "./transport";

const MEMCACHE_TTL = 240_000;
const MAX_CACHED_REPLIES = 300;
const LONGEST_CACHED_REPLY = 5000;
const QUIET_PERIOD = 1500;

/** With the path of the page that has asked. */
type Failed = ApiRequest & { page: string };

/** Whose session this is; new tokens don't change it. */
function currentSession(): string {
  const { user_id, active_role } = get(userStore);
  return get(temporaryUserStore).auth_token || `${user_id} ${active_role}`;
}

/** Says later whether the session is still the same: what belongs to one is nothing for the next. */
export function rememberSession(): () => boolean {
  const session = currentSession();
  return () => currentSession() === session;
}

function multipart(params: Record<string, unknown>): FormData {
  const form = new FormData();
  for (const [name, value] of Object.entries(params)) {
    if (value === undefined || value === null) continue;
    const isFileList = Array.isArray(value) && value[0] instanceof Blob;
    for (const part of isFileList ? value : [value]) {
      form.append(name, part instanceof Blob ? part : String(part));
    }
  }
  return form;
}

/**
 * What was refused for its token alone did nothing at the server: it goes out again with the next. Where
 * there is none, whoever waits for it has to sign in again.
 */
export async function sendSignedIn<Reply>(
  header: HeaderSet,
  send: (header: HeaderSet) => Promise<Reply>,
  isAwaited = true,
): Promise<Reply> {
  const isSameSession = rememberSession();
  const { Authorization } = header;
  try {
    return await send(header);
  } catch (failure) {
    const isRefused = (failure as RequestFailure).status === 401 && Authorization;
    if (!isRefused || !above.replaceToken) throw failure;
    if (!(await above.replaceToken(Authorization, isAwaited))) throw new RequestFailure();
    const next = gateway.header.Authorization;
    // Nobody's request goes out in the name of somebody else.
    if (!isSameSession() || next === Authorization) throw new RequestFailure(401, true);
    return send({ ...header, Authorization: next });
  }
}

/** Sends requests to the two back ends; failures of the transport are reported here alone. */
export class APIService {
  readonly base_url = LEARNING_API;
  readonly cms_base_url = CONTENT_API;
  /** Replies as JSON text, so that every reader gets a copy of its own. */
  private memcache = new Map<string, { time: number; value: string }>();
  private requests = new Set<AbortController>();
  /** How many of them cover the page with the loader. */
  private covering = 0;
  /** Failures are not toasted while this is set. */
  private tooManyErrors = false;
  private hasErrorPanel = false;

  constructor() {
    let owner = "";
    userStore.subscribe((user) => {
      const next = [user.user_id, user.active_role, user.institution_id].join();
      if (next !== owner) this.clearCache();
      owner = next;
    });
    temporaryUserStore.subscribe(() => this.clearCache());
  }

  async request<Data>(request: ApiRequest): Promise<ApiReply<Data>> {
    const { memcache } = this;
    const key = request.isCache ? `${request.api}|${JSON.stringify(request.params)}` : "";
    const cached = request.isCache && this.getCache(key);
    if (cached) return cached as ApiReply<Data>;

    if (request.isLoader) this.cover(1);
    const handle = new AbortController();
    this.requests.add(handle);
    const isSameSession = rememberSession();
    const page = get(path);
    try {
      const send = (header: HeaderSet) => this.send({ ...request, header }, handle.signal);
      const isRenewal = request.api === apis.refresh_token.api;
      const sent = isRenewal
        ? send(request.header)
        : sendSignedIn(request.header, send, request.isAwaited);
      const reply = (await sent) as ApiReply<Data> | undefined;
      // The welcome page of a public network answers every request, too.
      if (typeof reply?.error_code !== "number") throw new RequestFailure();
      // A reply that outlives its user's session is nothing for the next one.
      const isKept = request.isCache && reply.error_code === 0 && memcache === this.memcache;
      if (isKept) this.setCache(key, JSON.stringify(reply));
      return reply;
    } catch (failure) {
      if (isSameSession()) this.report({ ...request, page }, failure as RequestFailure);
      throw failure;
    } finally {
      this.requests.delete(handle);
      if (!isSameSession()) hushToasts();
      if (request.isLoader) this.cover(-1);
    }
  }

  /**
   * The entry page shows its loader while the body lacks a class. It stays until the last reply has
   * come that it waits for: what lies under it must not be pressed twice.
   */
  cover(change: 1 | -1): void {
    this.covering += change;
    document.body.classList.toggle("loaded", this.covering === 0);
  }

  private send(request: ApiRequest, signal: AbortSignal): Promise<unknown> {
    const { Content_Type: contentType = "application/json", ...headers } = request.header;
    const isForm = contentType === MULTIPART;
    const hasBody = request.type !== "get";
    // The browser itself names a form's boundary.
    if (hasBody && !isForm) headers["Content-Type"] = contentType;
    return transmit({
      method: request.type,
      url: (request.isCms ? this.cms_base_url : this.base_url) + request.api,
      headers,
      body: hasBody
        ? isForm
          ? multipart(request.params)
          : JSON.stringify(request.params)
        : undefined,
      signal,
      onUploadProgress: request.onUploadProgress,
      isLineDead: async () => !(await findServer()),
    });
  }

  private report(request: Failed, failure: RequestFailure): void {
    const hasSessionEnded = failure.status === 401 && (failure.isCancelled || !request.isAwaited);
    if (request.isMute || hasSessionEnded) return;
    const isUnanswered = !failure.status && !failure.isCancelled;
    if (isUnanswered && goesOnWithoutServer()) void this.goOnWithout(request, failure);
    else this.tell(request, failure);
  }

  /** Where no server answers, the device does, and nobody needs to hear of it. */
  private async goOnWithout(request: Failed, failure: RequestFailure): Promise<void> {
    if (await isServerThere()) this.tell(request, failure);
  }

  private tell(request: Failed, failure: RequestFailure): void {
    if (!this.tooManyErrors && !request.isPressed) {
      if (failure.status) showToast(getLang("server_not_available"));
      else if (!failure.isCancelled) {
        if (!isConnected()) return;
        showToast(getLang("unable_to_connect"));
      }
    }
    this.errorOccurred();
    // Its Retry creates the page anew: whoever has gone on meanwhile would lose what they have typed there.
    const isStillOpen = request.page === get(path);
    if (request.isImportant && isStillOpen && !this.hasErrorPanel) {
      this.hasErrorPanel = true;
      above.showErrorPanel?.(request);
    }
  }

  private errorOccurred(): void {
    this.tooManyErrors = true;
    setTimeout(() => (this.tooManyErrors = false), QUIET_PERIOD);
  }

  private getCache(key: string): ApiReply | undefined {
    const entry = this.memcache.get(key);
    if (!entry) return;
    if (Date.now() - entry.time <= MEMCACHE_TTL) return JSON.parse(entry.value);
    this.memcache.delete(key);
  }

  private setCache(key: string, value: string): void {
    if (value.length > LONGEST_CACHED_REPLY) return;
    this.memcache.set(key, { time: Date.now(), value });
    if (this.memcache.size > MAX_CACHED_REPLIES) {
      this.memcache.delete(this.memcache.keys().next().value!);
    }
  }

  clearCache(): void {
    this.memcache = new Map();
  }

  cancelRequests(): void {
    for (const handle of this.requests) handle.abort();
  }
}

export const API_SERVICE = new APIService();
