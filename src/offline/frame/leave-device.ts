import { navigate } from "../../core/router";
import { Enum_Routs } from "../../core/routes";
import { logoutUser, writeBack } from "../../core/session/session";
import { offlineStore } from "../../core/stores";

/** Signs out; what is known of the device's data stays for the next person. */
export function leaveDevice(): void {
  logoutUser();
  writeBack(offlineStore);
  navigate(Enum_Routs.LOGIN.link);
}
