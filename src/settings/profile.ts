import type { Id, UserSession } from "../core/records";
import { ask } from "../core/server/ask";
import { learnerGrade } from "../core/session/learner-grade";
import { combinePhoneNumber, parsePhoneNumber } from "../texts/phone-numbers";
import { checkForm } from "../ui/form-rules";

/** What the school knows of a person, and what the person may change. */

type Details = {
  full_name: string;
  phone_number: string;
  profile_image: string;
  school_id: Id;
  /** The number of a gender in `EnumGendersData`. */
  gender: number;
  email: string;
  /** These can be seen alone, and only at the religious-studies school. */
  language: number;
  time_zone: string;
  time_slot: string;
  date_of_birth: string;
  is_phone_number_verified: 0 | 1;
  is_email_verified: 0 | 1;
};

/** A device without a connection knows less than the server. */
export type Profile = { [Field in keyof Details]?: Details[Field] | null } & {
  b2c_school_name?: string | null;
  /** JSON text. */
  metadata?: unknown;
};

declare module "../core/server/api" {
  interface Operations {
    user_profile: { sends: object; gives: { result?: Profile[] } };
    user_profile_update: {
      sends: Details & { school_name: string; grade: string };
      gives: { result?: UserSession[] };
    };
  }
}

export async function loadProfile(): Promise<Profile | undefined> {
  return (await ask("user_profile"))?.result?.[0];
}

/** What can be typed or chosen. */
export type Edits = {
  full_name: string;
  /** Without the dialling code, which stands beside it. */
  phone_number: string;
  email: string;
  gender: number;
  grade: string;
};

export const validateProfileInfo = (form: Edits) =>
  checkForm<Edits>({ full_name: ({ full_name }) => !full_name.trim() && "name_required" }, form);

const OWN_CODE = "93";

export function splitPhoneNumber(stored?: string | null): { code: string; number: string } {
  const { countryCode, number } = parsePhoneNumber(stored);
  return { code: countryCode || OWN_CODE, number };
}

/** What the form of a profile begins with. */
export const editsOf = (profile: Profile): Edits => ({
  full_name: profile.full_name ?? "",
  phone_number: splitPhoneNumber(profile.phone_number).number,
  email: profile.email ?? "",
  gender: profile.gender ?? 2,
  grade: String(learnerGrade({ metadata: profile.metadata }) ?? ""),
});

/** A number that nobody has touched stays as it was written once. */
export function phoneNumberToSave(
  stored: string | null | undefined,
  code: string,
  number: string,
): string {
  const before = splitPhoneNumber(stored);
  const isSame = before.code === code && before.number === number;
  return isSame ? (stored ?? "") : combinePhoneNumber(code, number);
}

/** The whole profile as it is saved. */
export function profileToSave(profile: Profile, edits: Edits, code: string) {
  return {
    ...edits,
    full_name: edits.full_name.trim(),
    phone_number: phoneNumberToSave(profile.phone_number, code, edits.phone_number),
    profile_image: profile.profile_image ?? "",
    school_id: profile.school_id ?? 0,
    school_name: profile.b2c_school_name ?? "",
    language: profile.language ?? -1,
    time_zone: profile.time_zone ?? "",
    time_slot: profile.time_slot ?? "",
    date_of_birth: profile.date_of_birth ?? "",
    is_phone_number_verified: profile.is_phone_number_verified ?? 0,
    is_email_verified: profile.is_email_verified ?? 0,
  };
}
