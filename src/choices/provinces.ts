import type { Province } from "../tenants/provinces";

type Place = Pick<Province, "name" | "nameFa" | "namePa">;

/** Which name of a place the titles of `LanguageEnum` stand for. */
const NAMES: Record<string, keyof Place> = { dari: "nameFa", pashto: "namePa" };

/** One option for each place, by its name in a language, which is also what a form stores. */
function optionsOf(places: Place[], language: string) {
  return places
    .map((place) => {
      const label = place[NAMES[language] ?? "name"];
      return { value: label, label, labelInEnglish: place.name };
    })
    .sort((first, second) => first.label.localeCompare(second.label));
}

/** `language` is a title of `LanguageEnum`. */
export const getProvincesDropdownData = (language: string, provinces: Province[] = []) =>
  optionsOf(provinces, language);

/** The districts of the province that was chosen in the same language. */
export function getRegionsDropdownData(
  language: string,
  province: string,
  provinces: Province[] = [],
) {
  const chosen = provinces.find((entry) => entry[NAMES[language] ?? "name"] === province);
  return optionsOf(chosen?.districts ?? [], language);
}
