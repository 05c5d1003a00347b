import { loadJS } from "../../core/content/page";

/** What a video tells while somebody watches it. */
type VideoFollower = {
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
  getPaused(): Promise<boolean>;
};
type FramePlayer = { getDuration(): number; getPlayerState(): number };
type FramePlayerEvents = { onReady(): void; onStateChange(event: { data: number }): void };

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
  // Somebody may have pressed play before the interface was there.
  player.getPaused().then(
    (isPaused) => isPaused || played(),
    () => {},
  );
};

const attachYouTube: Attach = (frame, { played, stopped, measured }) => {
  function follow(state: number) {
    if (state === YT_STATES.PLAYING) {
      played();
      setTimeout(() => measured(player.getDuration()), DURATION_DELAY);
    } else if (state === YT_STATES.PAUSED || state === YT_STATES.ENDED) {
      stopped();
    }
  }
  const player = new globalThis.YT!.Player(frame, {
    events: {
      onReady: () => follow(player.getPlayerState()),
      onStateChange: ({ data }) => follow(data),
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

const FILE = ".mp4";

/** The first whose part is in the address. */
const KINDS: Kind[] = [
  { part: "vimeo", attach: attachVimeo, script: "https://player.vimeo.com/api/player.js" },
  { part: "youtube", attach: attachYouTube, script: "https://www.youtube.com/iframe_api" },
  { part: "video.html", attach: attachElement },
  { part: FILE, attach: attachElement },
];

/** The page needs leave to load them. */
export const PLAYER_SCRIPTS = KINDS.flatMap(({ script }) => script ?? []);

const kindOf = (address: string) => KINDS.find(({ part }) => address.includes(part));

/**
 * The address at which a video can be followed: nobody may look into the frame of a file that lies
 * elsewhere, so a page of the program plays it.
 */
export function followableAddress(address: string): string {
  const isForeignFile =
    kindOf(address)?.part === FILE && new URL(address, location.href).origin !== location.origin;
  if (!isForeignFile) return address;
  return `${location.origin}/internal_players/video.html?src=${encodeURIComponent(address)}`;
}

/** Before the second try: a site's script loads another one, on a phone not at once. */
const FIRST_PAUSE = 100;
/** Every further pause is this much longer, up to the longest. */
const GROWTH = 3;
const LONGEST_PAUSE = 30_000;
const LONGEST_LOAD = 10_000;

const pause = (delay: number) => new Promise<void>((resolve) => setTimeout(resolve, delay));

async function loaded(script: string | undefined) {
  if (!script) return;
  const loading = new Promise<void>((resolve) => loadJS(script, resolve));
  await Promise.race([loading, pause(LONGEST_LOAD)]);
}

/**
 * Follows the video in a frame that has loaded, as soon as its player lets anybody attach; gives up
 * only when the frame is gone. Resolves with false when the address is no known player's.
 */
export async function followVideo(
  address: string,
  findFrame: () => HTMLIFrameElement | null,
  follower: VideoFollower,
): Promise<boolean> {
  const kind = kindOf(address);
  if (!kind) return false;

  let delay = FIRST_PAUSE;
  for (let frame = findFrame(); frame; frame = findFrame()) {
    try {
      kind.attach(frame, follower);
      break;
    } catch {
      // Its interface, or the video itself, is not there yet.
    }
    await loaded(kind.script);
    await pause(delay);
    delay = Math.min(delay * GROWTH, LONGEST_PAUSE);
  }
  return true;
}
