import { get } from "svelte/store";
import { isAmbrelVellInstance, isGLX, isOnHalvexHost, isTollanInstance } from "../core/editions";
import { LoginTypeEnum } from "../core/enums";
import { host } from "../core/host/host";
import { getLang } from "../core/language";
import { session } from "../core/persist";
import type { ApiReply, Id, UserSession } from "../core/records";
import { navigate } from "../core/router";
import { Enum_Routs } from "../core/routes";
import { callWebAPI, type Sent } from "../core/server/api";
import { checkInternet } from "../core/server/connectivity";
import { sendForAnswer } from "../core/server/send.svelte";
import { forgetGoogleIdentity, keepGoogleIdentity } from "../core/session/google-identity";
import { inSameRole } from "../core/session/same-role";
import { returnToSignIn } from "../core/session/session";
import { GOOGLE, isHalvexApp } from "../core/settings";
import { userStore } from "../core/stores";
import { configStore } from "../core/tenant";
import { showToast } from "../core/toast";
import { isSameId } from "../core/values/same-id";
import { getName } from "../core/values/text";
import { uniqueId } from "../core/values/unique-id";
import { completeSignIn, isMoving, roads, type SignInOptions } from "./complete-sign-in";

/**
 * Signing in by the word of Google: in a browser by way of Google's own page, on a phone with the
 * account that it holds.
 */

type Identity = {
  email?: string;
  token: string;
  login_type: number;
  is_token_type?: 0;
  is_glx?: 1;
};
type InstitutionIdentity = Identity & { institution_id: Id };

declare module "../core/server/api" {
  interface Operations {
    google_login: { sends: InstitutionIdentity; gives: UserSession };
    social_sso_login: { sends: InstitutionIdentity; gives: UserSession };
  }
}

/**
 * The token that Google's page gave last. It is stored nowhere: whoever sits here next could sign in
 * with it.
 */
let returned = "";
/** What that page must give back: somebody else's link cannot. */
const STATE = "googleState";
/** The page from which Google was asked: whoever cancels there comes back to it. */
const ASKED_FROM = "googleAskedFrom";

/** The "Continue with Google" buttons. In a browser the sign-in goes on in `googleLogin`. */
export async function signInWithGoogle(options?: SignInOptions): Promise<void> {
  if (host.google) return void (await googleLoginforApp(options));
  if (!GOOGLE.clientId) {
    console.error("This deployment has no client id for Google's sign-in.");
    showToast(getLang("system_error"));
    return;
  }
  const state = uniqueId();
  session.setItem(STATE, state);
  session.setItem(ASKED_FROM, location.pathname + location.search);
  // Whoever wants to sign up may have an account already; a newcomer is led back from there.
  const { LOGIN, SIGNUP } = Enum_Routs;
  const page = location.pathname === SIGNUP.link ? LOGIN.link : location.pathname;
  const question = new URLSearchParams({
    client_id: GOOGLE.clientId,
    redirect_uri: location.origin + page,
    response_type: "token",
    scope: "email profile",
    state,
  });
  location.assign(`${GOOGLE.signIn}?${question}`);
}

/** Takes what Google's page has put into the address; returns whether somebody is named there. */
function takeReturn(): boolean {
  const { hash, pathname, search } = location;
  if (!hash) return false;
  // The token must not stay in the address, nor in the history.
  navigate(pathname + search, { replace: true });
  const said = new URLSearchParams(hash.slice(1).replaceAll("+", "%2B"));
  if (said.has("error")) {
    navigate(session.getItem(ASKED_FROM) ?? pathname, { replace: true });
    return false;
  }
  const state = session.getItem(STATE);
  if (GOOGLE.clientId && (!state || said.get("state") !== state)) return false;
  returned = said.get("access_token") ?? "";
  return returned !== "";
}

/** Who has signed in on Google's page; nothing for somebody it doesn't know, or when it is silent. */
async function askGoogle() {
  const token = returned;
  try {
    const reply = await fetch(GOOGLE.userInformation, {
      headers: { Authorization: `Bearer ${token}` },
    });
    if (!reply.ok) throw new Error(`Google answered ${reply.status}.`);
    const { email, given_name, family_name, is_signup_required } = await reply.json();
    if (is_signup_required) return;
    return { email, token, first_name: given_name, last_name: family_name };
  } catch (error) {
    console.error("Google did not tell who has signed in.", error);
    showToast(getLang("unable_to_connect"));
  }
}

/** Fills the sign-up's form after a return from Google's page. */
export const googleSignupFromRedirect = async () => (takeReturn() ? askGoogle() : undefined);

/** Signs in whoever comes back from Google's page. */
export async function googleLogin(options?: SignInOptions): Promise<void> {
  if (takeReturn()) await signInAgain(options);
}

/** Signs in the one whom Google named last. */
export async function signInAgain(options?: SignInOptions): Promise<void> {
  if (host.google) return void (await googleLoginforApp(options));
  const user = await askGoogle();
  if (!user) return;
  const { email, token } = user;
  const kind = { login_type: LoginTypeEnum.WebGoogle, is_token_type: 0 } as const;
  keepGoogleIdentity({ ...user, ...kind });
  await autoLogin(
    {
      token,
      ...kind,
      ...(!isForInstitution() && { email }),
      ...(isGLX() && { is_glx: 1 }),
    },
    options,
  );
  // Nobody but a newcomer needs it any more.
  if (location.pathname !== Enum_Routs.SIGNUP.link) forgetGoogleIdentity();
}

/**
 * Signs in with the account that the phone holds. With `onDone` nobody is asked, and only the user
 * of this session may come out of it. Resolves with false when no answer came.
 */
export async function googleLoginforApp(options: SignInOptions = {}): Promise<boolean> {
  const login_type = LoginTypeEnum.MobileAppGoogle;
  const account = await host.google?.signIn().catch((error) => {
    console.warn("The phone's Google account could not be used.", error);
  });
  if (account) {
    const { email, id_token: token } = account;
    const [first_name, last_name] = getName(account.display_name);
    keepGoogleIdentity({ email, token, login_type, first_name, last_name });
    return autoLogin({ email, token, login_type }, options);
  }
  if (options.onDone) {
    const { email, google_token: token } = get(userStore);
    if (token) return autoLogin({ email, token, login_type }, options);
    if (!(await checkInternet())) return false;
    returnToSignIn();
  }
  return true;
}

/** Editions whose server wants to know the institution. */
const isForInstitution = () => isAmbrelVellInstance() || isOnHalvexHost();

type SocialSignIn = "google_login" | "social_sso_login" | "login_external";
type Call = <Name extends SocialSignIn>(
  name: Name,
  fields: Sent<Name>,
) => Promise<ApiReply<UserSession> | undefined>;

/** Nobody has asked for anything. */
const quietly: Call = (name, fields) =>
  callWebAPI<SocialSignIn>(name, { ...fields, isMute: true }).catch(() => undefined);

function requestSession(identity: Identity, call: Call) {
  const institution = { institution_id: get(configStore).config[0]?.id ?? 0 };
  if (isTollanInstance()) return call("social_sso_login", { ...identity, ...institution });
  if (isForInstitution()) return call("google_login", { ...identity, ...institution });
  return call("login_external", {
    email: "",
    ...identity,
    ...(isHalvexApp && institution),
  });
}

/** Who has asked to come in last. */
let newcomer: Identity | undefined;

/** Whether the server has moved the newcomer of whom it said that a move is due. */
export async function isMoved(): Promise<boolean> {
  const reply = newcomer && (await requestSession(newcomer, quietly));
  if (!reply || reply.error_code < 0) throw new Error("Nobody knows whether the move is over.");
  return !isMoving(reply.data);
}

/**
 * Signs in with an outside identity, or leads a newcomer to the sign-up. Resolves with false when no
 * answer came.
 */
export async function autoLogin(identity: Identity, options: SignInOptions = {}): Promise<boolean> {
  newcomer = identity;
  const reply = await requestSession(identity, options.onDone ? quietly : sendForAnswer);
  if (!reply) return false;
  if (reply.error_code < 0) {
    options.onRefused?.();
    // Nobody has asked for it, and whoever works here is no newcomer.
    if (options.onDone) return true;
    if (isGLX()) showToast(reply.error_message);
    else navigate(Enum_Routs.SIGNUP.link);
    return true;
  }
  if (!options.onDone) {
    await completeSignIn(reply, roads.autoLogin, options);
    return true;
  }
  const { user_id } = get(userStore);
  // Whoever signs out meanwhile is not signed in again, and nobody but them may come out of it.
  if (!user_id) return true;
  if (!isSameId(reply.data.user_id, user_id)) {
    returnToSignIn();
    return true;
  }
  const session = await inSameRole(reply, true).catch(() => undefined);
  if (session) await completeSignIn(session, roads.autoLogin, options);
  return session !== undefined;
}
