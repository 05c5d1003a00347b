import { get } from "svelte/store";
import { NETWORK_HEAD_DASHBOARD_FILTER } from "../../core/constants";
import { EnumRoles } from "../../core/enums";
import { keepFilter, keptFilter } from "../../core/filters";
import type { Id, Option } from "../../core/records";
import { regionsStore, userStore } from "../../core/stores";
import { getCurrentYearAndMonth } from "../../core/values/time";
import { followDay } from "../../reports/follow-day";
import { Loadable } from "../../ui/loadable.svelte";
import {
  ALL_CITIES,
  ALL_REGIONS,
  loadCities,
  loadMonths,
  loadOwnRegions,
  loadRegions,
} from "./options";
import type { Head, InCities, InRegion } from "./report";

type Kept = { selectedMonth?: string; selectedRegion?: Id; selectedCity?: string | null };

/** The month, the region and the cities that a head has chosen; they hold on all of the pages. */
export class HeadFilter {
  readonly head: Head;

  /** Until somebody chooses one, this month. */
  #month = $derived.by(() => {
    followDay();
    return this.#kept.selectedMonth ?? getCurrentYearAndMonth();
  });
  #region = $state<Id>(this.#kept.selectedRegion ?? ALL_REGIONS);
  /** Nothing until somebody chooses. */
  #city = $state(this.#kept.selectedCity || undefined);

  readonly months = new Loadable(loadMonths);
  readonly regions = new Loadable(() =>
    this.head === EnumRoles.REGION_HEAD
      ? this.#findOwnRegions()
      : loadRegions(get(userStore).school_family_id ?? 0),
  );
  readonly cities = new Loadable(loadCities);

  /** A region's head begins with all cities; a single one has no "All" beside it. */
  #firstCity = $derived.by(() => {
    const cities = this.cities.value ?? [];
    if (this.head !== EnumRoles.REGION_HEAD || cities.length < 2) return "";
    return cities.length === 2 ? cities[1].value : ALL_CITIES;
  });

  /**
   * What the figures are about: for the network's head always all regions. Nothing until the region
   * of a region's head is known.
   */
  place = $derived.by((): InRegion | undefined => {
    followDay();
    const region = this.head === EnumRoles.REGION_HEAD ? this.#region : ALL_REGIONS;
    if (this.head === EnumRoles.REGION_HEAD && !region) return;
    const [year, month = 0] = this.#month.split("-").map(Number);
    return { year, month, school_family_region_id: region };
  });
  /** As the server is told. */
  #cities = $derived(this.city === ALL_CITIES ? "" : this.city);
  /** What the lists of schools are about. */
  places = $derived<InCities | undefined>(
    this.place && {
      ...this.place,
      school_family_region_id: this.#region,
      city: this.#cities,
    },
  );

  constructor() {
    const { active_role } = get(userStore);
    this.head = active_role === EnumRoles.REGION_HEAD ? active_role : EnumRoles.NETWORK_HEAD;
    void this.months.load();
    void this.regions.load();
    void this.cities.load(this.#region);
  }

  /** Asked for once in a session; it begins with the first one. */
  async #findOwnRegions(): Promise<Option[] | undefined> {
    const known = get(regionsStore);
    if (!known.length) this.#region = ALL_REGIONS;
    const regions = known.length ? known : await loadOwnRegions();
    if (!regions) return;
    regionsStore.set(regions);
    const isKnown = regions.some(({ value }) => value === this.#region);
    if (regions.length && !isKnown) this.region = regions[0].value;
    return regions;
  }

  get month(): string {
    return this.#month;
  }
  set month(month: string) {
    this.#month = month;
    this.#keep({ selectedMonth: month });
  }

  get region(): Id {
    return this.#region;
  }
  set region(region: Id) {
    this.#region = region;
    this.#city = undefined;
    this.#keep({ selectedRegion: region, selectedCity: null });
    void this.cities.load(region);
  }

  get city(): string {
    return this.#city ?? this.#firstCity;
  }
  set city(city: string) {
    this.#city = city;
    this.#keep({ selectedCity: city });
  }

  get #kept(): Kept {
    return keptFilter<Kept>(NETWORK_HEAD_DASHBOARD_FILTER);
  }
  #keep(fields: Kept): void {
    keepFilter(NETWORK_HEAD_DASHBOARD_FILTER, fields);
  }
}
