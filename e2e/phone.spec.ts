import { expect, test as base } from "./school";
import { build, preview } from "vite";
import { openAs, signIn } from "./people";

const options = { mode: "phone", logLevel: "error", build: { outDir: ".cache/phone" } } as const;

/** The phone's program, built for these tests alone. */
const test = base.extend<object, { phone: string }>({
  phone: [
    // eslint-disable-next-line no-empty-pattern
    async ({}, use) => {
      await build(options);
      const server = await preview({ ...options, preview: { port: 0 } });
      await use(server.resolvedUrls!.local[0]);
      await server.close();
    },
    { scope: "worker", timeout: 120_000 },
  ],
  baseURL: ({ phone }, use) => use(phone),
});
// In one worker: there is one place for the build.
test.describe.configure({ mode: "default" });

test("the phone's button leads back through the pages, and not out of them", async ({ page }) => {
  await openAs(page, "learner", "/learner/classes");
  const pressBack = () =>
    page.evaluate(() => document.dispatchEvent(new Event("backbutton", { cancelable: true })));

  await page.getByText("Science").first().click();
  await expect(page).toHaveURL("/learner/class/dashboard");
  await pressBack();
  await expect(page).toHaveURL("/learner/classes");
  await pressBack();
  await expect(page.getByText("Science").first()).toBeVisible();
  await expect(page).toHaveURL("/learner/classes");
});

test("the app takes in the learners of its own institution alone", async ({ page }) => {
  await signIn(page, "learner");
  await expect(page.getByText(/doesn't exist/).first()).toBeVisible();
  await signIn(page, "phone");
  await expect(page).toHaveURL("/learner/dashboard");
});
