import { createHash } from "node:crypto";

/** A processor four times slower than this one, 1.6 Mbit/s and 150 ms. */
export const SLOWDOWN = 4;
const NETWORK = { offline: false, latency: 150, downloadThroughput: 2e5, uploadThroughput: 1e5 };

const PASSWORD = createHash("sha256").update("school-2026").digest("hex");

export const newPhone = (browser) => browser.newContext({ viewport: { width: 360, height: 740 } });

/** A new window of the phone, and the way to its developer tools. */
export async function openWindow(phone) {
  const page = await phone.newPage();
  const device = await phone.newCDPSession(page);
  await device.send("Network.enable");
  await device.send("Network.emulateNetworkConditions", NETWORK);
  await device.send("Emulation.setCPUThrottlingRate", { rate: SLOWDOWN });
  return { page, device };
}

/** Keeps the session of one of the demo school's people on the phone. */
export async function signIn(phone, origin, name) {
  const reply = await phone.request.post(`${origin}/api/login`, {
    data: { username: `${name}@school.test`, password: PASSWORD },
  });
  const { data } = await reply.json();
  await phone.addInitScript((user) => (localStorage.user ||= user), JSON.stringify(data));
}

export const median = (numbers) =>
  numbers.toSorted((first, second) => first - second)[Math.floor(numbers.length / 2)];
