/** With a master reviewer beside them, the content service knows its reviewers as "cr1". */
export function normalizeCmsRoles(joined: string): string {
  const roles = joined.split(",");
  if (!roles.includes("cr3")) return joined;
  return roles.map((role) => (role === "cr" ? "cr1" : role)).join();
}
