import { median, newPhone, openWindow, signIn } from "./cheap-phone.js";

/**
 * The daily start of somebody who is signed in: how long the home takes until its data is there, with
 * nothing stored and once more. The measure is a page written by hand that fetches one reply, with
 * nothing stored either.
 */
const RUNS = 5;
const PEOPLE = ["learner", "teacher"];

/** Rows are there, and nothing stands in the place of others. */
const FILLED = "main:has(.row-title):not(:has(.placeholder))";

async function open(phone, address) {
  const { page } = await openWindow(phone);
  const start = performance.now();
  await page.goto(address, { waitUntil: "commit" });
  await page.locator(FILLED).waitFor();
  const time = performance.now() - start;
  // What is fetched ahead belongs to the first visit.
  await page.waitForLoadState("networkidle");
  await page.close();
  return time;
}

/** Milliseconds of a first visit and of the next one. */
async function measure(browser, origin, name, path) {
  const first = [];
  const again = [];
  for (let run = 0; run < RUNS; run++) {
    const phone = await newPhone(browser);
    await signIn(phone, origin, name);
    first.push(await open(phone, origin + path));
    again.push(await open(phone, origin + path));
    await phone.close();
  }
  return { first: median(first), again: median(again) };
}

export async function measureHome(browser, origin) {
  const byHand = await measure(browser, origin, "learner", "/static-home");
  console.log(`a static page with one reply is there after ${Math.round(byHand.first)} ms`);
  const say = (time, aim) =>
    `${Math.round(time)} ms, ratio ${(time / byHand.first).toFixed(2)} (aim: ${aim})`;
  for (const name of PEOPLE) {
    const { first, again } = await measure(browser, origin, name, `/${name}/dashboard`);
    console.log(`a ${name}'s home with its data: ${say(first, 4)}; again: ${say(again, 2.5)}`);
  }
}
