import { LanguageEnum, type LanguageKey } from "../core/language-list";

/**
 * What a certificate says. The page that draws it stands alone in a frame: it shares this file with
 * the program, and nothing that is large.
 */

/** As the server sends it. */
export type CertificateRecord = {
  full_name?: string;
  /** The class's display name. */
  alias?: string | null;
  grade?: string | number;
  subject?: string;
  /** A `value` of `LanguageEnum`. */
  default_language?: number | string;
  avg_accuracy?: number;
  /** Local time. */
  certified_on?: string | null;
  /** JSON text of a `CertificateDesign`. */
  certificate_json?: string | null;
};

export type CertificateDesign = {
  cert_type?: string;
  certificate_primary_color?: string;
  certificate_secondary_color?: string;
  primary_text_color?: string;
  secondary_text_color?: string;
  logos?: { left_logo?: string; center_logo?: string; right_logo?: string };
  signature?: { name?: string; sign_img?: string; designation?: string };
  /** Markup with the places "__NAME_LINE__" and "__COURSE_TITLE__". */
  body_text?: string;
};

export type CertificateMessage =
  | { type: "CERT_DATA"; payload?: CertificateRecord; isMobileApp: boolean }
  | { type: "DOWNLOAD_PDF"; payload: { isMobileApp: boolean } };

const WORDS = {
  en: {
    lang: "en",
    course: "English",
    title: "CERTIFICATE",
    date: "Date",
    loading: "Loading Certificate..",
  },
  pu: {
    lang: "ps",
    course: "Pashto",
    title: "مننلیک",
    date: "نېټه",
    loading: "..د سند بار کول",
  },
  da: {
    lang: "fa",
    course: "Dari",
    title: "سپاس\u200C\u200Cنامه",
    date: "تاریخ",
    loading: "..گواهینامه بارگذاری",
  },
} satisfies Record<LanguageKey, object>;

export const wordsOf = ({ default_language }: CertificateRecord) =>
  WORDS[LanguageEnum[Number(default_language)]?.key ?? "da"];

const SUFFIXES: Partial<Record<Intl.LDMLPluralRule, string>> = { one: "st", two: "nd", few: "rd" };
const ordinals = new Intl.PluralRules("en", { type: "ordinal" });

/** "23rd June, 2025" */
export function dateOf({ certified_on }: CertificateRecord): string {
  if (!certified_on) return "-";
  const date = new Date(certified_on);
  const day = date.getDate();
  const month = date.toLocaleString("en", { month: "long" });
  return `${day}${SUFFIXES[ordinals.select(day)] ?? "th"} ${month}, ${date.getFullYear()}`;
}

const nameOf = ({ full_name }: CertificateRecord) => full_name || "-";

export function courseOf(record: CertificateRecord): string {
  const { alias, grade, subject } = record;
  return alias || `Grade ${grade} - ${subject} (${wordsOf(record).course})`;
}

export function designOf({ certificate_json }: CertificateRecord): CertificateDesign {
  return JSON.parse(certificate_json || "null") ?? {};
}

export function ribbonOf(record: CertificateRecord, { cert_type }: CertificateDesign): string {
  const kind = cert_type || "completion";
  return wordsOf(record) === WORDS.en ? `of ${kind}` : kind;
}

const escape = (text: string) =>
  text.replace(/[&<>"]/g, (character) => `&#${character.charCodeAt(0)};`);

/** Each place is filled once, in one pass: a name may hold anything, also the other place's name. */
export function bodyOf(record: CertificateRecord, { body_text = "" }: CertificateDesign): string {
  const values: Record<string, string> = {
    __NAME_LINE__: `<span id="fName">${escape(nameOf(record))}</span>`,
    __COURSE_TITLE__: `<b>${escape(courseOf(record))}</b>`,
  };
  return body_text.replace(/__NAME_LINE__|__COURSE_TITLE__/g, (place) => {
    const value = values[place] ?? place;
    delete values[place];
    return value;
  });
}
