import "../texts/english.fixture";
import { expect, test, vi } from "vitest";
import {
  validateEmail,
  validateLogin,
  validatePassword,
  validatePasswordReset,
} from "./credential-rules";

vi.mock("../core/toast", () => ({ showToast: vi.fn() }));

test.each([
  ["Zarmina.Rahimi@School.Test", true],
  ["zärmina@school.test", true],
  ['"zarmina rahimi"@school.test', true],
  ["zarmina@[300.1.2.3]", true],
  ["zarmina rahimi@school.test", false],
  ["zarmina..rahimi@school.test", false],
  [".zarmina@school.test", false],
  ["zarmina@school", false],
  ["zarmina@school.t", false],
  ["zarmina@school.t3st", false],
  ["zarmina@schööl.test", false],
  ["zarmina@[1.2.3]", false],
  [" zarmina@school.test", false],
  [undefined, false],
])("e-mail address %j: %s", (text, isValid) => {
  expect(validateEmail(text)).toBe(isValid);
});

test.each([
  ["7 chars", false],
  ["sevench", false],
  ["eightcha", true],
  ["eight ch", false],
  ["eight\tch", true],
])("password %j: %s", (text, isValid) => {
  expect(validatePassword(text)).toBe(isValid);
});

test.each([
  ["eightcha", "eightcha", undefined, undefined],
  ["sevench", "sevench", "Please provide a valid password.", undefined],
  ["", "eightcha", "New password is required", "Please make sure new password matches"],
  ["eightcha", "", undefined, "Confirm password is required"],
  ["eightcha", "eightcha ", undefined, "Please make sure new password matches"],
])("new password %j, repeated %j", (password, confirmPassword, first, second) => {
  const result = validatePasswordReset({ password, confirmPassword });
  const texts = result && [result.password?.errorStr, result.confirmPassword?.errorStr];
  const wanted = [first, second].map((text) => text && expect.stringContaining(text));
  expect(texts).toEqual(first || second ? wanted : false);
});

test("a sign-in needs both fields, and blanks are a password", () => {
  expect(validateLogin("zarmina", "   ")).toBe(false);
  expect(validateLogin("zarmina", "")).toEqual({
    password: {
      errorStatus: 2,
      errorStr: "Password is required",
      errorClass: "text-danger",
    },
  });
});
