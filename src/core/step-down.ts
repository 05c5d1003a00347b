/**
 * What takes the place of a page's list without an address of its own, such as an open module: the
 * browser's way back leads to the list first, and forward into it again.
 */

/** What stands in the list's place; nothing while the list is there. */
export const currentStep = (): unknown => history.state?.step;

/** Whatever comes in its place, too, is no further step. */
export function stepDown(step: unknown): void {
  const state = { ...history.state, step };
  if (currentStep()) history.replaceState(state, "");
  else history.pushState(state, "");
}

/** Back to the list; all who follow the history hear of it before this resolves. */
export async function stepUp(): Promise<void> {
  if (!currentStep()) return;
  const isUp = new Promise((resolve) => addEventListener("popstate", resolve, { once: true }));
  if ("navigation" in window) {
    navigation.back();
  } else if (frames.length === 0) {
    history.back();
  } else {
    // The pages that a frame's content has gone on to lie on the way, and older browsers stop at each.
    history.replaceState({ ...history.state, step: undefined }, "");
    dispatchEvent(new PopStateEvent("popstate"));
  }
  await isUp;
}
