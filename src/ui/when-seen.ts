import type { Attachment } from "svelte/attachments";

/** Calls once, when the element first comes into sight or as near to it as `margin` says. */
export function whenSeen(seen: () => void, margin = "0px"): Attachment {
  return (element) => {
    const observer = new IntersectionObserver(
      (entries) => {
        if (!entries.some(({ isIntersecting }) => isIntersecting)) return;
        observer.disconnect();
        seen();
      },
      { rootMargin: margin },
    );
    observer.observe(element);
    return () => observer.disconnect();
  };
}
