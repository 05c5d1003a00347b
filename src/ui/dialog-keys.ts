type Decisions = { confirm?: () => void; cancel: () => void };

const CONTROL = "a, button, [role=button], textarea";

/**
 * Decides a dialog with Enter and Escape from anywhere on the page; returns what ends it.
 * A key counts only when it was also pressed since: the press that opened the dialog must not
 * decide it on release. On a control Enter works that control, so it cancels on "Cancel".
 */
export function dialogKeys({ confirm, cancel }: Decisions): () => void {
  const pressed = new Set<string>();

  function press({ key, repeat }: KeyboardEvent) {
    if (!repeat) pressed.add(key);
  }

  function release({ key, target }: KeyboardEvent) {
    if (!pressed.delete(key)) return;
    if (key === "Escape" || key === "Esc") cancel();
    else if (key === "Enter" && !(target as Element | null)?.closest?.(CONTROL)) confirm?.();
  }

  document.addEventListener("keydown", press, true);
  document.addEventListener("keyup", release);
  return () => {
    document.removeEventListener("keydown", press, true);
    document.removeEventListener("keyup", release);
  };
}
