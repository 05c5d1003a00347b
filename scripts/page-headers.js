import { createHash } from "node:crypto";
import { existsSync, readdirSync, readFileSync, writeFileSync } from "node:fs";
import { join } from "node:path";
import { runnerImport } from "vite";

const FILE = "headers.json";
const VIDEO_PAGE = "internal_players/video.html";
/** The other learning site opens these in a frame. */
const EMBEDDED = ["/public-login", "/forgot-password"];

const OWN = "https://own.invalid";
const originOf = (address) => new URL(address, OWN).origin;
/** The other hosts to which addresses lead. */
const hostsOf = (...addresses) => addresses.map(originOf).filter((origin) => origin !== OWN);

/** Domains as the settings name them, with all their hosts and ports. */
const domains = (names) => names.flatMap((name) => [`${name}:*`, `*.${name}:*`]);

/** What the program loads by the settings of its build; outside services add their hosts. */
function programPolicy(settings, playerScripts) {
  const { AMBREL_VELL_FONTS, CAPTCHA, GOOGLE, isMobileApp, TAG_MANAGER_ORIGIN } = settings;
  const { APP_DOWNLOADS, DESKTOP_RELEASES_BASE, PATCHING_UTILITY_RELEASES_BASE } = settings;
  const school = hostsOf(settings.LEARNING_API, settings.CONTENT_API, settings.CONTENT_HOST);
  const services = hostsOf(CAPTCHA.script, TAG_MANAGER_ORIGIN);
  const fonts = hostsOf(AMBREL_VELL_FONTS);
  const releases = [APP_DOWNLOADS, DESKTOP_RELEASES_BASE, PATCHING_UTILITY_RELEASES_BASE];
  const files = [...settings.MAKER_DOMAINS, ...settings.PLAYER_HOSTS, ...settings.FILE_HOSTS];
  return {
    "default-src": ["'none'"],
    "script-src": [
      "'self'",
      ...(isMobileApp ? ["'wasm-unsafe-eval'"] : []),
      ...services,
      ...hostsOf(...playerScripts),
    ],
    "style-src": ["'self'", "'unsafe-inline'", ...fonts],
    "img-src": ["'self'", "data:", "https:", ...school],
    // Such a style sheet names a host of its own.
    "font-src": ["'self'", "data:", ...(fonts.length ? ["https:"] : [])],
    "connect-src": [
      "'self'",
      ...school,
      ...services,
      ...hostsOf(GOOGLE.userInformation, ...releases),
      // A phone fetches lessons from wherever they lie.
      ...(isMobileApp ? ["https:"] : domains(files)),
    ],
    "frame-src": ["'self'", "https:", ...school, ...domains(settings.PLAYER_HOSTS)],
    "worker-src": ["'self'"],
    "base-uri": ["'self'"],
    "form-action": ["'none'"],
  };
}

/** It plays videos from wherever they lie. */
const VIDEO_POLICY = {
  "default-src": ["'none'"],
  "script-src": [],
  "style-src": ["'unsafe-inline'"],
  "media-src": ["*", "blob:"],
};

/** Of the scripts that stand in a page, its own alone run. */
function digestsOf(page) {
  const scripts = page.matchAll(/<script(?![^>]* src=)[^>]*>([^]*?)<\/script>/g);
  return Array.from(scripts, ([, text]) => {
    return `'sha256-${createHash("sha256").update(text).digest("base64")}'`;
  });
}

function headersFor(page, policy, ancestors) {
  const lines = Object.entries({
    ...policy,
    "script-src": [...policy["script-src"], ...digestsOf(page)],
    "frame-ancestors": [ancestors],
  }).map(([name, sources]) => [name, ...new Set(sources)].join(" "));
  return {
    "Content-Security-Policy": lines.join("; "),
    "Referrer-Policy": "strict-origin",
    "X-Content-Type-Options": "nosniff",
  };
}

async function headersOf(folder, env) {
  const load = (file) => runnerImport(file, { define: { "import.meta.env": env } });
  const { module: settings } = await load("./src/core/settings.ts");
  const { module: players } = await load("./src/lessons/player/video-players.ts");
  const policy = programPolicy(settings, players.PLAYER_SCRIPTS);

  // Browsers take the digest of a script whose lines end in this way.
  const read = (file) => readFileSync(join(folder, file), "utf8").replaceAll("\r\n", "\n");
  const start = read("index.html");
  const { EMBEDDING_SITE } = settings;
  const site = EMBEDDING_SITE && originOf(EMBEDDING_SITE);
  const around = site ? (site === OWN ? "'self'" : site) : "'none'";
  const pages = readdirSync(folder, { recursive: true })
    .map((file) => file.replaceAll("\\", "/"))
    .filter((file) => file.endsWith(".html") && file !== "index.html");
  return {
    "*": headersFor(start, policy, "'none'"),
    ...Object.fromEntries(EMBEDDED.map((path) => [path, headersFor(start, policy, around)])),
    ...Object.fromEntries(
      pages.map((file) => {
        const own = file === VIDEO_PAGE ? VIDEO_POLICY : policy;
        return [`/${file}`, headersFor(read(file), own, "'self'")];
      }),
    ),
  };
}

/**
 * Writes down what a deployment's server sends with each page, by its path; "*" stands for all others.
 * The desktop shell alone knows the addresses of its folders, and sees to that itself.
 */
export function pageHeaders() {
  let config;
  const isMeant = () => config.env.VITE_HOST !== "desktop";
  return {
    name: "page-headers",
    configResolved: (resolved) => void (config = resolved),
    closeBundle: {
      order: "post",
      sequential: true,
      async handler() {
        const { build, env } = config;
        if (config.command !== "build" || !isMeant()) return;
        // A build that has failed wrote no page: its own error is to be read, not one about that.
        if (!existsSync(join(build.outDir, "index.html"))) return;
        const headers = await headersOf(build.outDir, env);
        writeFileSync(join(build.outDir, FILE), JSON.stringify(headers, null, 2));
      },
    },
    configurePreviewServer({ middlewares }) {
      if (!isMeant()) return;
      const headers = JSON.parse(readFileSync(join(config.build.outDir, FILE), "utf8"));
      middlewares.use((request, response, next) => {
        const { pathname } = new URL(request.url, OWN);
        response.setHeaders(new Map(Object.entries(headers[pathname] ?? headers["*"])));
        next();
      });
    },
  };
}
