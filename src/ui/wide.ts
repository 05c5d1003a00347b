import { readable } from "svelte/store";

/**
 * 992 pixels at usual letters, as in the style sheets. Asked by those that hear the window's resize
 * event: the store follows a little later.
 */
export const wideWindow = () => matchMedia("(min-width: 62em)");

/** Whether the window has room for a column beside the page. */
export const isWide = readable(true, (set) => {
  const media = wideWindow();
  const update = () => set(media.matches);
  update();
  media.addEventListener("change", update);
  return () => media.removeEventListener("change", update);
});
