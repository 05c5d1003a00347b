/*
 * Puts fixed replies in place of the server's and checks what `checkTime` makes of them: "right",
 * "wrong", or nothing when the error code tells of a refusal.
 */
import { expect, test, vi } from "vitest";
import { API_SERVICE } from "../core/server/service";
import { checkTime } from "./clock";

vi.mock("../core/toast", () => ({ showToast: vi.fn(), withdrawFault: vi.fn() }));

test.each([
  [0, { is_valid: true }, "right"],
  [0, { is_valid: false }, "wrong"],
  [-1, {}, undefined],
])(
  "a check that is answered with %i and %j calls the clock %s",
  async (error_code, data, clock) => {
    vi.spyOn(API_SERVICE, "request").mockResolvedValue({ error_code, data: data as never });
    expect(await checkTime()).toBe(clock);
  },
);
