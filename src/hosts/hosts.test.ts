import { beforeEach, expect, test, vi } from "vitest";
import { handOver, refusalOf } from "../auth/hand-over";
import { fixLocalPath } from "../core/content/local-content";
import { useHost } from "../core/host/host";
import { browser } from "./browser";
import { host as classroom } from "./classroom";
import { host as desktop } from "./desktop";
import { host as phone } from "./phone";

const navigate = vi.hoisted(() => vi.fn());
vi.mock("../core/router", async () => {
  const { readable } = await import("svelte/store");
  return { navigate, path: readable("/login") };
});
vi.mock("../core/server/connectivity", () => ({ checkInternet: async () => true }));

beforeEach(() => {
  navigate.mockClear();
  vi.stubGlobal("location", new URL("http://school.test/login"));
});

const NOT_SERVED = "invalid_username_password";
const hosts = { browser, phone, desktop, classroom };

test.each([
  ["browser", "learner", "/learner/dashboard"],
  ["browser", "Teacher", "/teacher/dashboard"],
  ["browser", "campusadmin", "/campus-admin/classes"],
  ["browser", "schooladmin", "/school-admin/campuses"],
  ["browser", "admin", "/admin/campuses"],
  ["browser", "principal", "/principal/dashboard"],
  ["browser", "networkhead", "/networkhead/dashboard"],
  ["browser", "regionhead", "/regionhead/dashboard"],
  ["browser", "visitor", NOT_SERVED],
  ["phone", "learner", "/learner/dashboard"],
  ["phone", "teacher", "/teacher/dashboard"],
  ["desktop", "principal", "/principal/dashboard"],
  ["desktop", "admin", NOT_SERVED],
  ["classroom", "teacher", "/teacher/dashboard"],
  ["classroom", "principal", "role_not_allowed"],
  ["classroom", "campusadmin", "campusadmin_not_allowed"],
  ["classroom", "admin", NOT_SERVED],
] as const)("on %s, %s: %s", async (host, active_role, outcome) => {
  useHost(hosts[host]);
  const refusal = refusalOf({ active_role });
  if (!refusal) await handOver({ active_role });
  expect(refusal ?? navigate.mock.lastCall?.[0]).toBe(outcome);
});

test.each([
  [{ data: { is_valid: false } }, true],
  [{ data: { is_valid: true } }, false],
  ["no clock", false],
])("a classroom server that says %j about the clock", async (reply, isKeptOut) => {
  useHost(classroom);
  vi.stubGlobal("fetch", async () => Response.json(reply));
  expect(await handOver({ active_role: "learner" })).toBe(isKeptOut);
  expect(navigate).toHaveBeenCalledTimes(isKeptOut ? 0 : 1);
});

const sendSync = () => "http://shell.test";

test.each([
  ["browser", "/data/1/index.html", "file:///data/1/index.html", "http://school.test/libs/"],
  ["phone", "http://a.test/?b=1", "http://a.test/?b=1", "http://school.test/libs/"],
  ["classroom", "http://a.test/", "http://a.test/", "http://school.test/rootdir/libraries/"],
  [
    "desktop",
    "C:\\app\\players\\pdf\\index.html",
    "http://shell.test/userdir/pdf/index.html",
    "http://shell.test/rootdir/libraries/",
  ],
  [
    "desktop",
    "C:\\app\\data\\7\\a.html",
    "http://shell.test/userdata/7/a.html",
    "http://shell.test/rootdir/libraries/",
  ],
] as const)("on %s, a frame loads %s from %s", (host, path, address, libraries) => {
  useHost(hosts[host]);
  vi.stubGlobal("desktopShell", { sendSync });
  const sign = address.includes("?") ? "&" : "?";
  expect(fixLocalPath(path)).toBe(
    `${address}${sign}is_offline_lms=1&mathjaxpath=${libraries}mathjax/MathJax.js&`,
  );
});
