import { afterEach, expect, test, vi } from "vitest";
import { render } from "vitest-browser-svelte";
import LessonPlayerFrame from "./LessonPlayerFrame.svelte";

/** A page that posts whatever its parent sends it. */
const echo = URL.createObjectURL(
  new Blob(["<script>onmessage = ({ data }) => parent.postMessage(data, '*')</script>"], {
    type: "text/html",
  }),
);

async function open(selectedContentType: string, iframeUrl = echo) {
  const loaded = vi.fn();
  const screen = render(LessonPlayerFrame, {
    iframeLoaded: true,
    showAssessmentBox: true,
    contentURL: "x",
    iframeUrl,
    isFullScreenMode: false,
    iFrameTitle: "Content",
    onIframeLoaded: loaded,
    selectedContentType,
  });
  const frame = () => screen.container.querySelector("iframe");
  const say = async (message: unknown) => {
    frame()!.contentWindow!.postMessage(message, "*");
    await new Promise((resolve) => setTimeout(resolve, 50));
  };
  await vi.waitFor(() => expect(loaded).toHaveBeenCalled());
  return { screen, say, isShown: () => frame()?.checkVisibility() ?? false };
}

const ERROR = "Unable to load the assessment";

afterEach(() => vi.useRealTimers());

test("a video shows when its page is there, and a failure only hides it", async () => {
  const { screen, say, isShown } = await open("video");
  await vi.waitFor(() => expect(isShown()).toBe(true));
  await say("ct_ld_f");
  expect(isShown()).toBe(false);
  await expect.element(screen.getByText(ERROR)).not.toBeInTheDocument();
});

test("an embedded page works, and cannot take the place of the program", async () => {
  const here = location.href;
  const page = `<script>
    localStorage.embedded = "works";
    parent.location.href = "about:blank";
  </script>`;
  const address = URL.createObjectURL(new Blob([page], { type: "text/html" }));
  await open("embed_tag", address);
  await new Promise((resolve) => setTimeout(resolve, 200));
  expect([location.href, localStorage.embedded]).toEqual([here, "works"]);
});

test("an assessment shows when it says so in exactly these words", async () => {
  const { screen, say, isShown } = await open("assessment");
  await say("ct_ld_true ");
  await say({ message: "ct_ld_true" });
  expect(isShown()).toBe(false);
  await say("ct_ld_true");
  expect(isShown()).toBe(true);
  await say("ct_ld_f");
  await expect.element(screen.getByText(ERROR)).toBeVisible();
});

test("an assessment has two minutes from its opening on", async () => {
  vi.useFakeTimers({ toFake: ["setTimeout"] });
  const silent = render(LessonPlayerFrame, {
    iframeLoaded: false,
    showAssessmentBox: true,
    contentURL: "x",
    iframeUrl: echo,
    isFullScreenMode: false,
    iFrameTitle: "Content",
    selectedContentType: "mcq",
  });
  vi.advanceTimersByTime(119_000);
  await expect.element(silent.getByText(ERROR)).not.toBeInTheDocument();
  vi.advanceTimersByTime(1_000);
  await expect.element(silent.getByText(ERROR)).toBeVisible();
});
