import { afterEach, expect, test } from "vitest";
import { letDeviceAnswer } from "../server/answering.fixture";
import { getThemeColors } from "./local-content";

afterEach(() => letDeviceAnswer(false));

test("only an offline player's address may begin with the colours", () => {
  const colors = "sec_color=a&prim_color=b&sec_text_color=c&prim_text_color=d";
  expect(getThemeColors("a", "b", "c", "d", true)).toBe(`&${colors}`);
  letDeviceAnswer(true);
  expect(getThemeColors("a", "b", "c", "d")).toBe(`&${colors}`);
  expect(getThemeColors("a", "b", "c", "d", true)).toBe(colors);
});
