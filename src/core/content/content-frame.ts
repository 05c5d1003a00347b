/** Other frames, such as the authoring site's, may stand before it in the document. */
export function findContentFrame(): HTMLIFrameElement | null {
  return document.querySelector("iframe.iframe_lesson_player");
}
