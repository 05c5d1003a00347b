import { homes, menuAddresses, openAs } from "./people";
import { expect, type Page, test } from "./school";

const NAMED =
  /^(button|link|textbox|searchbox|combobox|checkbox|radio|switch|tab|img|image|dialog)$/;

/** What a screen reader would call by its role alone. */
async function nameless(page: Page) {
  const session = await page.context().newCDPSession(page);
  const { nodes } = await session.send("Accessibility.getFullAXTree");
  return nodes
    .filter(
      ({ ignored, role, name }) => !ignored && NAMED.test(role?.value) && !name?.value?.trim(),
    )
    .map(({ role }) => role?.value);
}

/** The ranks of the headings, which leave none out on the way down. */
async function gaps(page: Page) {
  const ranks = await page
    .getByRole("heading")
    .evaluateAll((headings) => headings.map(({ tagName }) => Number(tagName[1])));
  return ranks.filter((rank, index) => rank > (ranks[index - 1] ?? 0) + 1);
}

for (const [name, home] of Object.entries(homes)) {
  test(`every page of a ${name}'s menu can be listened to, and read in large letters on a phone`, async ({
    page,
  }) => {
    await openAs(page, name, home);
    const addresses = await menuAddresses(page);
    // So high that also those parts load that wait until they are seen.
    await page.setViewportSize({ width: 360, height: 6000 });
    const session = await page.context().newCDPSession(page);
    await session.send("Page.setFontSizes", { fontSizes: { standard: 32 } });
    for (const address of addresses) {
      await test.step(address, async () => {
        await page.goto(address);
        await expect(page.getByRole("heading", { level: 1 })).toBeVisible();
        await expect(page.locator('main [aria-busy="true"], .placeholder')).toHaveCount(0);
        expect(await nameless(page)).toEqual([]);
        expect(await gaps(page)).toEqual([]);
        const width = await page.evaluate(() => document.documentElement.scrollWidth);
        expect(width).toBe(360);
      });
    }
  });
}
