import { getLangOfComputedKey } from "../language";
import { EnumGamesModuleTypes, EnumSupportedContent } from "./content-types";

const NAMED = new Set<string>([...Object.values(EnumSupportedContent), ...EnumGamesModuleTypes]);

/** What a kind of content is called; a file without one, such as a PDF, is called by its type. */
export function contentName(type: string): string {
  const key = type.toLowerCase();
  return (NAMED.has(key) && getLangOfComputedKey(key)) || type.toUpperCase();
}
