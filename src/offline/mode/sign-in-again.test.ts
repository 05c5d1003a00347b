import { get, writable } from "svelte/store";
import { beforeEach, expect, test, vi } from "vitest";
import { EnumDownloadStatus } from "../../core/enums";
import { API_SERVICE } from "../../core/server/service";
import { RequestFailure } from "../../core/server/transport";
import { reloadPage } from "../../core/session/session";
import { downloadsStore, setUserStore, userStore } from "../../core/stores";
import { useDevice } from "../database/device.fixture";
import { dbConn } from "../database/connection";
import { configureApp, expectFirstSession, openSession, updateAppMode } from "./sign-in-again";

const { navigate, synchronisation, path } = vi.hoisted(() => ({
  navigate: vi.fn(),
  synchronisation: {
    syncContentService: vi.fn(async () => {}),
    sendWaitingResults: vi.fn(async () => {}),
  },
  path: { store: undefined as never as ReturnType<typeof writable<string>> },
}));
vi.mock("../../core/router", async () => {
  const { writable } = await import("svelte/store");
  path.store = writable("/login");
  return { path: path.store, navigate };
});
vi.mock("../sync/synchronisation", () => synchronisation);

const request = vi.spyOn(API_SERVICE, "request");
const learner = { user_id: 1, active_role: "learner", auth_token: "old", metadata: "{}" };
const { PAUSE, COMPLETED } = EnumDownloadStatus;

beforeEach(async () => {
  vi.clearAllMocks();
  vi.spyOn(console, "log").mockImplementation(() => {});
  vi.stubGlobal("navigator", { onLine: true });
  vi.stubGlobal("location", new URL("http://school.test/login"));
  vi.stubGlobal("document", { title: "" });
  vi.stubGlobal("history", {});
  path.store.set("/login");
  downloadsStore.set([]);
  useDevice();
  const user = "(1, 'mina', 'digest', 'mina@school.test')";
  await dbConn.write(`INSERT INTO users (id, username, pwd, email) VALUES ${user};`);
  setUserStore(learner);
});

test("after a lost connection the device signs its user in, and nobody who has left", async () => {
  request.mockResolvedValue({ error_code: 0, data: { ...learner, auth_token: "new" } });
  await updateAppMode(false);
  expect(request.mock.lastCall![0].params).toMatchObject({ username: "mina", password: "digest" });
  expect(get(userStore).auth_token).toBe("new");

  request.mockImplementation(async () => {
    setUserStore({});
    return { error_code: 0, data: learner };
  });
  await updateAppMode(false);
  expect(get(userStore)).toEqual({});
  setUserStore(learner);
  await openSession();
  expect(get(userStore)).toEqual({});
});

test("whoever signs out while the app starts stays signed out", async () => {
  await dbConn.write("DELETE FROM users;");
  const started = updateAppMode(false);
  setUserStore({});
  await started;
  expect(get(userStore)).toEqual({});
});

test("whoever has no password stays signed in until the server refuses the token", async () => {
  await dbConn.write("UPDATE users SET pwd = 'null';");
  expectFirstSession(true);
  await updateAppMode(false);
  expect(navigate).toHaveBeenLastCalledWith("/learner/dashboard");
  expect(get(userStore).auth_token).toBe("old");
  await openSession();
  expect(navigate).toHaveBeenLastCalledWith("/login");
  expect(request).not.toHaveBeenCalled();
});

test.each([
  [
    "accepted",
    { error_code: 0, data: { auth_token: "new", attendance_mode: 2 } },
    "new",
    undefined,
  ],
  ["refused", { error_code: -1, data: {} }, undefined, "/login"],
])("known credentials that are %s after a refused token", async (_, reply, token, address) => {
  request.mockRejectedValueOnce(new RequestFailure()).mockResolvedValue(reply);
  expect(await openSession(), "A lost reply refuses nobody.").toBe(false);
  expect(get(userStore).auth_token).toBe("old");
  await openSession(false);
  expect(navigate).not.toHaveBeenCalled();
  expect(await openSession()).toBe(true);
  expect(get(userStore).auth_token).toBe(token);
  expect(get(userStore), "The device knew less of its user.").toMatchObject(reply.data);
  expect(navigate.mock.lastCall?.[0]).toBe(address);
});

test("a password that the server has refused is not tried again and again", async () => {
  await dbConn.write("UPDATE users SET pwd = 'former';");
  request.mockResolvedValue({ error_code: -1, data: {} });
  await openSession(false);
  await openSession(false);
  expect(request).toHaveBeenCalledOnce();
  expect(get(userStore).auth_token).toBe("old");

  // Its owner has signed in with it since.
  setUserStore({ ...learner, auth_token: "later" });
  await openSession(false);
  expect(request).toHaveBeenCalledTimes(2);
});

test.each([
  [{ ...learner }, "/login", "/learner/dashboard"],
  [{ ...learner }, "/learner/classes", undefined],
  [{ ...learner, active_role: "teacher" }, "/teacher/classes", undefined],
  [{ ...learner, metadata: "", profile_completion_step: 3 }, "/", "/login"],
])("the app begins for %o on %s by going to %s", (session, address, goal) => {
  path.store.set(address);
  expectFirstSession(true);
  configureApp(session, false);
  configureApp(session, false);
  expect(navigate.mock.calls.map(([to]) => to)).toEqual(goal ? [goal] : []);
});

test("nobody is taken from their homework when the connection goes", () => {
  path.store.set("/learner/assignments/detail");
  expectFirstSession(false);
  configureApp(learner, true);
  expect(navigate).not.toHaveBeenCalled();
});

test("whoever has several roles stays in the one they work in, also when a reply is lost", async () => {
  const session = { ...learner, active_role: "teacher", auth_token: "teacher's" };
  request.mockResolvedValueOnce({ error_code: 0, data: session });
  request.mockRejectedValueOnce(new RequestFailure());
  await updateAppMode(false);
  expect(get(userStore)).toEqual(learner);

  request.mockResolvedValueOnce({ error_code: 0, data: session });
  request.mockResolvedValueOnce({ error_code: 0, data: { auth_token: "learner's" } });
  await updateAppMode(false);
  expect(get(userStore)).toMatchObject({ active_role: "learner", auth_token: "learner's" });
});

test.each([
  ["/learner/assignments", "/learner/dashboard"],
  ["/learner/performance", undefined],
])("a page that is created anew counts as %s when the connection has gone", (address, goal) => {
  vi.stubGlobal("location", new URL(address, "http://school.test"));
  reloadPage();
  path.store.set("/refresh");
  navigate.mockClear();
  expectFirstSession(true);
  configureApp(learner, true);
  expect(navigate.mock.lastCall?.[0]).toBe(goal);
});

test.each([
  [[], "sendWaitingResults"],
  [[COMPLETED], "syncContentService"],
  [[COMPLETED, PAUSE], "sendWaitingResults"],
] as const)("with downloads in the states %j the session begins with %s", (states, first) => {
  downloadsStore.set(states.map((status, id) => ({ id, status, courses: [] })));
  configureApp(learner, false);
  expect(synchronisation[first]).toHaveBeenCalledOnce();
});
