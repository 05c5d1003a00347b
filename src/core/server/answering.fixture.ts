import { type Device, host, useHost } from "../host/host";
import { noteServer } from "./offline";

const { fetch } = globalThis;
const withoutServer: typeof fetch = (address, options) =>
  String(address).endsWith("internet/check")
    ? Promise.reject(new TypeError("There is no line."))
    : fetch(address, options);

/** Lets the device of a machine that has one answer, or the server. */
export function letDeviceAnswer(isDevice: boolean): void {
  if (!host?.device) useHost({ ...host, device: {} as Device });
  // Else the demo school would be found.
  globalThis.fetch = isDevice ? withoutServer : fetch;
  noteServer(!isDevice);
}
