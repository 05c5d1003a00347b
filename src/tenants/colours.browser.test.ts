/*
 * Measures in a browser whether the colours of the built-in institutions, and of one bright yellow
 * example, stay readable. applyColours sets the properties on the root, luminance lets the browser
 * resolve a var() expression and reads the painted pixel, and contrast makes a ratio of two such
 * values. Text needs more than 4.5, marks more than 3.
 */
import { expect, test } from "vitest";
import type { TenantConfig } from "../core/tenant";
import { Config, HalvexAppConfig, ZEP_Config } from "./built-in";
import { MerixConfig, TollanConfig } from "./built-in-afghan";
import { applyColours } from "./colours";

const pen = new OffscreenCanvas(1, 1).getContext("2d", { willReadFrequently: true })!;

/** How light a colour of the style sheet is for the eye, from 0 to 1. */
function luminance(colour: string): number {
  const sample = document.createElement("i");
  sample.style.color = colour;
  // The sample inherits the custom properties only while it is in the document, so its colour is
  // read before it is removed.
  document.body.append(sample);
  pen.fillStyle = getComputedStyle(sample).color;
  sample.remove();
  pen.fillRect(0, 0, 1, 1);
  const [red, green, blue] = [...pen.getImageData(0, 0, 1, 1).data].map((value) =>
    value <= 10 ? value / 3294.6 : ((value / 255 + 0.055) / 1.055) ** 2.4,
  );
  return 0.2126 * red + 0.7152 * green + 0.0722 * blue;
}

function contrast(one: string, other: string): number {
  // Sorting makes the order of the arguments irrelevant: black and white give 1.05 / 0.05 = 21
  // either way, equal colours 1.
  const [dark, light] = [luminance(one), luminance(other)].sort((a, b) => a - b);
  return (light + 0.05) / (dark + 0.05);
}

const light: TenantConfig = { ...Config[0], name: "a yellow school", primary_color: "#ffe600" };

test.each([Config, ZEP_Config, HalvexAppConfig, MerixConfig, TollanConfig, [light]])(
  "everything drawn in the colour of $name can be read",
  (tenant) => {
    applyColours(tenant);
    const letters = "var(--primary-theme-text-color)";
    expect(contrast(letters, "var(--theme-fill)")).toBeGreaterThan(4.5);
    expect(contrast(letters, "var(--theme-deep)")).toBeGreaterThan(4.5);
    expect(contrast("var(--secondary-ink)", "var(--secondary-theme-color)")).toBeGreaterThan(4.5);
    expect(contrast("var(--theme-ink)", "var(--theme-tint)")).toBeGreaterThan(4.5);
    expect(contrast("var(--theme-ink)", "var(--ground)")).toBeGreaterThan(4.5);
    expect(contrast("var(--theme-mark)", "var(--ground)")).toBeGreaterThan(3);
  },
);
