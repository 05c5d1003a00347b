/*
 * Holds the rules for the forms of the sign-up, one validator for each. A validator gives
 * `checkForm` a table with a rule per field; a rule gets the whole form and returns the key of a
 * message, or false when the field is fine. A form with an empty city thus yields "city_required"
 * under `city`, which reaches the caller as "City is required". Some rules also ask which
 * institution or app is running, at the time of the check.
 */
import {
  isAmbrelVellInstance,
  isMobileSupportedAppEnvironment,
  isTollanInstance,
} from "../core/editions";
import type { Id } from "../core/records";
import { validatePhoneNumber } from "../core/values/validation";
import { checkForm } from "../ui/form-rules";
import { OTHER_SCHOOL } from "./schools";

/** What is wrong with the forms of the sign-up, which people are told; false for nothing. */

type GoogleUser = Record<"email" | "first_name" | "last_name", string>;

export const validateUserGoogleData = (form: GoogleUser) =>
  checkForm<GoogleUser>(
    {
      email: ({ email }) => !email && "email_address_required",
      first_name: ({ first_name }) => !first_name && "first_name_required",
      last_name: ({ last_name }) => !last_name && "last_name_required",
    },
    form,
  );

type Person = Record<"full_name" | "province" | "date_of_birth", string>;

/** Not every institution says in which provinces its learners live. */
export const validatePersonalInformation = (form: Person, hasProvinces: boolean) =>
  checkForm<Person>(
    {
      // Trimmed first, so a name of spaces alone counts as missing.
      full_name: ({ full_name }) => !full_name.trim() && "full_name_required",
      // All three conditions must hold: an empty province is accepted where there are none to
      // choose from and in the mobile app.
      province: ({ province }) =>
        hasProvinces && !isMobileSupportedAppEnvironment() && !province && "province_required",
      date_of_birth: ({ date_of_birth }) =>
        isTollanInstance() && !date_of_birth && "date_of_birth_required",
    },
    form,
  );

type Examinee = Record<"full_name" | "city" | "phone_number", string>;

export const validateExamPersonalInfo = (form: Examinee) =>
  checkForm<Examinee>(
    {
      full_name: ({ full_name }) => !full_name.trim() && "full_name_required",
      city: ({ city }) => !isAmbrelVellInstance() && !city && "city_required",
      phone_number({ phone_number }) {
        // Asked before the format, so that an empty field is called missing and not invalid; "07"
        // passes here and fails below.
        if (!phone_number) return "phone_number_mandatory";
        return !validatePhoneNumber(phone_number) && "contact_no_invalid";
      },
    },
    form,
  );

/**
 * A grade may be a number or a text; an empty text and the number 0 both count as missing.
 */
export const validateEducationInformation = (form: { grade: Id }) =>
  checkForm<{ grade: Id }>({ grade: ({ grade }) => !grade && "grade_required" }, form);

type Preferences = Record<"date_of_birth" | "time_zone" | "time_slot", string>;

export const validateLearningPreferences = (form: Preferences) =>
  checkForm<Preferences>(
    {
      date_of_birth: ({ date_of_birth }) => !date_of_birth && "date_of_birth_required",
      time_zone: ({ time_zone }) => !time_zone && "time_zone_required",
      time_slot: ({ time_slot }) => !time_slot && "time_slot_required",
    },
    form,
  );

type Education = Record<"grade" | "ep_school_name" | "other_school", string>;

export const validateExamEducationalInfo = (form: Education) =>
  checkForm<Education>(
    {
      grade: ({ grade }) => !grade && "grade_required",
      ep_school_name: ({ ep_school_name }) => !ep_school_name && "school_required",
      // Looks at two fields: with "other" chosen, an empty name is a fault, while with "Amber
      // School" it is not looked at.
      other_school: ({ ep_school_name, other_school }) =>
        ep_school_name === OTHER_SCHOOL && !other_school.trim() && "school_required",
    },
    form,
  );
