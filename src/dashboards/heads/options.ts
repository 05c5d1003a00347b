import dayjs from "dayjs";
import { getLang } from "../../core/language";
import type { Id, Option } from "../../core/records";
import { capitalizeFirstLetter } from "../../core/values/text";
import { ask } from "../../core/server/ask";

/** From what heads choose the part of their schools that a page is about. */

type Place = { id: Id; name: string };

declare module "../../core/server/api" {
  interface Operations {
    /** Each is "2024-03". */
    get_monthly_dropdown_options: { sends: object; gives: { result: string[] } };
    get_regionhead_options: { sends: object; gives: { result: Place[] } };
    get_school_family_region_cities: {
      sends: { school_family_region_id: Id };
      gives: { result: { name: string }[] };
    };
  }
}

export const ALL_MONTHS = "0";
export const ALL_REGIONS = 0;
/** As the control for several choices knows it. */
export const ALL_CITIES = "All";

const monthOption = (value: string): Option<string> => ({
  // A day of the month as local time: as UTC it would be another month west of Greenwich.
  label: dayjs(`${value}-01T00:00:00`).format("MMMM YYYY"),
  value,
});

/** The newest month first. */
export async function loadMonths(): Promise<Option<string>[] | undefined> {
  const data = await ask("get_monthly_dropdown_options", {});
  const months = (data?.result ?? []).map(monthOption);
  return data && [{ label: getLang("all_months"), value: ALL_MONTHS }, ...months];
}

/** With the chosen month, which the server doesn't list before it has results. */
export function withMonth(known: Option<string>[], month: string): Option<string>[] {
  if (month === ALL_MONTHS || known.some(({ value }) => value === month)) return known;
  return [...known.slice(0, 1), monthOption(month), ...known.slice(1)];
}

const regionOption = ({ id, name }: Place): Option => ({
  label: capitalizeFirstLetter(name),
  value: id,
});

/** Those of the network. */
export async function loadRegions(school_family_id: Id): Promise<Option[] | undefined> {
  const data = await ask("get_school_family_regions", { school_family_id });
  const all = { label: getLang("all_regions"), value: ALL_REGIONS };
  return data && [all, ...(data.result ?? []).map(regionOption)];
}

/** Those of a region's head. */
export async function loadOwnRegions(): Promise<Option[] | undefined> {
  const data = await ask("get_regionhead_options", {});
  return data && (data.result ?? []).map(regionOption);
}

export async function loadCities(
  school_family_region_id: Id,
): Promise<Option<string>[] | undefined> {
  const all = { label: ALL_CITIES, value: ALL_CITIES };
  if (!Number(school_family_region_id)) return [all];
  const data = await ask("get_school_family_region_cities", { school_family_region_id });
  const cities = (data?.result ?? []).map(({ name }) => ({
    label: capitalizeFirstLetter(name),
    value: name,
  }));
  return data && [all, ...cities];
}
