import { callWebAPI } from "../../core/server/api";
import { shell } from "./shell";

declare module "../../core/server/api" {
  interface Operations {
    /** `pid` is the phone's registration with the push service. */
    set_push_notification: { sends: { pid: string; type: string }; gives: unknown };
  }
}

/** Registers the phone, so that the school's notifications reach it while the program is closed. */
export function setupPushNotifications(
  onError: (error: unknown) => void,
  onNotification: (notification: unknown) => void,
): void {
  const { push } = shell();
  if (!push) {
    onError({ error: "Push notification plugin not available;" });
    return;
  }
  const service = push.init({
    android: { icon: "notification_icon" },
    ios: { alert: "true", badge: true, sound: "true" },
  });
  service.on("registration", ({ registrationId }) => {
    callWebAPI("set_push_notification", { pid: registrationId, type: "android" }).catch(onError);
  });
  service.on("notification", onNotification);
  service.on("error", onError);
}
