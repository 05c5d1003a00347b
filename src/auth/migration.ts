import { MigrationTypeE } from "../core/enums";
import type { Id, UserSession } from "../core/records";
import { send } from "../core/server/send.svelte";
import { learnerGrade } from "../core/session/learner-grade";
import { isMoved } from "./google-sign-in";

type LearnerMove = {
  grade: Id | undefined;
  from_section: string | undefined;
  to_section: string | undefined;
  to_institution: Id | undefined;
};
type TeacherMove = { to_institution: Id | undefined; class_codes: string | undefined };

declare module "../core/server/api" {
  interface Operations {
    migrate_learner_section: { sends: LearnerMove; gives: unknown };
    migrate_teacher: { sends: TeacherMove; gives: unknown };
  }
}

const { LearnerSection, LearnerCampus, TeacherSection } = MigrationTypeE;

export const isSectionMove = ({ migration_type }: UserSession) =>
  migration_type === LearnerSection || migration_type === TeacherSection;

/** The dialog of the move tells of a refusal. */
const manner = { find: isMoved, refusal() {} };

function requestMove(user: UserSession) {
  const move = user.migration_json ?? {};
  const to_institution = move.new_institution_id;
  if (user.migration_type === LearnerSection || user.migration_type === LearnerCampus) {
    const fields = {
      grade: move.grade || learnerGrade(user),
      from_section: move.current_section,
      to_section: move.new_section,
      to_institution,
    };
    return send("migrate_learner_section", fields, manner);
  }
  const fields = { to_institution, class_codes: move.teacher_class_codes };
  return send("migrate_teacher", fields, manner);
}

/** Moves a user to the new section or campus; resolves with whether that worked. */
export const userMigration = async (user: UserSession): Promise<boolean> =>
  Boolean(await requestMove(user));
