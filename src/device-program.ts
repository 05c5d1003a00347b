import type { SignInOptions } from "./auth/complete-sign-in";
import { register } from "./core/above";
import { EnumDownloadStatus } from "./core/enums";
import { host } from "./core/host/host";
import type { DownloadRecord } from "./core/records";
import {
  findServer,
  isConnected,
  loadOfflineModules,
  noteData,
  noteServer,
  storeWhoAnswers,
} from "./core/server/offline";
import { downloadsStore } from "./core/stores";
import { dbConn } from "./offline/database/connection";

/**
 * What the program begins with on a machine that keeps data of its own. Pages ask for theirs as soon
 * as they are made: by then it is clear who answers.
 */
export async function startDeviceProgram(): Promise<void> {
  dbConn.open().catch(console.error);
  register({
    loadOfflineModules: async () =>
      (await import("./offline/answers/offline-modules")).startAnswers(),
    signInByGoogle: async (options: SignInOptions) =>
      (await import("./auth/google-sign-in")).googleLoginforApp(options),
  });
  await host.ready?.();
  noteServer(isConnected());
  // A connection may lead nowhere.
  if (!host.classroom) void findServer();
  if (host.followsConnection) {
    const isDone = ({ status }: DownloadRecord) => status === EnumDownloadStatus.COMPLETED;
    downloadsStore.subscribe((records) => noteData(records.some(isDone)));
  }
  // A school's computer hears from its shell and its clickers, whoever answers.
  const answers = host.isShared && loadOfflineModules().catch(console.error);
  if (host.classroom) await answers;
  storeWhoAnswers();
}
