import type { Option } from "../core/records";
import { capitalizeFirstLetter } from "../core/values/text";
import { AmbrelVellLanguageEnum } from "./languages";
import { EnumTimeZonesData } from "./time-zones";

/** By what the religious-studies school plans the lessons of a learner, beside the time slots. */

export const STUDY_LANGUAGE_OPTIONS: Option[] = AmbrelVellLanguageEnum.map(({ title, value }) => ({
  label: capitalizeFirstLetter(title),
  value,
}));

export const TIME_ZONE_OPTIONS: Option[] = EnumTimeZonesData.map(({ title, value }) => ({
  label: title,
  value,
}));
