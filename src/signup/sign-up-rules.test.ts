/*
 * Checks which sign-up fields are found wrong, and how this changes with the institution. The
 * rules read the institution from shared state, so the tests change it with `serveAs` and pass the
 * same form again.
 */
import "../texts/english.fixture";
import { beforeEach, expect, test, vi } from "vitest";
import { configStore, type TenantConfig } from "../core/tenant";
import {
  validateExamEducationalInfo,
  validateExamPersonalInfo,
  validatePersonalInformation,
} from "./sign-up-rules";

// Keeps messages off the screen; the tests look only at what is returned.
vi.mock("../core/toast", () => ({ showToast: vi.fn() }));

/** The fields that are wrong. */
const wrong = (faults: object | false) =>
  Object.entries(faults).flatMap(([name, fault]) => (fault ? name : []));

/**
 * Sets both marks of an institution, its host name and its tenant id, so that a test can change
 * one and leave the other ordinary.
 */
function serveAs(hostname: string, id = 7) {
  vi.stubGlobal("location", { hostname, search: "" });
  configStore.set({ config: [{ id } as TenantConfig] });
}
// Puts an ordinary institution back before each test, so that a special one does not carry over.
beforeEach(() => serveAs("school.test"));

test("a home is asked for where there are provinces, a birthday for the entrance exams", () => {
  const form = { full_name: "", province: "", date_of_birth: "" };
  expect(wrong(validatePersonalInformation(form, true))).toEqual(["full_name", "province"]);
  expect(wrong(validatePersonalInformation(form, false))).toEqual(["full_name"]);
  serveAs("tollan.localhost");
  expect(wrong(validatePersonalInformation(form, false))).toEqual(["full_name", "date_of_birth"]);
});

test("a phone number can be wrong, and the religious-studies school asks for no city", () => {
  const form = { full_name: "Nadia", city: "", phone_number: "07" };
  expect(validateExamPersonalInfo(form)).toMatchObject({
    city: { errorStr: "City is required" },
    phone_number: { errorStr: "Contact No is invalid" },
  });
  // Only the id differs from before, so the missing city is excused by it alone.
  serveAs("school.test", 498);
  expect(wrong(validateExamPersonalInfo(form))).toEqual(["phone_number"]);
});

test("a school that is not in the list needs its name", () => {
  const form = { grade: "9", ep_school_name: "other", other_school: "" };
  expect(wrong(validateExamEducationalInfo(form))).toEqual(["other_school"]);
  expect(validateExamEducationalInfo({ ...form, ep_school_name: "Amber School" })).toBe(false);
});
