import { expect, test } from "vitest";
import { latestCode, readClassCode, summarizeClassCodes } from "./class-codes";

test.each([
  ["Science-7-A-0326", "Science", "7", "A", 2026],
  ["English-Pre-Nursery-B-0925", "English", "Pre-Nursery", "B", 2025],
  ["Physics-A-Level-C-0124", "Physics", "A-Level", "C", 2024],
  ["Self-Study-O-Level-A-0324", "Self-Study", "O-Level", "A", 2024],
  ["Social Studies-11--0324", "Social Studies", "11", "", 2024],
  ["MAT7A", "MAT7A", "", "", 0],
])("the code %s is read from its end", (code, subject, grade, section, year) => {
  expect(readClassCode(code)).toMatchObject({ subject, grade, section, year });
});

test("the latest class is found by year and month, not by the order of the list", () => {
  expect(latestCode(["English-6-A-0324", "English-7-A-0924", "English-5-A-1223"])).toBe(
    "English-7-A-0924",
  );
});

test("a list tells what somebody teaches, and of learners what they learn", () => {
  const taught = "Mathematics-5-A-0324,Science-5-B-0324,Mathematics-A-Level-A-0324";
  expect(summarizeClassCodes("Biology-9-A-0324", taught)).toEqual({
    grade: "5,A-Level",
    subject: "Mathematics,Science",
  });
  expect(summarizeClassCodes("Biology-9-A-0324", "").grade).toBe("9");
  expect(summarizeClassCodes(null, null)).toEqual({ grade: "", subject: "" });
});
