import type { Writable } from "svelte/store";

export type KeyValueStorage = Pick<Storage, "getItem" | "setItem" | "removeItem" | "clear">;

const nowhere: KeyValueStorage = { getItem: () => null, setItem() {}, removeItem() {}, clear() {} };

function storage(kind: "localStorage" | "sessionStorage"): KeyValueStorage {
  try {
    if (globalThis[kind]) return globalThis[kind];
  } catch {
    // A browser that forbids storage throws on the mere look at it.
  }
  console.warn(`This browser offers no ${kind}: no data will be persisted.`);
  return nowhere;
}

export const local = storage("localStorage");
export const session = storage("sessionStorage");

function decode(text: string): unknown {
  try {
    return JSON.parse(text);
  } catch {
    return text;
  }
}

let warnedOfFullStorage = false;

/** Binds a store to a key: restores the stored value and writes every change back. */
export function persist<Value>(
  store: Writable<Value>,
  storage: KeyValueStorage,
  key: string,
): Writable<Value> {
  const text = storage.getItem(key);
  const restored = text === null ? null : decode(text);
  if (restored !== null) store.set(restored as Value);

  store.subscribe((value) => {
    try {
      storage.setItem(key, JSON.stringify(value ?? null));
    } catch (error) {
      // A full storage must not stop whoever changed the store: the value lives on in memory.
      if (!warnedOfFullStorage) console.warn(`"${key}" could not be persisted.`, error);
      warnedOfFullStorage = true;
    }
  });
  return store;
}
