import "../texts";
import { expect, test } from "vitest";
import { validateEmail, validateLogin, validatePassword } from "./credential-rules";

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

test("a sign-in needs both fields, and blanks are a password", () => {
  expect(validateLogin("zarmina", "   ", false)).toBe(false);
  expect(validateLogin("zarmina", "", false)).toEqual({
    email: {},
    password: {
      errorStatus: 2,
      errorStr: "Password is required",
      errorClass: "text-danger",
    },
  });
});
