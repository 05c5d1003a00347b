import { expect, test } from "vitest";
import { getPersistedFilter, persistFilter, persistPagination } from "./filters";
import { filterStore } from "./stores";

test("lists keep their memory apart, and begin anew after a sign-out", () => {
  persistFilter({ grade: "5" }, "classes");
  persistPagination({ page: 3 }, "classPagination");
  persistFilter(null, "learner");
  expect(getPersistedFilter("classes")).toEqual({ grade: "5" });
  expect(getPersistedFilter("classPagination")).toEqual({ page: 3 });
  expect(getPersistedFilter("learner")).toBeNull();

  filterStore.set(null);
  expect(getPersistedFilter("classes")).toBe("");
  expect(getPersistedFilter("toString")).toBe("");
  persistFilter("", "classPagination");
  expect(getPersistedFilter("classPagination")).toBe("");
});
