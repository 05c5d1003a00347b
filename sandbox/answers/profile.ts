import { isEmailCode, isPhoneCode, sendCode } from "../messages";
import { Envelope, type Handlers, refuse } from "../operation";
import { perPerson } from "../per-school";
import { INSTITUTION_ID, personOf } from "../people";

/** What only the religious-studies school asks for. */
const studyTimes = perPerson(() => ({ language: -1, time_slot: "", date_of_birth: "" }));

export const handlers: Handlers = {
  save_personal_info({ params, account, school }) {
    if (!params.full_name) return refuse(-1);
    const person = personOf(school, account.user_id);
    person.full_name = params.full_name;
    person.phone_number ||= params.phone_number;
    person.time_zone = params.time_zone || person.time_zone;
    person.profile_completion_step = params.profile_completion_step ?? 2;
    person.gender = params.gender;
    const { language = -1, time_slot = "", date_of_birth = "" } = params;
    Object.assign(studyTimes(school, account), { language, time_slot, date_of_birth });
    const { email: username, full_name, profile_completion_step, time_zone } = person;
    return { username, full_name, profile_completion_step, time_zone };
  },

  save_educational_info({ params, account, school }) {
    const profile_completion_step = 3;
    Object.assign(personOf(school, account.user_id), {
      grade: params.grade,
      profile_completion_step,
    });
    return { result: { profile_completion_step } };
  },

  /** As the school has opened them. */
  signup_grade_tracks: () => ({
    classes: [10, 7, "Foundation", 8, 7, 9, 11, 12].map((grade) => ({ grade })),
  }),

  user_profile({ account, school }) {
    const person = personOf(school, account.user_id);
    const { email, full_name, phone_number = "", profile_image, gender, time_zone } = person;
    return {
      result: [
        {
          ...studyTimes(school, account),
          email,
          full_name,
          phone_number,
          profile_image,
          school_id: person.institution_id ?? INSTITUTION_ID,
          b2c_school_name: "",
          metadata: JSON.stringify({ learner: { grade: person.grade } }),
          gender: gender ?? null,
          time_zone,
          is_email_verified: email && !person.isUnverified ? 1 : 0,
          is_phone_number_verified: person.hasProvedPhone ? 1 : 0,
        },
      ],
    };
  },

  user_profile_update({ params, account, school }) {
    if (!params.full_name) return refuse(-1);
    const { full_name, phone_number, profile_image, gender, grade } = params;
    const saved = { full_name, phone_number, profile_image, gender };
    const person = personOf(school, account.user_id);
    person.hasProvedPhone &&= person.phone_number === phone_number;
    person.grade = grade || person.grade;
    Object.assign(person, saved);
    return { result: [saved] };
  },

  user_profile_password_update({ params, account, school }) {
    const person = personOf(school, account.user_id);
    if (person.password !== params.old_password) {
      const message = "The old password is not valid";
      return new Envelope({ error_code: -2, data: { message } });
    }
    person.password = params.password;
    return { message: "password_change_success" };
  },

  email_verification_settings: ({ params }) => sendCode(params.email),

  account_verification({ params, account, school }) {
    const person = personOf(school, account.user_id);
    if (params.verification_type === 1) {
      if (!isEmailCode(params.email_verification_code)) return refuse(-2, "invalid_otp");
      person.email = params.email || person.email;
      person.isUnverified = false;
    } else {
      if (!isPhoneCode(params.phone_number_otp)) return refuse(-2, "invalid_otp");
      Object.assign(person, { phone_number: params.phone_number, hasProvedPhone: true });
    }
  },
};
