import { derived, writable } from "svelte/store";
import { above, type OfflineModules } from "../above";
import { EnumRoles, isLearning } from "../enums";
import { host } from "../host/host";
import { STARTS_WITH_DEVICE_DATA } from "../settings";
import {
  internetStore,
  offlineStore,
  updateInternetStore,
  updateOfflineStore,
  userStore,
} from "../stores";

/**
 * Are we offline? Pages ask one of two questions: whether the data of this device stands in for the
 * server (`deviceAnswers`), and whether there is a connection (`isConnected`).
 */

const answering = writable(STARTS_WITH_DEVICE_DATA);

/**
 * What only the server can do is gone then. A phone goes by its connection, and so do learners at a
 * desktop shell; for everybody else a shell always has its data.
 */
export const deviceAnswers = derived(
  [answering, offlineStore, userStore],
  ([isDevice, { offline_mode }, { active_role }]) =>
    host?.shell && active_role === EnumRoles.LEARNER ? Boolean(offline_mode) : isDevice,
);

/** Changes who answers; what the stores say of it follows. */
export function letDeviceAnswer(isDevice: boolean): void {
  // A school's computer keeps its data for whoever signs in next.
  answering.set(isDevice || STARTS_WITH_DEVICE_DATA);
  if (isDevice) loadOfflineModules().catch(console.error);
  setOfflineMode(isDevice);
  updateInternetStore({ offlineModeAllowed: isDevice, internetStatus: !isDevice });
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

// Where many people share a device, two things go their own way

/** The desktop shell has the server answer what is asked while there is a connection. */
export function setOfflineMode(offline_mode: boolean): void {
  updateOfflineStore({ offline_mode });
}
export const isAnsweredHere = derived(
  [deviceAnswers, offlineStore],
  ([isDevice, state]) => isDevice && Boolean(state.offline_mode),
);

/** Whoever has signed in to a campus's device is offered what is on it, also by menus. */
export const workWithDeviceData = () => updateInternetStore({ offlineModeAllowed: true });
/** Learners and teachers share a desktop shell with its administrator, and need both in turn. */
export const usesDeviceData = derived(
  [internetStore, offlineStore, userStore],
  ([{ offlineModeAllowed }, { offline_mode }, { active_role }]) =>
    Boolean(host?.shell && isLearning(active_role) ? offline_mode : offlineModeAllowed),
);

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
