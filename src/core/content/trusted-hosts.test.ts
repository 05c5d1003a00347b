import { expect, test, vi } from "vitest";

vi.hoisted(() => vi.stubEnv("VITE_PLAYER_HOSTS", "players.test, cdn.test"));

import { userStore } from "../stores";
import { tokenFor } from "./trusted-hosts";

test.each([
  ["/content/play?id=1", true],
  ["https://cms.quillmoor.example/play", true],
  ["https://games.halvex.example/sumo-mochi", true],
  ["https://eu.cdn.test/play", true],
  ["https://games.halvex.example.elsewhere.test/", false],
  ["https://notquillmoor.example/", false],
  ["https://elsewhere.test/?from=https://players.test/", false],
  ["https://players.test@elsewhere.test/", false],
  ["//elsewhere.test/", false],
  ["/\\elsewhere.test/", false],
  ["", false],
])("whether %j may know who is signed in: %s", (address, isKnown) => {
  userStore.set({ user_id: 7, auth_token: "TOKEN" });
  expect(tokenFor(address)).toBe(isKnown ? "TOKEN" : "");
});
