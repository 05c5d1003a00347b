import { type Language, languageByTitle } from "../core/language";
import type { Province } from "../tenants/provinces";

type Place = Pick<Province, "name" | "nameFa" | "namePa">;

const NAMES: Record<Language["title"], "name" | "nameFa" | "namePa"> = {
  english: "name",
  pashto: "namePa",
  dari: "nameFa",
};

/** Which field names a place in a language; `title` is empty until one has been chosen. */
export const placeNameIn = (title: string) => NAMES[languageByTitle(title)?.title ?? "english"];

/** One option for each place, by its name in a language, which is also what a form stores. */
function optionsOf(places: Place[], language: string) {
  return places
    .map((place) => {
      const label = place[placeNameIn(language)];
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
  const chosen = provinces.find((entry) => entry[placeNameIn(language)] === province);
  return optionsOf(chosen?.districts ?? [], language);
}
