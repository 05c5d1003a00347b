import { above } from "../above";
import { apis, type OperationName } from "./operations";
import { type ApiRequest, API_SERVICE, type HeaderSet } from "./service";
import { gateway } from "./gateway-state";
import type { ApiReply } from "../records";

/** Fields that steer a call, beside the operation's own. */
type CallControl = {
  /** To the server, even while the local database answers. */
  isForcedOnline?: boolean;
  isCache?: boolean;
  isMute?: boolean;
  /** Replaces the whole header set of this call. */
  customHeader?: HeaderSet;
};
export type CallParameters = Record<string, unknown> & CallControl;

/**
 * The one way to a named server operation. Resolves with the server's envelope whatever its
 * `error_code`; rejects when no reply came, which the user has been told by then, and when the
 * caller forgot a required field. `replyOf` is for callers that need not know why.
 */
export async function callWebAPI<Data = unknown>(
  name: OperationName,
  parameters: CallParameters = {},
  showLoader?: boolean,
  onUploadProgress?: (percentage: number) => void,
): Promise<ApiReply<Data>> {
  if (!Object.hasOwn(apis, name)) {
    throw complaint(`The given API "${name}" is not available in the API list`);
  }
  const operation = apis[name];
  const missing =
    operation.validateParams && operation.required.find((key) => !(key in parameters));
  if (missing) {
    console.error(name, Object.keys(parameters));
    throw complaint(`Given params of the API "${name}" don't have the required param "${missing}"`);
  }

  const { customHeader } = parameters;
  delete parameters.customHeader;
  const header = customHeader ?? { ...gateway.header, ...operation.header };
  const request: ApiRequest = {
    type: operation.type,
    api: operation.api,
    params: parameters,
    header: operation.isAuthentication ? header : { language: gateway.system_language },
    isCache: operation.isCache || parameters.isCache === true,
    isLoader: operation.isLoader && showLoader !== false,
    isCms: operation.isCms,
    isMute: operation.isMute || parameters.isMute === true,
    isImportant: operation.isImportant,
    uploadProgressRequired: operation.uploadProgressRequired,
    onUploadProgress: (percentage) => onUploadProgress?.(percentage),
  };

  const isOffline = gateway.offline_mode && gateway.offlineModeAllowed;
  if (isOffline && !parameters.isForcedOnline) return answerOffline<Data>(request);
  return API_SERVICE.request<Data>(request);
}

function complaint(message: string): Error {
  console.error(message);
  return new Error(message);
}

function answerOffline<Data>(request: ApiRequest): Promise<ApiReply<Data>> {
  if (gateway.user_data) request.params.user_data = gateway.user_data;
  try {
    return above.offlineAPIHandler!(request) as Promise<ApiReply<Data>>;
  } catch {
    console.error("offlineAPIHandler not found");
    return Promise.resolve({ error_code: 0, data: [] as Data });
  }
}

/** The reply, or nothing when none came. */
export function replyOf<Data>(call: Promise<ApiReply<Data>>): Promise<ApiReply<Data> | undefined> {
  return call.catch(() => undefined);
}

/** The data of a reply that is no refusal; nothing when none came. */
export async function dataOf<Data>(call: Promise<ApiReply<Data>>): Promise<Data | undefined> {
  const reply = await replyOf(call);
  return reply && reply.error_code >= 0 ? reply.data : undefined;
}

/** The full address of an operation, for content that calls it by itself. */
export function getAPIPath(name: OperationName): string {
  return API_SERVICE.base_url + apis[name].api;
}
