import type { Row } from "../core/host/host";

/** Who holds which clicker, and whether it works. Rosters are never changed: each step makes one. */

/** A learner as the device knows them, but for the password. */
export type ClickerRosterEntry = Row & {
  user_id: number;
  username: string;
  full_name: string | null;
  /** From 1 on; nothing for a learner who never had one. */
  clicker_id?: number | null;
  /** 1 once the clicker has been tried out. */
  status?: 0 | 1;
};

type Roster = ClickerRosterEntry[];

export const isActive = ({ status }: ClickerRosterEntry) => status === 1;

/** Those who are kept stand first and stay as they were; who has left the class is gone. */
export function openRoster(learners: Roster, kept: Roster): Roster {
  const isIn = (roster: Roster, { user_id }: ClickerRosterEntry) =>
    roster.some((entry) => entry.user_id === user_id);
  return numberClickers([
    ...kept.filter((entry) => isIn(learners, entry)),
    ...learners.filter((entry) => !isIn(kept, entry)),
  ]);
}

/** Everybody gets a clicker: the place in the list, and where that is taken the lowest free one. */
export function numberClickers(roster: Roster): Roster {
  const ids = roster.map(({ clicker_id }) => Number(clicker_id));
  for (const [index, id] of ids.entries()) {
    if (!id || ids.indexOf(id) !== ids.lastIndexOf(id)) ids[index] = index + 1;
  }
  for (const [index, id] of ids.entries()) {
    if (ids.indexOf(id) === index) continue;
    ids[index] = ids.map((_, place) => place + 1).find((free) => !ids.includes(free))!;
  }
  return roster.map((entry, index) => ({ ...entry, clicker_id: ids[index] }));
}

/** A clicker goes to another learner, whose own comes back in exchange. */
export function exchangeClickers(roster: Roster, entry: ClickerRosterEntry, chosen: number) {
  const holder = roster.findLast(({ clicker_id }) => clicker_id === chosen);
  return roster.map((other) => {
    if (other.user_id === entry.user_id) return { ...other, clicker_id: chosen };
    return other === holder ? { ...other, clicker_id: entry.clicker_id } : other;
  });
}

export function setStatus(roster: Roster, entry: ClickerRosterEntry, status: 0 | 1): Roster {
  return roster.map((other) => (other.user_id === entry.user_id ? { ...other, status } : other));
}

/** As on the first day. */
export const resetClickers = (roster: Roster): Roster =>
  roster.map((entry, index) => ({ ...entry, clicker_id: index + 1, status: 0 }));

/** There is nothing to reset while nobody is active and the clickers stand in their order. */
export function isReset(roster: Roster): boolean {
  const isNext = ({ clicker_id }: ClickerRosterEntry, index: number) =>
    index === 0 || clicker_id === roster[index - 1].clicker_id! + 1;
  return roster.every((entry, index) => !isActive(entry) && isNext(entry, index));
}

const BUTTONS = [1, 2, 3, 4];

/** Which buttons of each clicker have been pressed. */
export class Presses {
  #pressed = new Map<number, Set<number>>();

  /** True with the press that makes all four of them. */
  add(clicker_id: number, option: number): boolean {
    const pressed = this.#pressed.get(clicker_id) ?? new Set();
    if (!BUTTONS.includes(option) || pressed.has(option)) return false;
    this.#pressed.set(clicker_id, pressed.add(option));
    return pressed.size === BUTTONS.length;
  }

  forget(clicker_id: number): void {
    this.#pressed.delete(clicker_id);
  }

  forgetAll(): void {
    this.#pressed.clear();
  }
}
