import { LanguageEnum } from "../language-list";

/** How texts and names are shown. */

export function capitalizeFirstLetter(text: string): string {
  return text.charAt(0).toUpperCase() + text.slice(1);
}

/** Something that comes back into a field in which the next text has been begun: neither is lost. */
export const joinTexts = (...texts: string[]) => texts.filter(Boolean).join(" ");

/** The first name, and the rest of a full name. */
export function getName(fullName: unknown): [first: string, rest: string] {
  const [first, ...rest] = typeof fullName === "string" ? fullName.trim().split(" ") : [""];
  return [first, rest.join(" ")];
}

/** What a class is called: its alias, else what is taught to whom. */
export function classNameFormate({
  alias,
  subject,
  grade,
  section,
}: {
  alias?: string | null;
  subject?: string;
  grade?: string | number;
  section?: string;
}): string {
  return alias || [subject, grade, section].join(" ");
}

/** The part of a school's own text for a language; the whole text when it has no such part. */
export function LandingPageTextFormatter(text: string, language: string): string {
  const key = LanguageEnum.find(({ title }) => title === language)?.key;
  const part = key && new RegExp(`<${key}>(.*?)</${key}>`, "s").exec(text);
  return part ? part[1] : text;
}
