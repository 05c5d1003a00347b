import type { TenantConfig } from "../core/tenant";

/**
 * Whether letters are dark, by what the eye makes of red, green and blue. Light ones need a darker
 * ground than the institution's colour often is: the class "dark-letters" leaves it as it is.
 */
export function isDark(colour?: string | null): boolean {
  const digits = colour || "#ffffff";
  const [red, green, blue] = [1, 3, 5].map((start) => parseInt(digits.slice(start, start + 2), 16));
  return 0.3 * red + 0.6 * green + 0.1 * blue < 128;
}

/** Paints the program in an institution's colours; the style sheet has what it lacks. */
export function applyColours(tenant: TenantConfig): void {
  const colours = [
    ["--theme-color:  ", tenant.primary_color],
    ["--secondary-theme-color:  ", tenant.secondary_color],
    ["--primary-theme-text-color:  ", tenant.primary_text_color],
    ["--secondary-theme-text-color:  ", tenant.secondary_text_color],
    ["--login_background_color:", tenant.background_color],
  ].filter(([, colour]) => colour);
  const root = document.documentElement;
  root.setAttribute("style", colours.map((declaration) => declaration.join("")).join(";"));
  root.classList.toggle("dark-letters", isDark(tenant.primary_text_color));
}
