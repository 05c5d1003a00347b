import type { SignInOptions } from "./auth/complete-sign-in";
import { register } from "./core/above";
import { dbConn } from "./offline/database/connection";

/** What the program begins with on a machine that keeps data of its own. */
export function startDeviceProgram(): void {
  dbConn.open().catch(console.error);
  register({
    loadOfflineModules: async () =>
      (await import("./offline/answers/offline-modules")).startAnswers(),
    signInByGoogle: async (options: SignInOptions) =>
      (await import("./auth/google-sign-in")).googleLoginforApp(options),
  });
}
