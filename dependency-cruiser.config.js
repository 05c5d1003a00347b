/** From the top down: a feature stands above those that it imports, so that no circle can come about. */
const FEATURES = [
  "shell",
  "settings",
  "signup",
  "public-pages",
  "auth",
  "classes",
  "dashboards",
  "performance",
  "lessons",
  "assignments",
  "clickers",
  "entrance-tests",
  "downloads",
  "admin",
  "content",
  "class-list",
  "certificates",
  "tours",
  "offline",
];

/** The whole program in the same way: a folder imports from its own layer and from those below. */
const LAYERS = [
  "[^/]+$",
  "hosts/",
  ...FEATURES.map((feature) => `${feature}/`),
  "reports/",
  "ui/",
  "(texts|tenants|choices)/",
  "core/",
];

const oneWay = LAYERS.slice(1).map((layer, above) => ({
  name: `${layer.replace(/[()/]/g, "")} knows nothing above it`,
  severity: "error",
  from: { path: `^src/${layer}` },
  to: { path: `^src/(${LAYERS.slice(0, above + 1).join("|")})` },
}));

/** @type {import("dependency-cruiser").IConfiguration} */
export default {
  forbidden: [
    { name: "no cycles", severity: "error", from: {}, to: { circular: true } },
    ...oneWay,
    {
      name: "every folder has its layer",
      severity: "error",
      from: { path: "^src/[^/]+/", pathNot: `^src/(${LAYERS.join("|")})` },
      to: {},
    },
    {
      name: "the program needs no demo school",
      severity: "error",
      from: { path: "^src/" },
      to: { path: "^sandbox/" },
    },
  ],
  options: {
    doNotFollow: { path: "node_modules" },
    tsPreCompilationDeps: true,
    tsConfig: { fileName: "tsconfig.json" },
    enhancedResolveOptions: { extensions: [".ts", ".js", ".svelte"] },
  },
};
