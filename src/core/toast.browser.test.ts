/*
 * Shows toasts in a browser page with the program's styles, because where they lie is measured
 * from the layout. The tests share one notifier, whose earlier toasts can still be in the
 * document, so the queries take the last one or leave out those that are disappearing.
 */
import { expect, onTestFinished, test, vi } from "vitest";
import "../styles/index.css";
import { loadCleaner } from "./content/clean-markup";
import { navigate } from "./router";
import { showToast } from "./toast";

test.each([
  ["at the foot of the window", "top"],
  ["at its top, where a button stands below", "bottom"],
])("a toast lies %s", async (_, side) => {
  // It spans the window's width, so it can't count as lying beside the toast.
  const button = Object.assign(document.createElement("button"), { type: "submit" });
  button.style = `position: fixed; inset-inline: 0; ${side}: 0; block-size: 60px`;
  document.body.append(button);
  onTestFinished(() => button.remove());
  showToast("Saved", true);
  const toast = () => document.querySelector(".notyf__toast:last-child")!.getBoundingClientRect();
  await expect.poll(() => toast().top > innerHeight / 2).toBe(side === "top");
});

test("a message that has to be cleaned first does not come beside a newer one", async () => {
  showToast("Maths & Science could not be saved.");
  showToast("Saved", true);
  await loadCleaner();
  // Callbacks that waited for the cleaner run before this timer does.
  await new Promise((resolve) => setTimeout(resolve));
  const texts = [...document.querySelectorAll(".notyf__message")].map((text) => text.textContent);
  expect(texts.at(-1)).toBe("Saved");
});

test("a success is told on the page that it leads to, a failure on the next one, too", () => {
  // Only the clock is faked: `Date.now` decides whether a success is withdrawn, and 2000 ms is
  // past the limit of 1000.
  vi.useFakeTimers({ toFake: ["Date"] });
  onTestFinished(() => void vi.useRealTimers());
  const shown = () =>
    document.querySelectorAll(".notyf__toast:not(.notyf__toast--disappear)").length;
  showToast("Saved", true);
  navigate("/teacher/assignments");
  expect(shown()).toBe(1);
  vi.advanceTimersByTime(2000);
  navigate("/teacher/classes");
  expect(shown()).toBe(0);
  showToast("Your comment could not be sent.");
  vi.advanceTimersByTime(2000);
  navigate("/teacher/assignments");
  expect(shown()).toBe(1);
});
