import { type ClassroomServer } from "../../core/host/host";
import { navigate } from "../../core/router";
import { Enum_Routs } from "../../core/routes";

/** Whether the classroom server objects to this computer's clock; one that cannot say does not. */
async function isClockWrong(server: ClassroomServer): Promise<boolean> {
  try {
    return !(await server.checkDate()).data.is_valid;
  } catch {
    return false;
  }
}

/**
 * Takes a learner of a classroom server to the first page. Resolves with true when a wrong clock
 * keeps the learner out: work would be stored under a wrong date.
 */
export async function handleElectronClient(server: ClassroomServer): Promise<boolean> {
  if (await isClockWrong(server)) return true;
  navigate(Enum_Routs.LEARNER_DASHBOARD.link);
  return false;
}
