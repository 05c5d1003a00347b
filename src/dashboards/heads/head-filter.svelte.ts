import { get } from "svelte/store";
import { NETWORK_HEAD_DASHBOARD_FILTER } from "../../core/constants";
import { EnumRoles } from "../../core/enums";
import { getPersistedFilter } from "../../core/filters";
import type { Id, Option } from "../../core/records";
import { regionsStore, userStore } from "../../core/stores";
import { latest } from "../../core/values/latest";
import { getCurrentYearAndMonth } from "../../core/values/time";
import { keepFilter } from "../../reports/ranges";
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
  #kept: Kept = getPersistedFilter<Kept>(NETWORK_HEAD_DASHBOARD_FILTER) || {};

  #month = $state(this.#kept.selectedMonth ?? getCurrentYearAndMonth());
  #region = $state<Id>(this.#kept.selectedRegion ?? ALL_REGIONS);
  #city = $state(this.#kept.selectedCity ?? "");

  months = $state.raw<Option<string>[]>([]);
  /** Nothing while they load. */
  regions = $state.raw<Option[]>();
  cities = $state.raw<Option<string>[]>([]);

  /**
   * What the figures are about: for the network's head always all regions. Nothing until the region
   * of a region's head is known.
   */
  place = $derived.by((): InRegion | undefined => {
    const region = this.head === EnumRoles.REGION_HEAD ? this.#region : ALL_REGIONS;
    if (this.head === EnumRoles.REGION_HEAD && !region) return;
    const [year, month = 0] = this.#month.split("-").map(Number);
    return { year, month, school_family_region_id: region };
  });
  /** As the server is told. */
  #cities = $derived(this.#city === ALL_CITIES ? "" : this.#city);
  /** What the lists of schools are about. */
  places = $derived<InCities | undefined>(
    this.place && {
      ...this.place,
      school_family_region_id: this.#region,
      city: this.#cities,
    },
  );

  constructor() {
    const { active_role, school_family_id = 0 } = get(userStore);
    this.head = active_role === EnumRoles.REGION_HEAD ? active_role : EnumRoles.NETWORK_HEAD;
    void loadMonths().then((months) => (this.months = months));
    if (this.head === EnumRoles.REGION_HEAD) void this.#findOwnRegions();
    else void loadRegions(school_family_id).then((regions) => (this.regions = regions));
    if (this.#region) void this.#findCities();
  }

  /** Asked for once in a session; it begins with the first one. */
  async #findOwnRegions(): Promise<void> {
    const known = get(regionsStore) ?? [];
    if (!known.length) this.#region = ALL_REGIONS;
    this.regions = known.length ? known : await loadOwnRegions();
    regionsStore.set(this.regions);
    const isKnown = this.regions.some(({ value }) => value === this.#region);
    if (this.regions.length && !(known.length && isKnown)) this.region = this.regions[0].value;
  }

  #newestCities = latest(loadCities);

  async #findCities(): Promise<void> {
    const cities = await this.#newestCities(this.#region);
    if (!cities) return;
    this.cities = cities;
    // All are ticked; a single one has no "All" beside it.
    if (this.head === EnumRoles.REGION_HEAD && cities.length > 1 && !this.#city) {
      this.city = cities.length === 2 ? cities[1].value : ALL_CITIES;
    }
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
    this.#city = "";
    this.cities = [];
    this.#keep({ selectedRegion: region, selectedCity: null });
    void this.#findCities();
  }

  get city(): string {
    return this.#city;
  }
  set city(city: string) {
    this.#city = city;
    this.#keep({ selectedCity: city });
  }

  #keep(fields: Kept): void {
    keepFilter(NETWORK_HEAD_DASHBOARD_FILTER, fields);
  }
}
