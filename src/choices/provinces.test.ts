import { expect, test } from "vitest";
import { provinces } from "../tenants/provinces";
import { getProvincesDropdownData, getRegionsDropdownData } from "./provinces";

const find = (wanted: string) => provinces.find(({ name }) => name === wanted)!;
const two = [find("Kabul"), find("Urozgan")];

test("a province is chosen by its name in the reader's language, and leads to its districts", () => {
  const labels = getProvincesDropdownData("dari", two).map(({ label }) => label);
  expect(labels).toEqual(["اورزگان", "کابل"]);
  expect(getProvincesDropdownData("english", two)[0]).toEqual({
    value: "Kabul",
    label: "Kabul",
    labelInEnglish: "Kabul",
  });
  const districts = getRegionsDropdownData("dari", "کابل", two);
  expect(districts).toHaveLength(two[0].districts.length);
  expect(districts).toContainEqual(expect.objectContaining({ label: "پغمان" }));
  expect(getRegionsDropdownData("english", "کابل", two)).toEqual([]);
  expect(getProvincesDropdownData("english", undefined)).toEqual([]);
});
