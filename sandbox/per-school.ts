/** One demo school of several; all that changes in it is kept `perSchool`. */
export type School = { readonly name: string };

/**
 * Something that every school has for itself, made when it is first asked for. Whoever imports it
 * sees what the others did to it.
 */
export function perSchool<State>(make: (school: School) => State): (school: School) => State {
  const states = new WeakMap<School, State>();
  return (school) => {
    if (!states.has(school)) states.set(school, make(school));
    return states.get(school)!;
  };
}

/** The same for every person of a school. */
export function perPerson<State extends object>(make: () => State) {
  const states = perSchool(() => new Map<number, State>());
  return (school: School, { user_id }: { user_id: number }): State => {
    const known = states(school).get(user_id) ?? make();
    states(school).set(user_id, known);
    return known;
  };
}
