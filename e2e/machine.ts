import { build, type Plugin, preview } from "vite";
import { menuEntries, signIn } from "./people";
import { expect, type Page, test as base } from "./school";

/** The desktop shell is around the page before its program starts; people never build it in. */
const desktopShell: Plugin = {
  name: "desktop-shell",
  transformIndexHtml: {
    order: "post",
    handler: () => [
      { tag: "script", attrs: { type: "module", src: "/demo/device/desktop-shell.js" } },
    ],
  },
};

/**
 * The program of a phone or of a school's computer, built for one file of tests alone: they run in one
 * worker, since there is one place for the build.
 */
export function testOnMachine(mode: "phone" | "desktop", edition?: string) {
  return base.extend<object, { machine: string }>({
    machine: [
      // eslint-disable-next-line no-empty-pattern
      async ({}, use) => {
        const outDir = `.cache/${mode}${edition ?? "-own"}`;
        const options = { mode, logLevel: "error", build: { outDir } } as const;
        const { VITE_EDITION } = process.env;
        if (edition !== undefined) process.env.VITE_EDITION = edition;
        await build({ ...options, plugins: mode === "desktop" ? [desktopShell] : [] });
        const server = await preview({ ...options, preview: { port: 0 } });
        if (VITE_EDITION === undefined) delete process.env.VITE_EDITION;
        await use(server.resolvedUrls!.local[0]);
        await server.close();
      },
      { scope: "worker", timeout: 120_000 },
    ],
    baseURL: ({ machine }, use) => use(machine),
  });
}

/** There is one; there is none, and the machine says so; it leads nowhere; it swallows everything. */
export type Line = "there" | "none" | "nowhere" | "swallowing";

const isServer = ({ pathname }: URL) =>
  /^\/(api|content)\//.test(pathname) && !pathname.startsWith("/api/electron/");

export async function setLine(page: Page, line: Line): Promise<void> {
  const context = page.context();
  await context.unroute(isServer);
  if (line === "nowhere" || line === "none")
    await context.route(isServer, (route) => route.abort());
  if (line === "swallowing") await context.route(isServer, () => {});
  // The switch of the page on which people play with the device.
  await page.evaluate((isOnline) => {
    document.cookie = `demo-connection=${isOnline ? "on" : "off"}; path=/`;
    new BroadcastChannel("demo-device").postMessage({ name: "connection", isOnline });
  }, line !== "none");
}

export async function signOut(page: Page, name: string): Promise<void> {
  // The menu closes where the page goes on to what is here.
  await expect(async () => {
    await page.getByRole("button", { name }).filter({ visible: true }).click();
    const choice = page.getByRole("button", { name: "Sign out" }).filter({ visible: true });
    await choice.click({ timeout: 3000 });
  }).toPass();
  await expect(page).toHaveURL("/login");
}

export async function downloadLesson(page: Page) {
  await page.getByRole("link", { name: "Classes" }).click();
  await page.getByText("Science").first().click();
  await expect(page).toHaveURL("/learner/class/dashboard");
  await page.goto("/learner/downloads");
  await page.getByRole("button", { name: "Living things" }).click();
  await page.getByRole("checkbox", { name: "Cells, the building" }).check();
  await page.getByRole("button", { name: "Download", exact: true }).click();
  await expect(page).toHaveURL("/learner/class/dashboard");
  await expect(page.getByText("Download Successful").first()).toBeVisible();
}

const people = {
  learner: "Zarmina Rahimi",
  "yusuf.hakimi": "Yusuf Hakimi",
  teacher: "Farid Noori",
  principal: "Habib Wardak",
  campusadmin: "Laila Karimi",
};
type Person = keyof typeof people;

export const menus = {
  learner: ["Dashboard", "Classes", "Assignments", "Performance"],
  learnerAlone: ["Dashboard", "Classes", "Performance"],
  teacher: ["Dashboard", "Classes", "Assignments", "Attendance"],
  teacherAlone: ["Classes"],
  principal: ["Dashboard", "My Students", "My Teachers"],
  campusAdmin: ["Classes", "Users", "Lessons", "Downloads"],
};

/** Somebody with the line as it is then: what they find there, and in which menu. */
export type Turn = [Person, Line, menu: string[], sees: string];

/** People use one machine, one after the other. */
export async function takeTurns(page: Page, turns: Turn[]): Promise<void> {
  let last: Person | undefined;
  for (const [person, line, menu, sees] of turns) {
    await base.step(`${person}, line ${line}`, async () => {
      const isNew = person !== last;
      if (isNew && last) await signOut(page, people[last]);
      last = person;
      await setLine(page, line);
      if (isNew) await signIn(page, person);
      // What comes back does so by itself; a dead line shows once something is asked for.
      else if (line !== "there") await page.reload();
      await expect(menuEntries(page)).toHaveText(menu);
      await expect(page.getByText(sees).first()).toBeVisible();
    });
  }
}
