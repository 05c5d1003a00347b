import Login from "./auth/Login.svelte";
import { EnumRoles } from "./core/enums";
import type { PageLoader, Route } from "./core/router";
import { Enum_Routs } from "./core/routes";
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
export const publicPages: Route[] = [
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

const trees: Record<string, [path: string, load: PageLoader]> = {
  [EnumRoles.LEARNER]: [Enum_Routs.LEARNER_MAIN.link, () => import("./shell/LearnerMain.svelte")],
  [EnumRoles.SCHOOL_ADMIN]: [
    Enum_Routs.SCHOOL_ADMIN_MAIN.link,
    () => import("./shell/SchoolAdminMain.svelte"),
  ],
  [EnumRoles.ADMIN]: [Enum_Routs.ADMIN_MAIN.link, () => import("./shell/AdminMain.svelte")],
  [EnumRoles.CAMPUS_ADMIN]: [
    Enum_Routs.CAMPUS_ADMIN_MAIN.link,
    () => import("./shell/CampusAdminMain.svelte"),
  ],
  [EnumRoles.TEACHER]: [Enum_Routs.TEACHER_MAIN.link, () => import("./shell/TeacherMain.svelte")],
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
export function rolePages(role: string): Route[] {
  const tree = trees[role.toLowerCase()];
  if (!tree) return [];
  const [path, load] = tree;
  const pages: Route[] = [{ path, load }];
  if (path === Enum_Routs.LEARNER_MAIN.link) {
    pages.push({ path: SIGNUP_INFO.link, load: () => import("./signup/SignupInfo.svelte") });
  }
  return pages;
}
