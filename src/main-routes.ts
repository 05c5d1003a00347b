import { derived, get } from "svelte/store";
import Login from "./auth/Login.svelte";
import { checkForTenant } from "./core/editions";
import { EnumRoles } from "./core/enums";
import { withTexts } from "./core/language";
import { fetchPage, findRoute, loadPage, type PageLoader, type Route } from "./core/router";
import { Enum_Routs } from "./core/routes";
import { roleHome } from "./core/session/role-home";
import { temporaryUserStore, userStore } from "./core/stores";
import { below, type RolePage } from "./shell/role-pages";
import Refresh from "./ui/Refresh.svelte";

const {
  LOGIN,
  REFRESH,
  SIGNUP,
  SIGNUP_INFO,
  AMBREL_VELL_SIGNUP_INFO,
  AMBREL_VELL_PERSONAL_INFO,
  FORGOT_PASSWORD,
  PRIVACY_POLICY,
  PUBLIC_LOGIN,
  ANDROID_APP,
  RELEASES,
  ZEP_FAQ,
  ZEP_ABOUT_US,
  ZEP_CONTACT_US,
} = Enum_Routs;

/** For everybody, signed in or not. */
const publicPages: Route[] = [
  { path: LOGIN.link, title: "login", page: Login },
  { path: REFRESH.link, title: "refresh", page: Refresh },
  { path: SIGNUP.link, title: "Signup", load: () => import("./signup/SignUp.svelte") },
  {
    path: AMBREL_VELL_SIGNUP_INFO.link,
    load: () => import("./signup/AmbrelVellSingupInfo.svelte"),
  },
  {
    path: AMBREL_VELL_PERSONAL_INFO.link,
    load: () => import("./signup/AmbrelVellPersonalInfo.svelte"),
  },
  {
    path: FORGOT_PASSWORD.link,
    title: "forgot_password",
    load: () => import("./auth/forgot-password/ForgotPassword.svelte"),
  },
  {
    path: PRIVACY_POLICY.link,
    title: "privacy_policy",
    load: () => import("./public-pages/PrivacyPolicy.svelte"),
  },
  {
    path: PUBLIC_LOGIN.link,
    title: "login",
    load: () => import("./auth/public-login/PublicLogin.svelte"),
  },
  { path: ANDROID_APP.link, load: () => import("./public-pages/AndroidApp.svelte") },
  { path: RELEASES.link, load: () => import("./public-pages/ReleasesPage.svelte") },
];

/** Only in the publisher's edition. */
export const informationPages: Route[] = [
  { path: ZEP_FAQ.link, title: "faqs", load: () => import("./public-pages/FAQ.svelte") },
  {
    path: ZEP_ABOUT_US.link,
    title: "about_us",
    load: () => import("./public-pages/AboutUs.svelte"),
  },
  {
    path: ZEP_CONTACT_US.link,
    title: "contact_us",
    load: () => import("./public-pages/ContactUs.svelte"),
  },
];

type PageList = () => Promise<Record<string, RolePage | RolePage[]>>;

/** Learners and teachers wait on weak lines: the lists of their pages come before their frame has. */
const trees: Record<string, [path: string, load: PageLoader, pages?: PageList]> = {
  [EnumRoles.LEARNER]: [
    Enum_Routs.LEARNER_MAIN.link,
    () => import("./shell/LearnerMain.svelte"),
    () => import("./shell/learner-pages"),
  ],
  [EnumRoles.SCHOOL_ADMIN]: [
    Enum_Routs.SCHOOL_ADMIN_MAIN.link,
    () => import("./shell/SchoolAdminMain.svelte"),
  ],
  [EnumRoles.ADMIN]: [Enum_Routs.ADMIN_MAIN.link, () => import("./shell/AdminMain.svelte")],
  [EnumRoles.CAMPUS_ADMIN]: [
    Enum_Routs.CAMPUS_ADMIN_MAIN.link,
    () => import("./shell/CampusAdminMain.svelte"),
  ],
  [EnumRoles.TEACHER]: [
    Enum_Routs.TEACHER_MAIN.link,
    () => import("./shell/TeacherMain.svelte"),
    () => import("./shell/teacher-pages"),
  ],
  [EnumRoles.PRINCIPAL]: [
    Enum_Routs.PRINCIPAL_MAIN.link,
    () => import("./shell/PrincipalMain.svelte"),
  ],
  [EnumRoles.NETWORK_HEAD]: [
    Enum_Routs.NETWORK_HEAD_MAIN.link,
    () => import("./shell/NetworkHeadMain.svelte"),
  ],
  [EnumRoles.REGION_HEAD]: [
    Enum_Routs.REGION_HEAD_MAIN.link,
    () => import("./shell/RegionHeadMain.svelte"),
  ],
};

/** The tree of a signed-in user's role, and no other role's; a stored role's case is ignored. */
function rolePages(role: string): Route[] {
  const tree = trees[role.toLowerCase()];
  if (!tree) return [];
  const [path, load, list] = tree;
  const pages = async () =>
    Object.values((await list?.()) ?? {})
      .flat()
      .map((page) => ({ ...page, path: below(path, page.address) }));
  const routes: Route[] = [{ path, load, pages }];
  if (path === Enum_Routs.LEARNER_MAIN.link) {
    routes.push({ path: SIGNUP_INFO.link, load: () => import("./signup/SignupInfo.svelte") });
  }
  return routes;
}

export const isPublisher = () => checkForTenant() === "zep";

/** The role in which the program is used; empty for visitors. */
export const activeRole = derived(
  [temporaryUserStore, userStore],
  ([visit, user]) => visit.active_role || user.active_role || "",
);

const isSignedIn = derived(userStore, (user) => Boolean(user.auth_token));

/** All pages that an address can lead to. */
export const routes = derived([activeRole, isSignedIn], ([role, isSignedIn]) => [
  ...(isPublisher() ? informationPages : []),
  ...publicPages,
  ...(isSignedIn ? rolePages(role) : []),
]);

/** Starts to fetch what an address shows; one without a page leads to the home. */
export function fetchAhead(path: string): void {
  const known = get(routes);
  const address = findRoute(known, path) ? path : roleHome(get(activeRole));
  // What is lost now is asked for again when it is shown.
  fetchPage(known, address).catch(() => {});
}

/**
 * The day begins at the home: what it shows is asked for before it is drawn, but not before the texts
 * are here with which the answers are labelled.
 */
export async function beginDay(): Promise<void> {
  const home = roleHome(get(activeRole));
  const frame = location.pathname === home && findRoute(get(routes), home);
  if (frame && frame.load) (await withTexts(loadPage(frame.load))).begin?.();
}
