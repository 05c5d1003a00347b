/** From the top down: a folder imports from its own layer's folder and from the layers below. */
const LAYERS = [
  "[^/]+$",
  "hosts/",
  "(auth|shell|tours|lessons|offline|downloads|assignments|classes|performance|dashboards|admin|signup|settings|public-pages|entrance-tests|clickers)/",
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
      name: "the program needs no demo school",
      severity: "error",
      from: { path: "^src/" },
      to: { path: "^sandbox/" },
    },
  ],
  options: {
    doNotFollow: { path: "node_modules" },
    tsPreCompilationDeps: false,
    tsConfig: { fileName: "tsconfig.json" },
    enhancedResolveOptions: { extensions: [".ts", ".js", ".svelte"] },
  },
};
