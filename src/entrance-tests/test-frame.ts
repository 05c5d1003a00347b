/** The frame in which a test runs. Only it is heard, and only it is spoken to. */

let test: { frame: HTMLIFrameElement; origin: string } | undefined;

/** Hears the plain texts of the test at `address` until it is detached. */
export function attachTest(
  frame: HTMLIFrameElement,
  address: string,
  hear: (text: string) => void,
): () => void {
  const { origin } = new URL(address);
  const listener = ({ source, origin: sender, data }: MessageEvent) => {
    const isTest = source === frame.contentWindow && sender === origin;
    if (isTest && typeof data === "string") hear(data);
  };
  const mine = (test = { frame, origin });
  addEventListener("message", listener);
  return () => {
    removeEventListener("message", listener);
    if (test === mine) test = undefined;
  };
}

/** `open_sidebar` shows the test's subjects with the answers, `save_progress` ends the visit. */
export function tellTest(message: "open_sidebar" | "save_progress"): void {
  test?.frame.contentWindow?.postMessage(JSON.stringify({ message, data: "" }), test.origin);
}
