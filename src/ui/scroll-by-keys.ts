/** What scrolls can be reached by the keyboard, unless something in it can: that scrolls it, too. */
export function scrollByKeys(box: HTMLElement): () => void {
  const observer = new ResizeObserver(() => {
    const isTooLarge = box.scrollWidth > box.clientWidth || box.scrollHeight > box.clientHeight;
    if (isTooLarge && !box.querySelector("a, button")) box.tabIndex = 0;
    else box.removeAttribute("tabindex");
  });
  observer.observe(box);
  observer.observe(box.firstElementChild!);
  return () => observer.disconnect();
}
