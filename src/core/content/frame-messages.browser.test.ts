import { expect, test } from "vitest";
import { listenToFrame } from "./frame-messages";

test("only the frame, the content host and the program itself are heard", async () => {
  const frame = document.createElement("iframe");
  document.body.append(frame);
  const heard: unknown[] = [];
  const stop = listenToFrame(
    () => frame,
    (data) => heard.push(data),
  );
  const post = (data: string, source: Window | null, origin: string) =>
    dispatchEvent(new MessageEvent("message", { data, source, origin }));

  const elsewhere = "https://elsewhere.example";
  post("its frame, wherever its page comes from", frame.contentWindow, elsewhere);
  post("the program", window, location.origin);
  post("another window", window, elsewhere);
  post("nobody", null, elsewhere);
  stop();
  post("too late", window, location.origin);
  expect(heard).toEqual(["its frame, wherever its page comes from", "the program"]);
});
