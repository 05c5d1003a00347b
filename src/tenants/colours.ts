import type { TenantConfig } from "../core/tenant";

/** Paints the program in an institution's colours. */
export function applyColours(tenant: TenantConfig): void {
  const colours = [
    `--theme-color:  ${tenant.primary_color}`,
    `--secondary-theme-color:  ${tenant.secondary_color}`,
    `--primary-theme-text-color:  ${tenant.primary_text_color}`,
    `--secondary-theme-text-color:  ${tenant.secondary_text_color}`,
    `--login_background_color:${tenant.background_color}`,
  ];
  document.documentElement.setAttribute("style", colours.join(";"));
}
