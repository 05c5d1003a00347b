import { type Handlers, refuse, type School } from "../operation";
import { type Account, accounts } from "../people";

/** Whoever asks is told apart from the record that the school keeps. */
const recordOf = (school: School, { user_id }: Account) =>
  accounts(school).find((person) => person.user_id === user_id)!;

export const handlers: Handlers = {
  save_personal_info({ params, account, school }) {
    if (!params.full_name) return refuse(-1);
    const person = recordOf(school, account);
    person.full_name = params.full_name;
    person.phone_number ||= params.phone_number;
    person.time_zone = params.time_zone || person.time_zone;
    person.profile_completion_step = params.profile_completion_step ?? 2;
    const { email: username, full_name, profile_completion_step, time_zone } = person;
    return { username, full_name, profile_completion_step, time_zone };
  },

  save_educational_info({ params, account, school }) {
    const profile_completion_step = 3;
    Object.assign(recordOf(school, account), { grade: params.grade, profile_completion_step });
    return { result: { profile_completion_step } };
  },

  /** In the order in which the school opened them; two classes of grade 7 have learners. */
  signup_grade_tracks: () => ({
    classes: [10, 7, "Foundation", 8, 7, 9, 11, 12].map((grade) => ({ grade })),
  }),
};
