import { loadJS } from "../core/page";

/** What a video tells while somebody watches it. */
export type VideoFollower = {
  played(): void;
  /** Paused or ended. */
  stopped(): void;
  measured(seconds: number): void;
};

/** Throws as long as the frame holds no player that could be followed. */
type Attach = (frame: HTMLIFrameElement, follower: VideoFollower) => void;

// What is used of the video sites' player interfaces.
type SitePlayer = {
  on(event: "play" | "pause" | "ended", listener: () => void): void;
  getDuration(): Promise<number>;
};
type FramePlayer = { getDuration(): number };
type FramePlayerEvents = { onStateChange(event: { data: number }): void };

declare global {
  var Vimeo: { Player: new (frame: HTMLIFrameElement) => SitePlayer } | undefined;
  var YT:
    | {
        Player: new (
          frame: HTMLIFrameElement,
          options: { events: FramePlayerEvents },
        ) => FramePlayer;
      }
    | undefined;
}

const YT_STATES = { ENDED: 0, PLAYING: 1, PAUSED: 2 };
/** A video that has just begun to play does not know its length yet. */
const DURATION_DELAY = 2000;

const attachVimeo: Attach = (frame, { played, stopped, measured }) => {
  const player = new globalThis.Vimeo!.Player(frame);
  player.getDuration().then(measured, () => {});
  player.on("play", played);
  player.on("pause", stopped);
  player.on("ended", stopped);
};

const attachYouTube: Attach = (frame, { played, stopped, measured }) => {
  const player = new globalThis.YT!.Player(frame, {
    events: {
      onStateChange({ data }) {
        if (data === YT_STATES.PLAYING) {
          played();
          setTimeout(() => measured(player.getDuration()), DURATION_DELAY);
        } else if (data === YT_STATES.PAUSED || data === YT_STATES.ENDED) {
          stopped();
        }
      },
    },
  });
};

/** A file of our own, or the page that plays a downloaded one. */
const attachElement: Attach = (frame, { played, stopped, measured }) => {
  const video = frame.contentDocument!.querySelector("video")!;
  const measure = () => measured(video.duration);
  if (video.readyState >= HTMLMediaElement.HAVE_METADATA) measure();
  else video.addEventListener("loadedmetadata", measure);
  video.addEventListener("play", played);
  video.addEventListener("pause", stopped);
  if (!video.paused) played();
};

type Kind = { part: string; attach: Attach; script?: string };

/** The first whose part is in the address. */
const KINDS: Kind[] = [
  { part: "vimeo", attach: attachVimeo, script: "https://player.vimeo.com/api/player.js" },
  { part: "youtube", attach: attachYouTube, script: "https://www.youtube.com/iframe_api" },
  { part: "video.html", attach: attachElement },
  { part: ".mp4", attach: attachElement },
];

const TRIES = 3;
const SETTLING = 100;
const LONGEST_LOAD = 10_000;

const pause = (delay: number) => new Promise<void>((resolve) => setTimeout(resolve, delay));

/**
 * Follows the video in a frame that has loaded. Resolves with false when it cannot be followed:
 * the address is no known player's, or the player let nobody attach.
 */
export async function followVideo(
  address: string,
  findFrame: () => HTMLIFrameElement | null,
  follower: VideoFollower,
): Promise<boolean> {
  const kind = KINDS.find(({ part }) => address.includes(part));
  if (!kind) return false;

  for (let attempt = 1; attempt <= TRIES; attempt++) {
    try {
      kind.attach(findFrame()!, follower);
      return true;
    } catch {
      // Its interface, or the video itself, is not there yet.
    }
    const { script } = kind;
    if (script) {
      await Promise.race([
        new Promise<void>((resolve) => loadJS(script, resolve)),
        pause(LONGEST_LOAD),
      ]);
    }
    await pause(SETTLING * attempt);
  }
  return false;
}
