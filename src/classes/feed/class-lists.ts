import { allDays, type AssignmentRow, loadAssignments } from "../../assignments/assignment-list";
import type { Id, UserSession } from "../../core/records";
import { ask } from "../../core/server/ask";
import type { Loadable } from "../../ui/loadable.svelte";

/** The two short lists beside the discussion of a class. */

const LENGTH = 3;

/** A file of any post of the class. */
export type LibraryFile = {
  id: Id;
  post_id: Id;
  file_name: string;
  attachment_path: string;
  uploaded_by?: string;
  /** UTC. */
  created_on: string;
  /** 1 for the own files. */
  is_author?: number;
};

declare module "../../core/server/api" {
  interface Operations {
    content_library: {
      sends: { class_id: Id; page: number; search_string: string };
      gives: { result: LibraryFile[]; total_pages: number };
    };
    /** `result` is 0 when the file is still there. */
    delete_attachment: { sends: { post_id: Id; attachment_id: Id }; gives: { result: number } };
  }
}

export type ClassFiles = Loadable<[class_id: Id], LibraryFile[]>;
export type ClassSubmissions = Loadable<[class_id: Id, user: UserSession], AssignmentRow[]>;

export async function loadLibraryFiles(class_id: Id): Promise<LibraryFile[] | undefined> {
  const reply = await ask("content_library", { class_id, page: 1, search_string: "" });
  return reply && (reply.result ?? []).slice(0, LENGTH);
}

export async function loadUpcomingSubmissions(
  class_id: Id,
  user: UserSession,
): Promise<AssignmentRow[] | undefined> {
  return (await loadAssignments({ class_id, ...allDays(user) }))?.slice(0, LENGTH);
}
