import { get, writable } from "svelte/store";
import { expect, test, vi } from "vitest";
import { type KeyValueStorage, persist, readAgain } from "./persist";

function memory(entries: Record<string, string> = {}): KeyValueStorage {
  const texts = new Map(Object.entries(entries));
  return {
    getItem: (key) => texts.get(key) ?? null,
    setItem: (key, text) => void texts.set(key, text),
    removeItem: (key) => void texts.delete(key),
    clear: () => texts.clear(),
  };
}

test.each([
  ["nothing", undefined, {}],
  ["a record", '{"page":7,"more":[null]}', { page: 7, more: [null] }],
  ["null, which a sign-out leaves", "null", {}],
  [
    "a record with empty and with foreign fields",
    '{"page":null,"name":5,"rows":{}}',
    { name: "5" },
  ],
  ["a list in a record's place", "[]", {}],
  ["a text that is no JSON", '{"page":7', {}],
])("restores from %s", (_, text, fields) => {
  const storage = memory(text === undefined ? {} : { key: text });
  const initial = { page: 1, name: "", rows: [] };
  const value = { ...initial, ...fields };
  expect(get(persist(writable(initial), storage, "key"))).toEqual(value);
  expect(JSON.parse(storage.getItem("key")!)).toEqual(value);
});

test("what another window has stored is taken over, but not written again", () => {
  const storage = memory();
  const store = persist(writable([1]), storage, "key");
  const write = vi.spyOn(storage, "setItem");
  storage.setItem("key", "[1,2]");
  readAgain(store);
  expect(get(store)).toEqual([1, 2]);
  expect(write).toHaveBeenCalledTimes(1);
  store.update((rows) => [...rows, 3]);
  expect(storage.getItem("key")).toBe("[1,2,3]");
});

test("a window that is reloaded goes on with its own value, whatever the others have stored", () => {
  const page = new EventTarget();
  vi.stubGlobal("addEventListener", page.addEventListener.bind(page));
  const storage = memory();
  persist(writable({ class_id: 1 }), storage, "key", { isOwn: true });
  const leave = () => page.dispatchEvent(new Event("pagehide"));
  storage.setItem("key", '{"class_id":2}');
  leave();
  expect(storage.getItem("key")).toBe('{"class_id":2}');
  page.dispatchEvent(Object.assign(new Event("storage"), { key: "key" }));
  leave();
  expect(storage.getItem("key")).toBe('{"class_id":1}');
  vi.unstubAllGlobals();
});

test("a full storage keeps the value in memory and tells the subscribers", () => {
  const warn = vi.spyOn(console, "warn").mockImplementation(() => {});
  const storage = memory();
  const store = persist(writable<unknown>({}), storage, "key");
  storage.setItem = () => {
    throw new Error("QuotaExceededError");
  };
  const heard: unknown[] = [];
  store.subscribe((value) => heard.push(value));
  store.set({ page: 2 });
  store.set({ page: 3 });
  readAgain(store);
  expect(heard).toEqual([{}, { page: 2 }, { page: 3 }]);
  expect(warn).toHaveBeenCalledTimes(1);
});
