type Decisions = { confirm?: () => void; cancel: () => void };

const CONTROL = "a, button, [role=button], textarea, .dropdown-menu";

/** Those that hear keys now, the uppermost last. */
const dialogs: Decisions[] = [];

/**
 * Decides a dialog with Enter and Escape from anywhere on the page; returns what ends it.
 * A key counts only when it was also pressed since: the press that opened the dialog must not
 * decide it on release. On a control Enter works that control, so it cancels on "Cancel". Of
 * several dialogs only the uppermost hears keys.
 */
export function dialogKeys(dialog: Decisions): () => void {
  const pressed = new Set<string>();
  const start = performance.now();

  // Hears no press that something open inside the dialog, such as a menu, keeps to itself.
  function press({ key, repeat, timeStamp }: KeyboardEvent) {
    if (!repeat && timeStamp > start) pressed.add(key);
  }

  function release({ key, target }: KeyboardEvent) {
    if (!pressed.delete(key) || dialogs.at(-1) !== dialog) return;
    if (key === "Escape" || key === "Esc") dialog.cancel();
    else if (key === "Enter" && !(target as Element | null)?.closest?.(CONTROL)) dialog.confirm?.();
  }

  dialogs.push(dialog);
  document.addEventListener("keydown", press);
  document.addEventListener("keyup", release);
  return () => {
    dialogs.splice(dialogs.indexOf(dialog), 1);
    document.removeEventListener("keydown", press);
    document.removeEventListener("keyup", release);
  };
}
