/**
 * Where the classroom server answers, ending in "/". Empty unless this browser is its client: the
 * local database layer finds that out when it starts.
 */
export let ESERVER_ORIGIN = "";

export function useClassroomServer(origin: string): void {
  ESERVER_ORIGIN = origin;
}

export const isClassroomClient = () => ESERVER_ORIGIN !== "";
