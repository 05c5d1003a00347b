import { get } from "svelte/store";
import type { ApiReply, Id, UserSession } from "../records";
import { isAnsweredHere, loadOfflineModules } from "./offline";
import { gateway } from "./gateway-state";
import { type ApiOperation, apis } from "./operations";
import { API_SERVICE } from "./service";
import type { ApiRequest, HeaderSet } from "./transport";

/**
 * What each operation sends and what its reply holds. Every feature adds the rows of its own
 * operations beside its code; callers, the demo school and the device's own answers are checked
 * against them.
 */
export interface Operations {
  loginMain: {
    /** `password` is the digest of what was typed. */
    sends: { username: string; password: string; institution_id?: Id };
    gives: UserSession;
  };
  upload: { sends: { file: File | File[] }; gives: { file_path: string } };
  /** Workbooks. */
  import_class: { sends: { file: File; institution_id: Id | undefined }; gives: unknown };
  import_user: { sends: { file: File; institution_id: Id | undefined }; gives: unknown };
}
export type OperationName = keyof Operations;

/** An operation's envelope; the row's `beside` are fields that it has beside `data`. */
export type ReplyTo<Name extends OperationName> = ApiReply<Operations[Name]["gives"]> &
  (Operations[Name] extends { beside: infer Fields } ? Fields : unknown);

/** Fields that steer a call, beside the operation's own. */
type CallControl = {
  /** To the server, even while the local database answers. */
  isForcedOnline?: boolean;
  isCache?: boolean;
  isMute?: boolean;
  /** Set by `send` and `attempt`, which tell what became of it. */
  isPressed?: boolean;
  /** Without it the page stays in sight also where the operation covers it with the loader. */
  showLoader?: boolean;
  onUploadProgress?: (percentage: number) => void;
  /** Replaces the whole header set of this call. */
  customHeader?: HeaderSet;
};

export type Sent<Name extends OperationName> = Operations[Name]["sends"];
export type Fields<Name extends OperationName> = Sent<Name> & CallControl;

/** What follows the name; an operation without required fields can do without any. */
export type CallArguments<Name extends OperationName> =
  Partial<Sent<Name>> extends Sent<Name> ? [fields?: Fields<Name>] : [fields: Fields<Name>];

type Mandatory<Fields> = {
  [Name in keyof Fields]-?: object extends Pick<Fields, Name> ? never : Name;
}[keyof Fields];

/** A row that misnames its operation, or leaves out a field that is required, doesn't compile. */
export const operations: {
  [Name in OperationName]: ApiOperation & { required: Mandatory<Sent<Name>>[] };
} = apis;

let isByItself = false;

/**
 * For what the program asks or tells without anybody's press. Where the session is over, that takes nobody
 * from what they are typing: the next press leads to the sign-in. Counts for calls that begin at once.
 */
export function byItself<Result>(start: () => Result): Result {
  isByItself = true;
  try {
    return start();
  } finally {
    isByItself = false;
  }
}

/**
 * The one way to a named server operation. Resolves with the server's envelope whatever its
 * `error_code`; rejects when no reply came, which the user has been told by then, and when the
 * caller forgot a required field. Pages read through `ask` and change through `send`.
 */
export async function callWebAPI<Name extends OperationName>(
  name: Name,
  ...[fields]: CallArguments<Name>
): Promise<ReplyTo<Name>> {
  const {
    customHeader,
    isPressed = false,
    showLoader = true,
    onUploadProgress,
    ...params
  }: CallControl & Record<string, unknown> = { ...fields };
  const operation: ApiOperation = operations[name];
  const missing =
    operation.validateParams && operation.required.find((field) => !Object.hasOwn(params, field));
  if (missing) {
    const message = `Given params of the API "${name}" don't have the required param "${missing}"`;
    console.error(name, Object.keys(params));
    console.error(message);
    throw new Error(message);
  }

  const header = customHeader ?? { ...gateway.header, ...operation.header };
  // Without a token, whoever wants it has just signed out.
  const isWanted = !isByItself && (!operation.isAuthentication || Boolean(header.Authorization));
  const isMute = operation.isMute || params.isMute === true;
  const request: ApiRequest = {
    type: operation.type,
    api: operation.api,
    params,
    header: operation.isAuthentication ? header : { language: gateway.system_language },
    isCache: operation.isCache || params.isCache === true,
    isLoader: operation.isLoader && showLoader,
    isCms: operation.isCms,
    isMute,
    isImportant: operation.isImportant,
    isPressed,
    isAwaited: isWanted && (isPressed || !isMute),
    onUploadProgress,
  };

  const isOffline = get(isAnsweredHere);
  if (!isOffline || params.isForcedOnline)
    return API_SERVICE.request(request) as Promise<ReplyTo<Name>>;

  if (gateway.user_data) params.user_data = gateway.user_data;
  const { offlineAPIHandler } = await loadOfflineModules();
  return offlineAPIHandler(request) as Promise<ReplyTo<Name>>;
}

/** The full address of an operation, for content that calls it by itself. */
export function getAPIPath(name: keyof typeof apis): string {
  return API_SERVICE.base_url + apis[name].api;
}
