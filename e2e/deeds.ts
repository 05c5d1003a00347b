import { signIn } from "./people";
import { expect, type Locator, type Page, test as testAtHome } from "./school";

/** Something that people press a button for. */
type Deed = {
  person: string;
  address: string;
  /** Fills in what is needed; it has to stay until it has arrived. */
  fill?: (page: Page) => Promise<unknown>;
  /** Before each press, such as the opening of a dialog. */
  ask?: (page: Page) => Promise<unknown>;
  button: (page: Page) => Locator;
  /** The path of its operation at the server. */
  path: string;
  /** What people see once it is done. */
  done: (page: Page) => Locator;
  /** What else has to be true then, such as that a second press has met nobody else. */
  check?: (page: Page) => Promise<unknown>;
  /** May be done twice, as a change may: nobody looks for it, and it is sent again. */
  isChange?: boolean;
};

/** The button of a dialog. */
export const answer = (name: string) => (page: Page) =>
  page.getByRole("dialog").getByRole("button", { name, exact: true });
export const text = (words: string) => (page: Page) => page.getByText(words);

/**
 * Presses each button twice, first while the line drops, then while the school takes its time and its
 * reply gets lost: people hear of the former, what they have filled in stays, and it is done once.
 */
export function testDeeds(deeds: Record<string, Deed>, test = testAtHome): void {
  for (const [name, deed] of Object.entries(deeds)) {
    test(`${name} once, whatever becomes of the line`, async ({ page }) => {
      const { person, address, fill, ask, button, path, done, check, isChange } = deed;
      let requests = 0;
      page.on("request", (request) => {
        if (request.url().endsWith(`/api/${path}`)) requests++;
      });
      const press = async (trouble: string) => {
        await page.evaluate(
          (address) => fetch(address).then(() => {}),
          `/demo/next?path=${path}&${trouble}`,
        );
        await ask?.(page);
        await button(page).dblclick();
      };

      await signIn(page, person);
      await page.waitForURL((url) => !url.pathname.startsWith("/login"));
      await page.goto(address);
      await fill?.(page);
      await press("status=none");
      await expect(page.getByText("Unable to connect to the server").first()).toBeVisible();
      expect(requests).toBe(1);
      await press(isChange ? "wait=700" : "status=lost&wait=700");
      await expect(done(page).first()).toBeVisible();
      await check?.(page);
      expect(requests).toBe(2);
    });
  }
}
