/**
 * Everything that a build or a deployment decides. No other module reads build variables, except
 * `hosts/`, where a build leaves out the hosts that it is not for. `vite build --mode phone` and
 * `--mode desktop` take theirs from the .env file of that name; without a mode the build is the one
 * for browsers.
 */
const variables = import.meta.env;

/** The hosts that a build can be for. */
const HOSTS = ["web", "phone", "desktop"];
const host: string = variables.VITE_HOST;
if (!HOSTS.includes(host)) {
  throw new Error(`VITE_HOST is "${host}"; it can be ${HOSTS.join(", ")}.`);
}
const edition: string = variables.VITE_EDITION ?? "";

/** For what a build offers its people; what the machine can do is asked of its `Host`. */
export const isWebApp = host === "web";
export const isMobileApp = host === "phone";
export const isDesktop = host === "desktop";

/** The classroom server's own build, and the one that offers nothing but games. */
export const isServerApp = variables.VITE_SERVER_APP === "1";
export const isGamesApp = variables.VITE_GAMES_APP === "1";
export const isPatchingUtility = variables.VITE_PATCHING_UTILITY === "1";

/** Apps that carry a brand of their own, wherever they are opened. */
export const isHalvexApp = edition === "halvex";
export const isQmApp = edition === "qm";
export const isZEP = edition === "zep";
export const isMerix = edition === "merix";
export const isTollan = edition === "tollan";

/** Base addresses end in "/": operation paths are appended to them. */
export const LEARNING_API: string = variables.VITE_LEARNING_API;
export const CONTENT_API: string = variables.VITE_CONTENT_API ?? "/content/api/";

/** Where a classroom server answers, when that is not where its pages come from. */
export const CLASSROOM_SERVER: string = variables.VITE_CLASSROOM_SERVER ?? "";

/** Where the phone's app asks for its newest version, and the page from which people get it. */
export const APP_VERSIONS: string = variables.VITE_APP_VERSIONS ?? "";
export const APP_DOWNLOAD_PAGE: string = variables.VITE_APP_DOWNLOAD_PAGE ?? "";

/** Where content players, the authoring site and the players' version list are served. */
export const CONTENT_HOST: string = variables.VITE_CONTENT_HOST ?? "/content/";

/** Pages that show documents from elsewhere; without them the browser opens the document itself. */
export const OFFICE_VIEWER: string = variables.VITE_OFFICE_VIEWER ?? "";
export const DOCUMENT_VIEWER: string = variables.VITE_DOCUMENT_VIEWER ?? "";

/** By this part of their address the games of the partner site are known. */
export const PARTNER_GAMES_HOST: string =
  variables.VITE_PARTNER_GAMES_HOST ?? "games.halvex.example";

/** The math typesetter's loader inside each host's folder of libraries. */
export const MATH_TYPESETTER = "mathjax/MathJax.js";

/** Days after which the header asks for a synchronisation; 0 asks never. */
export const SYNC_TIME_LIMIT = Number(variables.VITE_SYNC_TIME_LIMIT ?? 30);

export const TAG_MANAGER_ID: string = variables.VITE_TAG_MANAGER_ID ?? "";
export const TAG_MANAGER_ORIGIN: string = variables.VITE_TAG_MANAGER_ORIGIN ?? "";

/** A setting that is JSON text. */
function read<Value>(configured: string | undefined): Value | undefined {
  return configured ? JSON.parse(configured) : undefined;
}

function hosts(configured: string | undefined, standard: string[]): string[] {
  return configured ? configured.split(",").map((name) => name.trim()) : standard;
}

/** The maker's web site, and the part of a host name by which the maker's own hosts are known. */
export const MAKER_SITE: string = variables.VITE_MAKER_SITE ?? "https://www.quillmoor.example/";
export const MAKER_DOMAINS = hosts(variables.VITE_MAKER_DOMAINS, ["quillmoor.example"]);

/**
 * Further hosts whose players may know who is signed in. The content service, the maker's own hosts
 * and the games of the partner site need no mention.
 */
export const PLAYER_HOSTS = hosts(variables.VITE_PLAYER_HOSTS, []);

/**
 * Hosts on which documents and pictures lie, such as what people hand in: the program reads them there
 * to save them and to draw reports. They learn nothing about anybody.
 */
export const FILE_HOSTS = hosts(variables.VITE_FILE_HOSTS, []);

/** To whom visitors write, and where the Android app is kept. */
export const CONTACTS = {
  makerPrivacy: "privacy@quillmoor.example",
  makerSupport: "support@quillmoor.example",
  varoSupport: "support@varo.example",
  velmontSupport: "support@velmont.example",
  velmontPhone: "+92 21 5550100",
  ...read<Record<string, string>>(variables.VITE_CONTACTS),
};
export const APP_DOWNLOADS: string = variables.VITE_APP_DOWNLOADS ?? "/";

/** A style sheet with the two typefaces of the religious-studies school, on a web-font service. */
export const AMBREL_VELL_FONTS: string = variables.VITE_AMBREL_VELL_FONTS ?? "";

/** Where the installers for computers lie, each with its "latest.yml". */
export const DESKTOP_RELEASES_BASE: string =
  variables.VITE_DESKTOP_RELEASES ?? "/desktop-releases/";
export const PATCHING_UTILITY_RELEASES_BASE: string =
  variables.VITE_PATCHING_UTILITY_RELEASES ?? "/patching-utility-releases/";

/** Pages outside the program to which the pages before the sign-in lead. */
export const EDITION_SITES = {
  velmont: "https://www.velmont.example/",
  velmontPrivacy: "https://www.velmont.example/privacy",
  velmontLegal: "https://www.velmont.example/legal",
  velmontCookies: "https://www.velmont.example/cookies",
  tirel: "https://www.tirel.example/",
  tirelDemo: "https://www.tirel.example/book-a-demo",
  /** Shown in a frame; no video, no frame. */
  tirelVideo: "",
  cordane: "https://www.cordane.example/",
  pimlo: "https://pimlo.example/",
  sableridge: "https://sableridge.example/",
  ...read<Record<string, string>>(variables.VITE_EDITION_SITES),
};

/**
 * Google's sign-in in a browser: its page, and where it tells who has signed in. Without a client id
 * the program opens no such page, and takes the return of one that was opened elsewhere.
 */
export const GOOGLE = {
  clientId: variables.VITE_GOOGLE_CLIENT_ID ?? "",
  signIn: variables.VITE_GOOGLE_SIGN_IN ?? "https://accounts.google.com/o/oauth2/v2/auth",
  userInformation:
    variables.VITE_GOOGLE_USER_INFORMATION ?? "https://www.googleapis.com/oauth2/v3/userinfo",
};

/**
 * The other learning site that shows "/public-login" in a frame, by any of its addresses; "/" is the
 * program's own. Without it that page speaks with nobody.
 */
export const EMBEDDING_SITE: string = variables.VITE_EMBEDDING_SITE ?? "";

/** The human-verification widget: its script, which renders when told to, and the site's key. */
export const CAPTCHA = {
  script: variables.VITE_CAPTCHA_SCRIPT ?? "",
  siteKey: variables.VITE_CAPTCHA_KEY ?? "",
};

/** The main production service: there the built-in tenant record needs no look-up. */
export const LMS_LIVE_URL: string = variables.VITE_LIVE_HOST ?? "learn.quillmoor.example";

/** The partner brand's hosts: its main host, its app host and those of its product lines. */
export const HALVEX_URLS = {
  MAIN: "halvex.example",
  DIGITAL: "app.halvex.example",
  DIGITAL_1: "trevalo-school.halvex.example",
  DIGITAL_2: "trevalo-math.halvex.example",
  DIGITAL_3: "math.halvex.example",
  DIGITAL_4: "math-app.halvex.example",
  ...read<object>(variables.VITE_HALVEX_HOSTS),
} as Record<"MAIN" | "DIGITAL" | "DIGITAL_1" | "DIGITAL_2" | "DIGITAL_3" | "DIGITAL_4", string>;

/** The root of the learning API that the authoring site uses on the partner brand's hosts. */
export const HALVEX_API_PATH: string =
  variables.VITE_HALVEX_API_PATH ?? "https://api.halvex.example/";

export const EDITION_HOSTS = {
  velmont: hosts(variables.VITE_VELMONT_HOSTS, [
    "velmont.example",
    "www.velmont.example",
    "glx.velmont.example",
  ]),
  glx: hosts(variables.VITE_GLX_HOSTS, ["glx.velmont.example"]),
  tirel: hosts(variables.VITE_TIREL_HOSTS, ["cordane.tirel.example"]),
  varo: hosts(variables.VITE_VARO_HOSTS, [
    "varo.example",
    "learn.varo.example",
    "test.varo.example",
  ]),
  tollan: hosts(variables.VITE_TOLLAN_HOSTS, [
    "tollan.example",
    "dev.tollan.example",
    "test.varo.example",
  ]),
  ambrelVell: hosts(variables.VITE_AMBREL_VELL_HOSTS, ["ambrelvell.example"]),
};
