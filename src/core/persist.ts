import { get, type Writable } from "svelte/store";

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

const isObject = (value: unknown) => typeof value === "object" && value !== null;

/**
 * What was stored, as far as it is of the initial value's kind. An earlier version or a cut-off write
 * may have left anything, and no page expects it.
 */
function fit(stored: unknown, initial: unknown): unknown {
  if (typeof initial === "string") return isObject(stored) ? initial : String(stored ?? initial);
  if (!isObject(initial)) return isObject(stored) ? initial : (stored ?? initial);
  if (!isObject(stored) || Array.isArray(stored) !== Array.isArray(initial)) return initial;
  if (Array.isArray(stored)) return stored.filter((entry) => entry !== null);
  const fields = Object.entries(initial as object).map(([name, value]) => [
    name,
    fit(Reflect.get(stored as object, name), value),
  ]);
  return { ...(stored as object), ...Object.fromEntries(fields) };
}

let warnedOfFullStorage = false;

const readers = new WeakMap<object, () => void>();

/** Takes the value that storage holds, where another window may have changed it since. */
export function readAgain(store: object): void {
  readers.get(store)?.();
}

/**
 * Binds a store to a key: restores the stored value and writes every change back. Several windows
 * may add to a shared one: each goes on from what the others have stored. Of one that is each
 * window's own, a reload finds what this window had.
 */
export function persist<Value>(
  store: Writable<Value>,
  storage: Pick<KeyValueStorage, "getItem" | "setItem">,
  key: string,
  { isShared = false, isOwn = false } = {},
): Writable<Value> {
  const initial = get(store);
  /** What memory holds is in storage, too. */
  let isStored = true;
  let isReading = false;

  function read() {
    const text = storage.getItem(key);
    if (text === null || !isStored) return;
    isReading = true;
    store.set(fit(decode(text), initial) as Value);
    isReading = false;
  }
  read();
  readers.set(store, read);
  if (isShared) globalThis.addEventListener?.("storage", (event) => event.key === key && read());
  if (isOwn) {
    let isOverwritten = false;
    globalThis.addEventListener?.("storage", (event) => (isOverwritten ||= event.key === key));
    globalThis.addEventListener?.("pagehide", () => isOverwritten && store.update((own) => own));
  }

  store.subscribe((value) => {
    // What was read is there already, and another window may have written again since.
    if (isReading) {
      isReading = false;
      return;
    }
    try {
      storage.setItem(key, JSON.stringify(value ?? null));
      isStored = true;
    } catch (error) {
      // A full storage must not stop whoever changed the store: the value lives on in memory.
      isStored = false;
      if (!warnedOfFullStorage) console.warn(`"${key}" could not be persisted.`, error);
      warnedOfFullStorage = true;
    }
  });
  return store;
}
