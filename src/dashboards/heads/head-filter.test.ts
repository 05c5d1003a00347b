import { beforeEach, expect, test, vi } from "vitest";
import { provideTexts } from "../../core/language";
import { callWebAPI } from "../../core/server/api";
import { filterStore, regionsStore, updateUserStore } from "../../core/stores";
import { HeadFilter } from "./head-filter.svelte";
import { withMonth } from "./options";

vi.mock("../../core/server/api", async (original) => ({
  ...(await original<typeof import("../../core/server/api")>()),
  callWebAPI: vi.fn(),
}));

provideTexts("en", { all_months: "All Months", all_regions: "All Regions" }, async () => ({}));

const places = {
  get_regionhead_options: [
    { id: 21, name: "north zone" },
    { id: 22, name: "South" },
  ],
  get_school_family_region_cities: [{ name: "Herat" }],
};

const answer = () =>
  vi
    .mocked(callWebAPI)
    .mockImplementation(
      async (name) => ({ error_code: 0, data: { result: places[name as never] ?? [] } }) as never,
    );

beforeEach(() => {
  filterStore.set({});
  regionsStore.set([]);
  vi.setSystemTime("2024-03-31T12:00:00");
  answer();
});

test("the head of a region begins with the first one, and finds the last one again", async () => {
  updateUserStore({ active_role: "regionhead" });
  const filter = new HeadFilter();
  expect(filter.place).toBeUndefined();
  await vi.waitFor(() => expect(filter.places?.city).toBe("Herat"));
  expect(filter.places).toMatchObject({ year: 2024, month: 3, school_family_region_id: 21 });
  expect(filter.regions.value?.[0].label).toBe("North zone");

  filter.region = 22;
  expect(filter.city).toBe("");
  expect(new HeadFilter().place?.school_family_region_id).toBe(22);
});

test("a list that did not come is asked for again, and only a region holds up the figures", async () => {
  vi.mocked(callWebAPI).mockRejectedValue(new Error("offline"));
  updateUserStore({ active_role: "networkhead" });
  const { months, place } = new HeadFilter();
  await vi.waitFor(() => expect(months.hasFailed).toBe(true));
  expect(place).toBeDefined();

  updateUserStore({ active_role: "regionhead" });
  const filter = new HeadFilter();
  await vi.waitFor(() => expect(filter.regions.hasFailed).toBe(true));
  expect(filter.place).toBeUndefined();
  answer();
  await filter.regions.retry();
  expect(filter.place?.school_family_region_id).toBe(21);
});

test("the head of the network begins with all regions of this month", () => {
  updateUserStore({ active_role: "networkhead" });
  const filter = new HeadFilter();
  filter.city = "All";
  expect(filter.places).toEqual({ year: 2024, month: 3, school_family_region_id: 0, city: "" });
  filter.month = "0";
  expect(filter.place).toMatchObject({ year: 0, month: 0 });
  expect(new HeadFilter().month).toBe("0");

  // A region narrows down the schools, not the network's figures.
  filter.region = 22;
  expect(filter.places?.school_family_region_id).toBe(22);
  expect(filter.place?.school_family_region_id).toBe(0);
});

test("a month that has just begun is offered before the server lists it", async () => {
  updateUserStore({ active_role: "networkhead" });
  const { month, months } = new HeadFilter();
  await vi.waitFor(() => expect(months.value).toHaveLength(1));
  const labels = (chosen: string) => withMonth(months.value!, chosen).map(({ label }) => label);
  expect(labels(month)).toEqual(["All Months", "March 2024"]);
  expect(labels("0")).toEqual(["All Months"]);
});
