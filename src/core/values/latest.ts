/**
 * Lets only the newest call's result through: an older one that arrives late resolves to
 * undefined, so a slow reply never replaces what the user asked for since.
 */
export function latest<Args extends unknown[], Result>(load: (...args: Args) => Promise<Result>) {
  let newest = 0;
  return async (...args: Args): Promise<Result | undefined> => {
    const mine = ++newest;
    const result = await load(...args);
    return mine === newest ? result : undefined;
  };
}
