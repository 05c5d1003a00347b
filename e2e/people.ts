import { createHash } from "node:crypto";
import type { Page } from "@playwright/test";

const PASSWORD = "school-2026";
const digest = createHash("sha256").update(PASSWORD).digest("hex");

/** Signs in on the program's own page. */
export async function signIn(page: Page, name: string) {
  await page.goto("/login");
  await page.getByLabel("Email/Username").fill(`${name}@school.test`);
  await page.getByRole("textbox", { name: "Password" }).fill(PASSWORD);
  await page.getByRole("button", { name: "Log in" }).click();
}

/** Opens the program with the stored session of one of the demo school's people. */
export async function openAs(page: Page, name: string, address: string, fields = {}) {
  const reply = await page.request.post("/api/login", {
    data: { username: `${name}@school.test`, password: digest },
  });
  const { data } = await reply.json();
  await page.addInitScript(
    (user) => {
      if (!localStorage.user) localStorage.user = user;
    },
    JSON.stringify({ ...data, ...fields }),
  );
  await page.goto(address);
}

/** Where the day of each role begins. */
export const homes = {
  learner: "/learner/dashboard",
  teacher: "/teacher/dashboard",
  principal: "/principal/dashboard",
  networkhead: "/networkhead/dashboard",
  regionhead: "/regionhead/dashboard",
  campusadmin: "/campus-admin/dashboard",
  schooladmin: "/school-admin/campuses",
  admin: "/admin/campuses",
};

export const menuEntries = (page: Page) =>
  page.getByRole("navigation").getByRole("link").filter({ visible: true });

/** Every page of the menu. */
export async function menuAddresses(page: Page): Promise<string[]> {
  const entries = menuEntries(page);
  await entries.first().waitFor();
  return entries.evaluateAll((links) => links.map((link) => link.getAttribute("href")!));
}
