import { expect, test } from "vitest";
import { cleanMarkup } from "./clean-markup";

test.each([
  ["https://elsewhere.example/a", "_blank"],
  ["//elsewhere.example/a", "_blank"],
  ["/settings", ""],
  ["mailto:office@school.test", ""],
])("a link in a text to %s opens in the window %j", async (address, target) => {
  const place = document.createElement("div");
  place.innerHTML = await cleanMarkup(`<p>See <a href="${address}">this</a></p>`);
  expect(place.querySelector("a")!.target).toBe(target);
});

test.each([
  ["Show that a<b holds, then hand in", "Show that a<b holds, then hand in"],
  ["If x<i and i>y, then <b>x<y</b>.", "If x<i and i>y, then x<y."],
  ["x<y>z, 1<2, a <b", "x<y>z, 1<2, a <b"],
  [
    '<p style="color: red" nowrap>old</p><br/><!-- a<b --><o:p></o:p><script async>1</script>',
    "old",
  ],
  ["<math><mi>x</mi><mo>&lt;</mo><mn>3</mn></math>", "x<3"],
])("%s reads %s", async (markup, text) => {
  const place = document.createElement("div");
  place.innerHTML = await cleanMarkup(markup);
  expect(place.textContent).toBe(text);
});

test.each([
  ["position:fixed; inset:0; z-index:9; background-image:url(/a.png)", null],
  ["margin:-50vh 0 4px; height:0", "margin-right:0px;margin-bottom:4px;margin-left:0px"],
  ["margin:calc(0px - 50vh); padding:var(--space-6); text-underline-offset:9em", null],
  ["color:red; font-size:20px; text-align:center", "color:red;font-size:20px;text-align:center"],
])("a text with the style %j keeps its place", async (style, kept) => {
  const place = document.createElement("div");
  const disguise = 'id="loader-wrapper" class="modal show" data-bs-toggle="modal"';
  place.innerHTML = await cleanMarkup(`<p ${disguise} style="${style}">Sign in again</p>`);
  const text = place.firstElementChild!;
  expect(text.getAttribute("style")).toBe(kept);
  expect(text.attributes).toHaveLength(kept ? 1 : 0);
});
