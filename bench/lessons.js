import { newPhone, signIn, SLOWDOWN } from "./cheap-phone.js";

/**
 * The largest course there is, 1,000 lessons in 60 topics, on a processor four times slower than
 * this one: how long its list takes to open, and whether it scrolls without a hitch when every topic
 * has been opened.
 */
const FRAME = 1000 / 60;

/** Opens the class home of the demo school's reader, whose only class has the large course. */
async function openHome(page, origin) {
  await signIn(page.context(), origin, "reader");
  await page.goto(`${origin}/learner/classes`);
  await page.getByRole("tab", { name: "Lessons" }).waitFor();
  await page.waitForLoadState("networkidle");
}

/** Milliseconds from the press on the tab to the painted list, with the server's replies. */
function openLessons() {
  const start = performance.now();
  const tab = [...document.querySelectorAll("[role=tab]")].find(
    ({ textContent }) => textContent.trim() === "Lessons",
  );
  tab.click();
  return new Promise((resolve) => {
    requestAnimationFrame(function look() {
      if (!document.getElementById("lesson-73-1")) return requestAnimationFrame(look);
      requestAnimationFrame(() => resolve(performance.now() - start));
    });
  });
}

/** How long each frame took while the whole list passed by. */
async function scrollThrough() {
  for (const topic of document.querySelectorAll("main button[aria-expanded=false]")) topic.click();
  await new Promise((resolve) => setTimeout(resolve, 1500));
  const frames = [];
  return new Promise((resolve) => {
    let before = performance.now();
    requestAnimationFrame(function step(now) {
      frames.push(now - before);
      before = now;
      const place = scrollY;
      scrollBy({ top: 120, behavior: "instant" });
      if (scrollY === place)
        resolve({ frames, lessons: document.querySelectorAll("[id^=lesson-73-]").length });
      else requestAnimationFrame(step);
    });
  });
}

/** Milliseconds until the topics to download are painted, and until all their lessons are ticked. */
async function chooseAll() {
  const painted = () =>
    new Promise((resolve) => requestAnimationFrame(() => setTimeout(resolve))).then(() =>
      performance.now(),
    );
  const start = performance.now();
  history.pushState(null, "", "/learner/downloads");
  dispatchEvent(new PopStateEvent("popstate"));
  while (!document.querySelector(".sdownloadtopiclist input")) await painted();
  const opened = await painted();
  for (const opener of document.querySelectorAll(".sdownloadtopiclist .opener")) opener.click();
  const pressed = await painted();
  document.getElementById("alltopics").click();
  return { opened: opened - start, ticked: (await painted()) - pressed };
}

export async function measureLessons(browser, origin) {
  const context = await newPhone(browser);
  const page = await context.newPage();
  await openHome(page, origin);
  const device = await context.newCDPSession(page);
  await device.send("Emulation.setCPUThrottlingRate", { rate: SLOWDOWN });

  const opened = await page.evaluate(openLessons);
  const { frames, lessons } = await page.evaluate(scrollThrough);
  const choice = await page.evaluate(chooseAll);
  await context.close();

  const late = frames.filter((time) => time > 2 * FRAME).length;
  console.log(`1,000 lessons open after ${Math.round(opened)} ms (aim: 1000)`);
  console.log(
    `scrolling over ${lessons} lessons: ${late} of ${frames.length} frames late (aim: 5%), ` +
      `the longest took ${Math.round(Math.max(...frames))} ms`,
  );
  console.log(
    `the same lessons to download: shown after ${Math.round(choice.opened)} ms, ` +
      `all ticked after ${Math.round(choice.ticked)} ms (aim: 300)`,
  );
}
