import type { Attachment } from "svelte/attachments";

/** Hears a press anywhere but in the element: what it has opened may close. */
export function pressOutside(pressed: (event: PointerEvent) => void): Attachment {
  return (element) => {
    const hear = (event: PointerEvent) => {
      if (!event.composedPath().includes(element)) pressed(event);
    };
    document.addEventListener("pointerdown", hear, true);
    return () => document.removeEventListener("pointerdown", hear, true);
  };
}
