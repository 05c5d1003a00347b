import { expect, test, vi } from "vitest";
import { getLang, provideTexts } from "./language";

test("a text that is not among the first ones comes once it is looked up", async () => {
  provideTexts("en", { login: "Log in" }, async () => ({ refresh: "Refresh" }));
  expect([getLang("login"), getLang("refresh")]).toEqual(["Log in", undefined]);
  await vi.waitFor(() => expect(getLang("refresh")).toBe("Refresh"));
  expect(getLang("login")).toBe("Log in");
});
