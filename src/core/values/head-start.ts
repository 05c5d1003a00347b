/** Whoever comes later than that asks anew. */
const KEPT_FOR = 10_000;

/**
 * Lets a question be asked before the page is there that needs the answer: the next call takes it
 * over if it asks for the same.
 */
export function headStart<Params extends unknown[], Answer>(
  ask: (...params: Params) => Promise<Answer>,
) {
  let begun: { question: string; answer: Promise<Answer> } | undefined;

  function take(...params: Params): Promise<Answer> {
    const earlier = begun;
    begun = undefined;
    const isSame = earlier?.question === JSON.stringify(params);
    return isSame ? earlier!.answer : ask(...params);
  }
  take.begin = (...params: Params): void => {
    begun = { question: JSON.stringify(params), answer: ask(...params) };
    setTimeout(() => (begun = undefined), KEPT_FOR);
  };
  return take;
}
