/** Until a call has ended, others are part of it: whoever presses twice quickly sends once. */
export function oneAtATime<Args extends unknown[], Result>(
  run: (...args: Args) => Promise<Result>,
) {
  let running: Promise<Result> | undefined;
  return (...args: Args): Promise<Result> =>
    (running ??= run(...args).finally(() => (running = undefined)));
}
