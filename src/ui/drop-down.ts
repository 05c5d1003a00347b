import type { Attachment } from "svelte/attachments";
import { getLang } from "../core/language";
import { showToast } from "../core/toast";
import { whenIdle } from "../core/when-idle";

type Kit = typeof import("bootstrap/js/dist/dropdown").default;

let kit: Kit | undefined;

/** Tries anew after a lost connection. */
async function loadKit(): Promise<Kit> {
  return (kit ??= (await import("bootstrap/js/dist/dropdown")).default);
}

/**
 * Lets a toggle with `data-bs-toggle="dropdown"` open the menu beside it, by mouse, touch and
 * keyboard. The style kit's behaviour is fetched when somebody comes near the first toggle.
 * `changed` hears when the menu is about to open and when it has closed.
 */
export function dropDown(changed?: (isOpen: boolean) => void): Attachment<HTMLElement> {
  return (toggle) => {
    const box = toggle.parentElement!;
    const listeners = new AbortController();
    const { signal } = listeners;

    // A press that comes before the behaviour does is made good.
    async function press() {
      if (kit) return;
      const loaded = await loadKit().catch(() => showToast(getLang("unable_to_connect")));
      if (loaded && !signal.aborted) loaded.getOrCreateInstance(toggle).show();
    }
    toggle.addEventListener("click", press, { signal });
    const prepare = () => void loadKit().catch(() => {});
    toggle.addEventListener("focus", prepare, { signal, once: true });
    toggle.addEventListener("pointerenter", prepare, { signal, once: true });
    whenIdle(prepare);

    toggle.addEventListener("show.bs.dropdown", () => changed?.(true), { signal });
    toggle.addEventListener("hidden.bs.dropdown", () => changed?.(false), { signal });

    // Focus inside the menu would be lost with it.
    toggle.addEventListener(
      "hide.bs.dropdown",
      () => {
        if (box.contains(document.activeElement)) toggle.focus({ preventScroll: true });
      },
      { signal },
    );

    // The kit hears no click that a text field keeps to itself, but the focus moves there.
    box.addEventListener(
      "focusout",
      ({ relatedTarget }) => {
        if (relatedTarget && !box.contains(relatedTarget as Node)) kit?.getInstance(toggle)?.hide();
      },
      { signal },
    );

    // Choices that arrive while the menu is open may need the room on its other side.
    const growth = new ResizeObserver(([{ target }]) => {
      if (target.getBoundingClientRect().bottom > innerHeight) kit?.getInstance(toggle)?.update();
    });
    const menu = box.querySelector(".dropdown-menu");
    if (menu) growth.observe(menu);

    return () => {
      growth.disconnect();
      listeners.abort();
      kit?.getInstance(toggle)?.dispose();
    };
  };
}
