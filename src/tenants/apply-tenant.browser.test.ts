/*
 * Runs the tenant functions in a browser and checks what they leave behind: colours on the root
 * element, the language and the stored configuration. All three outlive a test, so the hook resets
 * them before each one. A test that needs a slow or failing server awaits spoilNextLookUp first
 * and starts the look-up afterwards.
 */
import { get } from "svelte/store";
import { beforeEach, expect, test, vi } from "vitest";
import { LanguageStore } from "../core/language";
import { API_SERVICE } from "../core/server/service";
import { configStore, type TenantConfig } from "../core/tenant";
import {
  applyOwnTenant,
  ConfigureTenant,
  getProvincesData,
  handleLanguage,
  ownInstitutionId,
} from "./apply-tenant";
import { Config, HalvexAppConfig } from "./built-in";

const root = document.documentElement;
const themeColour = () => root.style.getPropertyValue("--theme-color").trim();
/**
 * The fault is used up by one tenant/config look-up, so a test with two failing ones has to order
 * it twice.
 */
const spoilNextLookUp = (how: string) => fetch(`/demo/next?path=tenant/config&${how}`);

beforeEach(() => {
  configStore.set({ config: [] });
  LanguageStore.set({ currentSystemLanguage: "", currentSystemLanguageValue: 0 });
  root.removeAttribute("style");
});

test("an institution brings its own colours and nothing is left of the last one's", () => {
  // applyColours replaces the whole style attribute, so this font size has to vanish as well.
  root.style.fontSize = "40px";
  expect(ConfigureTenant(HalvexAppConfig)).toBe(HalvexAppConfig);
  expect(root.getAttribute("style")).toBe(
    "--theme-color:  #00c1ff;--secondary-theme-color:  #99e6ff;" +
      "--primary-theme-text-color:  #151c72;--secondary-theme-text-color:  #151c72;" +
      "--login_background_color:#151c72",
  );
});

// An empty languages field counts as number 0 whatever default_language says: 2 gives dari in the
// first row but english in the third. An earlier choice makes handleLanguage return at once.
test.each<[Partial<TenantConfig>, string, string]>([
  [{ languages: "1,2", default_language: 2 }, "", "dari"],
  [{ languages: "1,2", default_language: 2 }, "pashto", "pashto"],
  [{ languages: "", default_language: 2 }, "", "english"],
  [{ languages: "1,2", default_language: undefined }, "", "english"],
])("a tenant with %o and a visitor who chose %j: %s", async (fields, chosen, expected) => {
  LanguageStore.update((store) => ({ ...store, currentSystemLanguage: chosen }));
  await handleLanguage({ ...Config[0], ...fields });
  expect(get(LanguageStore).currentSystemLanguage).toBe(expected);
});

test("the institution in force stays until the host's own one is there", async () => {
  ConfigureTenant(HalvexAppConfig);
  await spoilNextLookUp("wait=50");
  const applied = applyOwnTenant();
  // applyOwnTenant awaits before it stores anything, so the old colour must still show here.
  expect(themeColour()).toBe("#00c1ff");
  const tenant = await applied;
  expect(get(LanguageStore).currentSystemLanguage).toBe("");
  expect(get(configStore).config).toEqual([tenant]);
  expect(themeColour()).toBe(tenant.primary_color);
  expect(tenant.id).not.toBe(HalvexAppConfig[0].id);
});

test("the institution brings its language to a page that asks for it", async () => {
  await applyOwnTenant(true);
  // ConfigureTenant starts handleLanguage without awaiting it, so the language may arrive after
  // applyOwnTenant has resolved.
  await expect.poll(() => get(LanguageStore).currentSystemLanguage).toBe("english");
});

test("a look-up without an answer changes nothing, and the page still has a tenant", async () => {
  await spoilNextLookUp("status=500");
  expect(await applyOwnTenant()).toBe(Config[0]);
  expect(get(configStore).config).toEqual([]);
  // An account must not be made in that tenant.
  await spoilNextLookUp("status=500");
  await expect(ownInstitutionId()).rejects.toThrow();
  // The store is still empty after the failure, so this second call asks the server anew.
  expect(await ownInstitutionId()).not.toBe(Config[0].id);

  ConfigureTenant(HalvexAppConfig);
  await spoilNextLookUp("status=500");
  expect(await applyOwnTenant()).toEqual(HalvexAppConfig[0]);
});

test("the host's provinces, or nothing when the server fails", async () => {
  const provinces = await getProvincesData();
  expect(provinces?.[0]).toMatchObject({ id: expect.any(Number), districts: expect.any(Array) });
  await spoilNextLookUp("status=500");
  expect(await getProvincesData()).toBeUndefined();
});

test.each(["{}", "", "[{"])("a region table that holds %j has no provinces", async (stored) => {
  // Valid JSON that is no list, an empty text and broken JSON must all give an empty list;
  // undefined is kept for a missing answer.
  const data = [{ ...Config[0], regions_metadata: stored }] as never;
  vi.spyOn(API_SERVICE, "request").mockResolvedValueOnce({ error_code: 0, data });
  expect(await getProvincesData()).toEqual([]);
});
