import { alone, framed } from "./role-pages";

/** The heads of a network and of its regions have the same pages. */
export const headPages = [
  framed("DASHBOARD", "dashboard", () => import("../dashboards/heads/HeadDashboard.svelte")),
  framed("SCHOOLS", "schools", () => import("../dashboards/heads/HeadSchools.svelte")),
  framed("SETTINGS", "settings", () => import("../settings/Settings.svelte")),
  alone("SUBJECT_DETAIL", () => import("../dashboards/heads/HeadSubject.svelte")),
];
