const FEATURES =
  "^src/(auth|shell|lessons|offline|downloads|assignments|classes|performance|dashboards|admin|signup|entrance-tests|clickers)/";

/** Imports run one way: top, features, ui, texts and tenants, core. */
function never(name, from, to) {
  return { name, severity: "error", from: { path: from }, to: { path: to } };
}

/** @type {import("dependency-cruiser").IConfiguration} */
export default {
  forbidden: [
    { name: "no-cycles", severity: "error", from: {}, to: { circular: true } },
    never("core-stands-alone", "^src/core/", "^src/(?!core/)"),
    never("texts-and-tenants-use-core", "^src/(texts|tenants)/", `^src/(ui/|[^/]+$)|${FEATURES}`),
    never("ui-knows-no-feature", "^src/ui/", `${FEATURES}|^src/[^/]+$`),
    never("features-do-not-reach-the-top", FEATURES, "^src/[^/]+$"),
    never("the-program-needs-no-demo-school", "^src/", "^sandbox/"),
  ],
  options: {
    doNotFollow: { path: "node_modules" },
    tsPreCompilationDeps: false,
    tsConfig: { fileName: "tsconfig.json" },
    enhancedResolveOptions: { extensions: [".ts", ".js", ".svelte"] },
  },
};
