import { expect, test } from "vitest";
import { routerStore } from "../core/stores";
import {
  type ClickerRosterEntry,
  exchangeClickers,
  isReset,
  numberClickers,
  openRoster,
  Presses,
  resetClickers,
} from "./pairing";
import { expiryFromNow, keepRoster, restoreRoster } from "./roster";

const learner = (user_id: number, clicker_id?: number, status?: 0 | 1): ClickerRosterEntry => ({
  user_id,
  username: `learner ${user_id}`,
  full_name: `Learner ${user_id}`,
  clicker_id,
  status,
});
const roster = (...ids: (number | undefined)[]) => ids.map((id, index) => learner(index + 1, id));
const clickers = (entries: ClickerRosterEntry[]) => entries.map(({ clicker_id }) => clicker_id);

test.each([
  ["a class that never had clickers", [undefined, undefined, undefined], [1, 2, 3]],
  ["one clicker for two", [3, 3], [1, 3]],
  ["a newcomer whose place is taken", [2, undefined], [2, 1]],
  ["two whose places are taken", [3, 4, undefined, undefined], [3, 4, 1, 2]],
])("everybody gets a clicker of their own: %s", (_, held, expected) => {
  expect(clickers(numberClickers(roster(...held)))).toEqual(expected);
});

test("a class is found again as it was left, without those who have gone", () => {
  const kept = [learner(3, 7, 1), learner(9, 8, 1), learner(1, 5, 0)];
  const opened = openRoster(roster(undefined, 4, 1), kept);
  expect(opened.map(({ user_id, clicker_id, status }) => [user_id, clicker_id, status])).toEqual([
    [3, 7, 1],
    [1, 5, 0],
    [2, 4, undefined],
  ]);
});

test("a clicker that is given away comes back in exchange", () => {
  const [first, ...others] = roster(3, 12, 5);
  expect(clickers(exchangeClickers([first, ...others], first, 12))).toEqual([12, 3, 5]);
  expect(clickers(exchangeClickers([first, ...others], first, 20))).toEqual([20, 12, 5]);
});

test("there is something to reset once a clicker works or stands out of its order", () => {
  expect(isReset(roster(4, 5, 6))).toBe(true);
  expect(isReset(roster(5, 4, 6))).toBe(false);
  expect(isReset([learner(1, 1, 1)])).toBe(false);
  expect(resetClickers([learner(1, 5, 1), learner(2, 3)])).toMatchObject([
    { clicker_id: 1, status: 0 },
    { clicker_id: 2, status: 0 },
  ]);
});

test("a clicker works once each of its four buttons was pressed", () => {
  const presses = new Presses();
  const press = (...options: number[]) => options.map((option) => presses.add(7, option));
  expect(press(1, 1, 2, 5, 4, 3, 3)).toEqual([false, false, false, false, false, true, false]);
  presses.forget(7);
  expect(press(1, 2, 3, 4)).toEqual([false, false, false, true]);
});

test("a teacher's next class leaves the clickers of the one before as they were", () => {
  for (const class_id of [1, 2]) {
    routerStore.set({ class_id });
    keepRoster(roster(class_id + 4), expiryFromNow());
  }
  routerStore.set({ class_id: 1 });
  expect(clickers(restoreRoster(roster(undefined)))).toEqual([5]);
});
