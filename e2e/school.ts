import { randomUUID } from "node:crypto";
import { test as base, type BrowserContext, expect } from "@playwright/test";

export { expect, type Locator, type Page } from "@playwright/test";

/**
 * Every test has a demo school of its own, which all the windows that it opens share. None of its pages
 * may ask for anything that the program's policy forbids.
 */
export const test = base.extend<{ signUpURL: string; policy: void }>({
  policy: [
    async ({ context }, use) => {
      const refused: string[] = [];
      context.on("console", (message) => {
        if (message.text().includes("Content Security Policy")) refused.push(message.text());
      });
      await use();
      expect(refused).toEqual([]);
    },
    { auto: true },
  ],
  storageState: async ({ baseURL, signUpURL }, use) => {
    const value = randomUUID();
    const cookies = [baseURL!, signUpURL].map((address) => ({
      name: "school",
      value,
      domain: new URL(address).hostname,
      path: "/",
      expires: -1,
      httpOnly: false,
      secure: false,
      sameSite: "Lax" as const,
    }));
    await use({ cookies, origins: [] });
  },
  /** The same school where people sign up by themselves. */
  signUpURL: ({ baseURL }, use) => use(baseURL!.replace("//", "//open.")),
});

/** The same on a host where people sign up by themselves, or on that of an edition. */
export const testOn = (name: string) =>
  test.extend({
    baseURL: async ({ baseURL }, use) => use(baseURL!.replace("localhost", `${name}.localhost`)),
  });

/** The server answers nothing; the program's own pages still come. Resolves with the way back. */
export async function cutServer(context: BrowserContext): Promise<() => Promise<void>> {
  const isServer = ({ pathname }: URL) => /^\/(api|content|demo)\//.test(pathname);
  await context.route(isServer, (route) => route.abort());
  return () => context.unroute(isServer);
}

/** Nothing comes at all, and the browser knows it. Resolves with the way back. */
export async function cutLine(context: BrowserContext): Promise<() => Promise<void>> {
  await context.setOffline(true);
  return () => context.setOffline(false);
}
