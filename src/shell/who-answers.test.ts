/*
 * Checks, for combinations of machine, person, line and data, who answers requests, what the menu
 * shows and where people begin. A row first writes the four inputs into the shared host and
 * stores, then reads the outcome through `answers` and `work`. That state outlives a row, so each
 * row sets all four inputs anew and none depends on the one before. The three results are compared
 * together, which makes a failing row show the whole situation at once.
 */
import "../texts/english.fixture";
import { get } from "svelte/store";
import { expect, test, vi } from "vitest";
import { type Device, host, useHost } from "../core/host/host";
import {
  isAnsweredHere,
  isStranded,
  noteData,
  noteServer,
  usesDeviceData,
} from "../core/server/offline";
import { roleHome } from "../core/session/role-home";
import { setUserStore } from "../core/stores";
import { getMenuItems, withFeatures } from "./menu";

// Vitest lifts this mock above the imports, so the stores are built on stubs that do nothing. What
// is known of the line then comes from `noteServer` alone and not from the network of the computer
// that runs the tests.
vi.mock("../core/server/connectivity", () => ({ checkInternet: vi.fn(), onceSendable: vi.fn() }));

/**
 * Kept before a row calls `useHost`. An imported name is a live binding, so reading `host` inside
 * a row could give the machine of the row before, with fields such as `shell` left over.
 */
const browser = host;
/**
 * An empty object will do, because it is there to be found and not to be used: calling a method on
 * it would throw.
 */
const device = {} as Device;
/**
 * Each entry holds only what differs from the plain browser. The rows show what this changes: with
 * a line and data, a learner is answered by the server on the phone and the shell, but by the
 * device in the classroom. Without data, even the classroom turns to the server.
 */
const machines = {
  browser: {},
  phone: { device, followsConnection: true },
  shell: { device, isShared: true, shell: { send() {}, listen: () => () => {} } },
  classroom: {
    device,
    isShared: true,
    classroom: { checkDate: vi.fn(), tryClickerConnection: vi.fn() },
  },
};

/**
 * Puts two stores into one word for the table. For a campus admin on the phone it gives "server,
 * beside what is here" while the line is there, and "device" once it is gone.
 */
function answers() {
  // This has to be asked first: when the device answers, the result is "device" whatever
  // `usesDeviceData` holds.
  if (get(isAnsweredHere)) return "device";
  return get(usesDeviceData) ? "server, beside what is here" : "server";
}

/** The menu's entries, and the page on which people begin. */
function work(role: string) {
  // Stranded people get no menu and no page, so this comes before both are worked out. A learner
  // on the phone without line or data ends here, although `answers` says "device". A teacher in
  // the same state is not stranded and still gets "classes settings".
  if (get(isStranded)) return ["", "covered"];
  // Without a role there is no menu to ask for. The empty list joins to an empty text, while
  // `roleHome` still gives "/login".
  const items = role ? withFeatures(getMenuItems(role), role, false) : [];
  // Hidden entries are dropped and the rest keep their order, so the joined text checks the order
  // of the menu as well as its content.
  const shown = items.filter(({ isVisible }) => isVisible).map(({ id }) => id);
  return [shown.join(" "), roleHome(role)];
}

/**
 * The full menu. When the device answers, "assignments" is missing from it; in the browser it
 * stays whole even with the line gone, because there the server is still the one to answer.
 */
const learner = "dashboard classes assignments performance";
/**
 * When the device answers, only "classes settings" is left of this. The dashboard is among what
 * goes, so the first page moves from "/teacher/dashboard" to "/teacher/classes".
 */
const teacher = "dashboard classes assignments settings attendance";
/**
 * The same in every row for a principal, with or without a line.
 */
const principal = "dashboard students teachers settings";
/**
 * The campus admin's menu on the phone and the shell, line or no line. The browser shows
 * "dashboard classes users" instead.
 */
const keeper = "classes users lessons downloads";

/**
 * `line` is "there" or "gone": there is none, or it leads nowhere. `data` is what the machine has for
 * them: a phone the finished lessons of its learner, a school's computer the school.
 */
test.each`
  machine        | person           | line       | data     | answered                         | menu                               | page
  ${"browser"}   | ${""}            | ${"there"} | ${false} | ${"server"}                      | ${""}                              | ${"/login"}
  ${"browser"}   | ${"learner"}     | ${"there"} | ${false} | ${"server"}                      | ${learner}                         | ${"/learner/dashboard"}
  ${"browser"}   | ${"learner"}     | ${"gone"}  | ${false} | ${"server"}                      | ${learner}                         | ${"/learner/dashboard"}
  ${"browser"}   | ${"teacher"}     | ${"gone"}  | ${false} | ${"server"}                      | ${teacher}                         | ${"/teacher/dashboard"}
  ${"browser"}   | ${"campusadmin"} | ${"there"} | ${false} | ${"server"}                      | ${"dashboard classes users"}       | ${"/campus-admin/classes"}
  ${"browser"}   | ${"principal"}   | ${"there"} | ${false} | ${"server"}                      | ${principal}                       | ${"/principal/dashboard"}
  ${"phone"}     | ${""}            | ${"there"} | ${false} | ${"server"}                      | ${""}                              | ${"/login"}
  ${"phone"}     | ${""}            | ${"gone"}  | ${true}  | ${"device"}                      | ${""}                              | ${"/login"}
  ${"phone"}     | ${"learner"}     | ${"there"} | ${false} | ${"server"}                      | ${learner}                         | ${"/learner/dashboard"}
  ${"phone"}     | ${"learner"}     | ${"there"} | ${true}  | ${"server"}                      | ${learner}                         | ${"/learner/dashboard"}
  ${"phone"}     | ${"learner"}     | ${"gone"}  | ${true}  | ${"device"}                      | ${"dashboard classes performance"} | ${"/learner/dashboard"}
  ${"phone"}     | ${"learner"}     | ${"gone"}  | ${false} | ${"device"}                      | ${""}                              | ${"covered"}
  ${"phone"}     | ${"teacher"}     | ${"there"} | ${true}  | ${"server"}                      | ${teacher}                         | ${"/teacher/dashboard"}
  ${"phone"}     | ${"teacher"}     | ${"gone"}  | ${false} | ${"device"}                      | ${"classes settings"}              | ${"/teacher/classes"}
  ${"phone"}     | ${"campusadmin"} | ${"there"} | ${true}  | ${"server, beside what is here"} | ${keeper}                          | ${"/campus-admin/classes"}
  ${"phone"}     | ${"campusadmin"} | ${"gone"}  | ${true}  | ${"device"}                      | ${keeper}                          | ${"/campus-admin/classes"}
  ${"phone"}     | ${"principal"}   | ${"there"} | ${false} | ${"server"}                      | ${principal}                       | ${"/principal/dashboard"}
  ${"phone"}     | ${"principal"}   | ${"gone"}  | ${false} | ${"device"}                      | ${principal}                       | ${"/principal/dashboard"}
  ${"shell"}     | ${""}            | ${"there"} | ${true}  | ${"server, beside what is here"} | ${""}                              | ${"/login"}
  ${"shell"}     | ${""}            | ${"gone"}  | ${true}  | ${"device"}                      | ${""}                              | ${"/login"}
  ${"shell"}     | ${"learner"}     | ${"there"} | ${true}  | ${"server"}                      | ${learner}                         | ${"/learner/dashboard"}
  ${"shell"}     | ${"learner"}     | ${"gone"}  | ${true}  | ${"device"}                      | ${"dashboard classes performance"} | ${"/learner/dashboard"}
  ${"shell"}     | ${"teacher"}     | ${"there"} | ${true}  | ${"server, beside what is here"} | ${teacher}                         | ${"/teacher/dashboard"}
  ${"shell"}     | ${"teacher"}     | ${"gone"}  | ${true}  | ${"device"}                      | ${"classes settings"}              | ${"/teacher/classes"}
  ${"shell"}     | ${"campusadmin"} | ${"there"} | ${true}  | ${"server, beside what is here"} | ${keeper}                          | ${"/campus-admin/classes"}
  ${"shell"}     | ${"campusadmin"} | ${"gone"}  | ${true}  | ${"device"}                      | ${keeper}                          | ${"/campus-admin/classes"}
  ${"shell"}     | ${"principal"}   | ${"there"} | ${true}  | ${"server, beside what is here"} | ${principal}                       | ${"/principal/dashboard"}
  ${"shell"}     | ${"principal"}   | ${"gone"}  | ${true}  | ${"device"}                      | ${principal}                       | ${"/principal/dashboard"}
  ${"classroom"} | ${"learner"}     | ${"there"} | ${true}  | ${"device"}                      | ${"dashboard classes performance"} | ${"/learner/dashboard"}
  ${"classroom"} | ${"learner"}     | ${"gone"}  | ${true}  | ${"device"}                      | ${"dashboard classes performance"} | ${"/learner/dashboard"}
  ${"classroom"} | ${"learner"}     | ${"there"} | ${false} | ${"server"}                      | ${learner}                         | ${"/learner/dashboard"}
  ${"classroom"} | ${"teacher"}     | ${"gone"}  | ${true}  | ${"device"}                      | ${"classes settings"}              | ${"/teacher/classes"}
`(
  "$machine, $person, line $line, data $data: $answered answers on $page",
  ({ machine, person, line, data, answered, menu, page }) => {
    // The machine's fields are laid over the browser's, so the order of the two spreads matters.
    useHost({ ...browser, ...machines[machine as keyof typeof machines] });
    // The attendance mode is the same in all rows, so a difference between two menus comes from
    // the table's own columns.
    setUserStore({ active_role: person, attendance_mode: 2 });
    noteServer(line === "there");
    noteData(data);
    expect([answers(), ...work(person)]).toEqual([answered, menu, page]);
  },
);
