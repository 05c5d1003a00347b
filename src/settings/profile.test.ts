import { expect, test } from "vitest";
import { learnerGrade, metadataWithGrade } from "../core/session/learner-grade";
import { phoneNumberToSave, profileToSave, splitPhoneNumber } from "./profile";

test.each([
  ["0700123456", "93", "0700123456", "0700123456"],
  ["+93 700 123 456", "93", "700123456", "+93 700 123 456"],
  ["93700123456", "93", "700123457", "93700123457"],
  ["93700123456", "92", "700123456", "92700123456"],
  ["93700123456", "93", "", ""],
  [null, "93", "", ""],
  [null, "93", "700123456", "93700123456"],
])("%j with %s and %j is saved as %j", (stored, code, number, saved) => {
  expect(phoneNumberToSave(stored, code, number)).toBe(saved);
});

test("a number without a dialling code is shown whole, beside the country's own", () => {
  expect(splitPhoneNumber("0700123456")).toEqual({ code: "93", number: "0700123456" });
});

test("another grade leaves the rest of the metadata alone, and nobody gets a first one", () => {
  const metadata = '{"learner":{"grade":7,"house":"red"},"seen":1}';
  expect(JSON.parse(metadataWithGrade({ metadata }, "8"))).toEqual({
    learner: { grade: "8", house: "red" },
    seen: 1,
  });
  expect(metadataWithGrade({ metadata }, "")).toBe(
    '{"seen":1,"learner":{"grade":7,"house":"red"}}',
  );
  for (const other of [undefined, "damaged", "{}"]) {
    expect(learnerGrade({ metadata: metadataWithGrade({ metadata: other }, "8") })).toBeUndefined();
  }
});

test("what the form doesn't hold is saved as the school knows it", () => {
  const known = {
    ...{ profile_image: "/me.png", school_id: 5, language: 2, time_zone: "Asia/Kabul" },
    ...{ time_slot: "Morning", date_of_birth: "2012-03-21", is_email_verified: 1 as const },
  };
  const edits = { full_name: "Zarmina", phone_number: "", email: "", gender: 1, grade: "8" };
  expect(profileToSave(known, edits, "93")).toMatchObject(known);
});
