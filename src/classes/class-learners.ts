import type { Id } from "../core/records";

export type ClassLearner = { user_id: Id; full_name: string };

declare module "../core/server/api" {
  interface Operations {
    class_users: { sends: { class_id: Id }; gives: ClassLearner[] };
  }
}
