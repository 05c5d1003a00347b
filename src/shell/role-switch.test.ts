import { get } from "svelte/store";
import { expect, test, vi } from "vitest";
import { gateway } from "../core/server/gateway-state";
import { API_SERVICE } from "../core/server/service";
import { setUserStore, userStore } from "../core/stores";
import { switchRole } from "./role-switch";

const navigate = vi.hoisted(() => vi.fn());
vi.mock("../core/router", () => ({ navigate }));

test("another role works with tokens of its own", async () => {
  const tokens = { auth_token: "learner", refresh_token: "learner's next" };
  setUserStore({ active_role: "teacher", auth_token: "teacher", refresh_token: "teacher's next" });
  vi.spyOn(API_SERVICE, "cover").mockReturnValue();
  vi.spyOn(API_SERVICE, "request").mockResolvedValue({ error_code: 0, data: tokens });
  await switchRole("learner");
  expect(get(userStore)).toEqual({ active_role: "learner", ...tokens });
  expect(gateway.header.Authorization).toBe("Bearer learner");
  expect(navigate).toHaveBeenCalledExactlyOnceWith("/learner/dashboard");
});
