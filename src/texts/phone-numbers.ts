import { latinDigits } from "../core/values/numbers";
import { countryCodes } from "./countries";

/** Longest first, so that "1268" is not taken for "1". */
const dialingCodes = countryCodes
  .map(({ code }) => code.replace(/\D/g, ""))
  .sort((first, second) => second.length - first.length);

/** Splits a number, however it is written, into dialling code and national number. */
export function parsePhoneNumber(text: string | null | undefined): {
  countryCode: string;
  number: string;
} {
  const digits = text?.replace(/\D/g, "") ?? "";
  const countryCode = digits && (dialingCodes.find((code) => digits.startsWith(code)) ?? "");
  return { countryCode, number: digits.slice(countryCode.length) };
}

export function combinePhoneNumber(countryCode: string, number: string): string {
  return number && countryCode.replace("-", "") + latinDigits(number);
}
