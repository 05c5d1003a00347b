import { get, writable } from "svelte/store";
import { expect, test, vi } from "vitest";
import { type KeyValueStorage, persist } from "./persist";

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
  ["nothing", {}, { page: 1 }],
  ["a record", { key: '{"page":7}' }, { page: 7 }],
  ["null, which a sign-out leaves", { key: "null" }, { page: 1 }],
  ["a text that is no JSON", { key: "abc" }, "abc"],
])("restores from %s", (_, entries, value) => {
  const storage = memory(entries);
  expect(get(persist(writable<unknown>({ page: 1 }), storage, "key"))).toEqual(value);
  expect(storage.getItem("key")).toBe(JSON.stringify(value));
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
  expect(heard).toEqual([{}, { page: 2 }, { page: 3 }]);
  expect(warn).toHaveBeenCalledTimes(1);
});
