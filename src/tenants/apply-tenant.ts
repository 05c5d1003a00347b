import { get } from "svelte/store";
import { callWebAPI } from "../core/server/api";
import { isOnHalvexHost } from "../core/editions";
import { isServerThere, usesDeviceData } from "../core/server/offline";
import { chooseLanguage, isLanguageChosen, languageByNumber, loadTexts } from "../core/language";
import { isHalvexApp, isMerix, isTollan, isZEP, LMS_LIVE_URL } from "../core/settings";
import type { ApiReply, Id } from "../core/records";
import { configStore, type TenantConfig } from "../core/tenant";
import { readList } from "../core/values/lists";
import { Config, HalvexAppConfig, ZEP_Config } from "./built-in";
import { applyColours } from "./colours";
import type { Province } from "./provinces";

declare module "../core/server/api" {
  interface Operations {
    tenant_config: {
      sends: { domain_name: string; is_b2c_enabled: boolean };
      gives: TenantConfig[] | undefined;
    };
  }
}

/** Puts an institution in force; with `withLanguage` a new visitor gets its language, too. */
export function ConfigureTenant(tenants: TenantConfig[], withLanguage = false): TenantConfig[] {
  configStore.update((value) => ({ ...value, config: tenants }));
  applyColours(tenants[0]);
  if (withLanguage) void handleLanguage(tenants[0]);
  return tenants;
}

/** Starts in the institution's language, unless one has been chosen on this device. */
export async function handleLanguage(tenant: TenantConfig): Promise<void> {
  if (isLanguageChosen()) return;
  const language = languageByNumber(tenant.languages === "" ? 0 : tenant.default_language);
  await loadTexts(language.key);
  // On a slow line somebody may have chosen by hand meanwhile.
  if (!isLanguageChosen()) await chooseLanguage(language);
}

/**
 * What the server holds for the host of this page: the first record counts, and there may be none.
 * A quiet look-up keeps its failures from the user.
 */
async function tenantsOfThisHost(
  is_b2c_enabled: boolean,
  { isQuiet = false, showLoader = true } = {},
): Promise<TenantConfig[]> {
  if (get(usesDeviceData)) return [];
  const { error_code, data } = await callWebAPI("tenant_config", {
    domain_name: location.host,
    is_b2c_enabled,
    isMute: isQuiet,
    showLoader,
  });
  return (error_code <= 0 && data) || [];
}

/** The provinces in which this host's institution has learners; nothing when no answer comes. */
export async function getProvincesData(): Promise<Province[] | undefined> {
  const tenants = await tenantsOfThisHost(true).catch(() => undefined);
  return tenants && readList(tenants[0]?.regions_metadata);
}

declare global {
  /** The reply that the entry page asked for while the program was on its way; never rejects. */
  var firstTenants: Promise<ApiReply<TenantConfig[]> | undefined> | undefined;
}

/** The host's own institutions; nothing when no answer comes. */
async function askForOwnTenants(): Promise<TenantConfig[] | undefined> {
  const asked = globalThis.firstTenants;
  const first = await asked;
  globalThis.firstTenants = undefined;
  if (first?.error_code === 0 && first.data?.length) return first.data;
  if (asked && !first && !(await isServerThere())) return;
  const lookUp = { isQuiet: true, showLoader: !get(configStore).config.length };
  return tenantsOfThisHost(false, lookUp).catch(() => undefined);
}

/** An app with a brand of its own has its record built in, and so has the main service. */
async function builtInTenants(): Promise<TenantConfig[] | undefined> {
  if (isHalvexApp) return HalvexAppConfig;
  if (isZEP) return ZEP_Config;
  if (isMerix) return (await import("./built-in-afghan")).MerixConfig;
  if (isTollan) return (await import("./built-in-afghan")).TollanConfig;
  if (location.host === LMS_LIVE_URL) return Config;
}

/**
 * Puts the institution in force to which this app or host belongs, for the pages before the
 * sign-in. One that is in force already stays until the new one is there; where none is, a page
 * waits for the result before it shows itself, so that nobody sees another institution's colours.
 * With `withLanguage` an institution that the server knows brings its language, too.
 */
export async function applyOwnTenant(withLanguage = false): Promise<TenantConfig> {
  const inForce = () => get(configStore).config.at(0);
  const builtIn = await builtInTenants();
  const own = builtIn ?? (await askForOwnTenants());
  if (own?.length) return ConfigureTenant(own, withLanguage && !builtIn)[0];
  // Without an answer nothing is stored: the next visit must not begin in the wrong colours.
  return inForce() ?? (own ? ConfigureTenant(Config)[0] : Config[0]);
}

/**
 * The institution for which something is sent. The look-up of a page may have had no answer, and no
 * account must come into being in another institution: then it is asked for again.
 */
export async function ownInstitutionId(): Promise<Id> {
  if (!get(configStore).config.length) await applyOwnTenant();
  const own = get(configStore).config.at(0);
  if (!own) throw new Error("The server does not say whose page this is.");
  return own.id;
}

/** The content repository of a new campus: its id and its name. */
export const getdefaultRepo = () => (isOnHalvexHost() ? "114|Halvex Content Team" : "98|QM");
