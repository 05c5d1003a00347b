import { derived, get, readonly, writable } from "svelte/store";
import { above, type OfflineModules } from "../above";
import { OFFLINE_TOKEN } from "../constants";
import { host } from "../host/host";
import { updateInternetStore, updateOfflineStore, userStore } from "../stores";
import { checkInternet, onceSendable } from "./connectivity";
import { gateway } from "./gateway-state";
import { whoAnswers } from "./who-answers";

/** Who answers whoever works here now, reckoned by `whoAnswers` from what is known of this machine. */

const serverAnswers = writable(true);
const dataIsHere = writable(false);

/** Whether the school's server answers, as far as anybody knows. */
export const hasServer = readonly(serverAnswers);

const answering = derived(
  [serverAnswers, dataIsHere, userStore],
  ([hasServer, hasData, { active_role: role }]) =>
    // A store may be read before the machine is known.
    whoAnswers({ machine: host ?? {}, role, hasServer, hasData }),
);

/** The device answers in the server's place: what only the server can do is gone. */
export const isAnsweredHere = derived(answering, ({ isAnsweredHere }) => isAnsweredHere);
/** People work with what is kept here, whoever answers: menus lead to it, and it opens first. */
export const usesDeviceData = derived(answering, ({ usesDeviceData }) => usesDeviceData);
/** There is neither a server nor anything here for the learner who has this phone. */
export const isStranded = derived(answering, ({ isStranded }) => isStranded);

/** Tells what is kept here: see `Situation`. */
export const noteData = (isHere: boolean) => dataIsHere.set(isHere);

let isAwaited = false;

/** Tells whether the server answers. Once it does not, the device does until it is back. */
export function noteServer(answers: boolean): void {
  const isBack = answers && !get(serverAnswers);
  serverAnswers.set(answers);
  // Phones sign in anew by themselves.
  if (isBack && host?.shell) void introduceUser();
  if (answers || isAwaited) return;
  isAwaited = true;
  onceSendable(() => {
    isAwaited = false;
    noteServer(true);
  }, Date.now());
}

/**
 * The server doesn't know a session that began without it, nor does that know all that the server says of
 * its user. Resolves when that is made up for, or can't be yet.
 */
export async function introduceUser(): Promise<void> {
  if (get(userStore).auth_token !== OFFLINE_TOKEN) return;
  await above.replaceToken?.(gateway.header.Authorization, false).catch(console.error);
}

/**
 * Asks whether the server answers, and notes it: a connection may lead nowhere, which no machine says
 * by itself.
 */
export async function findServer(): Promise<boolean> {
  const isThere = await checkInternet();
  noteServer(isThere);
  return isThere;
}

/** The same for whoever need not wait to hear again that it does not. */
export const isServerThere = async () => get(serverAnswers) && findServer();

/** A browser has nothing to go on with; in a classroom another server answers in any case. */
export const goesOnWithoutServer = () => Boolean(host.device) && !host.classroom;

/** What is stored of it follows. */
export function storeWhoAnswers(): () => void {
  return derived([answering, serverAnswers], (all) => all).subscribe(([state, answers]) => {
    const { isAnsweredHere, usesDeviceData } = state;
    updateOfflineStore({ offline_mode: isAnsweredHere });
    updateInternetStore({ offlineModeAllowed: usesDeviceData, internetStatus: answers });
  });
}

/** Known to some browsers only. */
type Connection = { effectiveType?: string; downlink?: number };
let lastTold = "";

/** The web view's own word, without asking anybody. What has changed is written to the console. */
export function isConnected(): boolean {
  const { effectiveType, downlink }: Connection = Reflect.get(navigator, "connection") ?? {};
  const state = `${effectiveType ?? "unknown"}, ${navigator.onLine ? "online" : "offline"}`;
  if (state !== lastTold) {
    lastTold = state;
    const speed = downlink === undefined ? "unknown" : `${downlink} Mbps`;
    console.log(`Connection: ${state}, downlink ${speed}`);
  }
  return navigator.onLine;
}

let offlineModules: Promise<OfflineModules> | undefined;

/** Loads them once; after a failure the next call tries again. */
export function loadOfflineModules(): Promise<OfflineModules> {
  offlineModules ??= askForOfflineModules().catch((error) => {
    offlineModules = undefined;
    throw error;
  });
  return offlineModules;
}

async function askForOfflineModules(): Promise<OfflineModules> {
  if (!above.loadOfflineModules) throw new Error("This build has no data to answer from.");
  return above.loadOfflineModules();
}
