import { get } from "svelte/store";
import { updateRememberStore } from "../core/session/credentials";
import {
  isAmbrelVellInstance,
  isGLX,
  isOnHalvexHost,
  isTollanInstance,
  isTourGuideAvailable,
} from "../core/editions";
import { isLearning, MigrationTypeE, worksInEnglish } from "../core/enums";
import { isAnsweredHere } from "../core/server/offline";
import { getLang, type TextKey, workInEnglish } from "../core/language";
import type { ApiReply, Id, UserSession } from "../core/records";
import { navigate } from "../core/router";
import { Enum_Routs } from "../core/routes";
import { forgetGoogleIdentity } from "../core/session/google-identity";
import { isHalvexApp, isQmApp } from "../core/settings";
import { nomenclatureStore, rememberstore, setUserStore, userStore } from "../core/stores";
import { configStore } from "../core/tenant";
import { showToast } from "../core/toast";
import { isSameId } from "../core/values/same-id";
import { setPushNotification } from "../offline/mode/app-mode";
import { applyOwnTenant } from "../tenants/apply-tenant";
import { getUserTourInfo } from "../tours/tours";
import { handOver, refusalOf } from "./hand-over";
import { leaveStep, saveGenericGrade, savePersonalInfo } from "./profile-steps";

/** What the caller of a sign-in adds to it. */
export type SignInOptions = {
  /** What was typed, for "Remember password". */
  typed?: { email: string; password: string };
  /** A new account signed in with an identity of Google's, not with a password. */
  isSocialLogin?: boolean;
  /** Takes over when the user is about to move to another class or campus. */
  onMigration?(user: UserSession): void;
  /** The user belongs to another institution, and has been told so. */
  onRefused?(): void;
  /** Called before the session is stored; the caller then opens the first page itself. */
  onDone?(user: UserSession): void;
  /** On the partner brand's hosts, in place of the pages that ask a new user for a profile. */
  onSignedUp?(): Promise<unknown>;
};

/** How one way into the program differs from the others in what follows the server's reply. */
type Road = {
  /** The text key of the answer to a failed reply; without one the caller has spoken already. */
  failure?: TextKey;
  /** Codes above 0 are failures, too. */
  isStrict?: boolean;
  /** The server tells of a move that is still to be made. */
  tellsOfMoves?: boolean;
  /** An institution that keeps to itself refuses the users of others. */
  isGuarded?: boolean;
  /** The typed password may be remembered, and the host may not serve the role. */
  hasPassword?: boolean;
  hasTours?: boolean;
  /** What is stored of the reply. */
  session(user: UserSession, options: SignInOptions): UserSession;
  /** Leaves the sign-in page; true when a wrong clock forbids it. */
  leave(user: UserSession, options: SignInOptions): Promise<boolean | void> | void;
};

const identity = {
  isGuarded: true,
  hasTours: true,
  session: (user) => ({ ...user, isB2CUser: isGLX() ? 0 : 1, isSocialLogin: true }),
  leave: openProfileOrHome,
} satisfies Road;

const signUp = {
  failure: "invalid_username_password",
  session: asNewUser,
  leave: openProfile,
} satisfies Road;

export const roads = {
  password: {
    isGuarded: true,
    hasPassword: true,
    hasTours: true,
    session: (user) => user,
    leave: (user) => handOver(user),
  },
  autoLogin: { ...identity, tellsOfMoves: true },
  otpUserLogin: {
    ...identity,
    isStrict: true,
    // Google would name the owner of the phone's account, and end this session with the next start.
    session: (user) => ({ ...identity.session(user), isSocialLogin: false }),
  },
  autoLoginAfterSignup: signUp,
  SignupOtpNextProcess: signUp,
} satisfies Record<string, Road>;

/** Whether the user's class or campus is about to change. */
export const isMoving = ({ migration_type }: UserSession) =>
  (migration_type || MigrationTypeE.None) !== MigrationTypeE.None;

/**
 * Makes the server's reply to a sign-in the session of this device and opens the user's first
 * page. Resolves with true when a wrong clock keeps the user on the sign-in page.
 */
export async function completeSignIn(
  { error_code, data: user }: ApiReply<UserSession>,
  road: Road,
  options: SignInOptions = {},
): Promise<boolean> {
  if (error_code < 0 || (road.isStrict && error_code !== 0)) {
    if (road.failure) showToast(getLang(road.failure));
    return false;
  }
  if (road.tellsOfMoves && isMoving(user) && options.onMigration) {
    options.onMigration(user);
    return false;
  }
  if (road.hasPassword) {
    const refusal = refusalOf(user);
    if (refusal) {
      showToast(getLang(refusal));
      return false;
    }
    remember(options);
  }
  // The look-up before the sign-in may have had no answer; the pages ahead go by the institution.
  if (!get(configStore).config.length) await applyOwnTenant();
  if (road.isGuarded && isUserInDifferentInstitution(user.institution_id)) {
    forgetGoogleIdentity();
    if (location.hash) navigate(location.pathname + location.search, { replace: true });
    options.onRefused?.();
    return false;
  }
  if (road.hasPassword && String(user.school_family_id) === "1") addNomenclatureToStore();

  // Nobody waits for this one: whoever has signed out meanwhile is not signed in again.
  if (options.onDone && !isSameId(get(userStore).user_id, user.user_id)) return false;
  options.onDone?.(user);
  if (worksInEnglish(user.active_role)) await workInEnglish();
  setUserStore(road.session(user, options));
  const seesTours = !get(isAnsweredHere) && isLearning(user.active_role) && isTourGuideAvailable();
  if (road.hasTours && seesTours) await getUserTourInfo();
  return (await road.leave(user, options)) === true;
}

/** The sign-in with a code that was sent to a phone. */
export const otpUserLogin = (reply: ApiReply<UserSession>) =>
  completeSignIn(reply, roads.otpUserLogin);

function remember({ typed }: SignInOptions): void {
  if (!typed || !get(rememberstore).is_remember) return;
  updateRememberStore(typed).catch(() => console.warn("The password could not be remembered."));
}

const PARTNER_BRAND = "500016";
const TEST_PREPARATION = "563";

/** Tells a user of another institution so; four built-in institutions share the first id. */
export function isUserInDifferentInstitution(institution_id: Id | undefined): boolean {
  const own = String(get(configStore).config[0]?.id);
  const isPartnerBrand = own === PARTNER_BRAND && (isHalvexApp || isOnHalvexHost());
  if (own === String(institution_id) || !(isPartnerBrand || own === TEST_PREPARATION)) return false;
  const key = "is_user_different_institution_id";
  showToast(getLang(isPartnerBrand ? `${key}_for_halvex` : key));
  return true;
}

/** The school family that calls its learners teachers. */
export function addNomenclatureToStore(): void {
  nomenclatureStore.set({ nomenclature: '{"is_custom_nomenclature": 1}' });
}

function asNewUser(user: UserSession, { isSocialLogin = false }: SignInOptions): UserSession {
  const isOpen = get(configStore).config[0]?.is_b2c_enabled || isQmApp;
  return isOpen && isLearning(user.active_role) ? { ...user, isB2CUser: 1, isSocialLogin } : user;
}

async function openProfile(_user: UserSession, { onSignedUp }: SignInOptions): Promise<void> {
  if (isAmbrelVellInstance()) leaveStep(Enum_Routs.AMBREL_VELL_SIGNUP_INFO.link);
  else if (onSignedUp && isOnHalvexHost()) await answerUnasked(onSignedUp);
  else leaveStep(Enum_Routs.SIGNUP_INFO.link);
}

/** Whoever is signed in cannot sign up again: what could not be saved is asked for after all. */
async function answerUnasked(save: () => Promise<unknown>): Promise<void> {
  await save();
  const { profile_completion_step } = get(userStore);
  if ([1, 2].includes(Number(profile_completion_step))) leaveStep(Enum_Routs.SIGNUP_INFO.link);
}

async function openProfileOrHome(user: UserSession, { onDone }: SignInOptions): Promise<void> {
  if (!onDone) setPushNotification();
  const step = Number(user.profile_completion_step);
  if (step !== 1 && step !== 2) {
    if (!onDone) leaveStep(Enum_Routs.LEARNER_DASHBOARD.link);
  } else if (isAmbrelVellInstance()) {
    leaveStep(Enum_Routs.AMBREL_VELL_SIGNUP_INFO.link);
  } else if (isOnHalvexHost()) {
    await answerUnasked(() => savePersonalInfo({ full_name: user.full_name }));
  } else if (step === 2 && isTollanInstance()) {
    await answerUnasked(saveGenericGrade);
  } else {
    leaveStep(Enum_Routs.SIGNUP_INFO.link);
  }
}
