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
