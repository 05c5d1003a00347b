import { expect, test } from "vitest";
import * as keys from "./text-keys.fixture";

test.each([
  [
    1330,
    "en",
    () => import("./en"),
    [keys.inEnglishAlone, keys.inEnglishAndPashto, keys.inEnglishAndDari],
  ],
  [764, "pu", () => import("./pu"), [keys.inEnglishAndPashto, keys.inPashtoAndDari]],
  [765, "da", () => import("./da"), [keys.inEnglishAndDari, keys.inPashtoAndDari]],
])("exactly %i keys have a text in %s", async (size, _, load, ownKeys) => {
  const expected = [keys.inEveryTable, ...ownKeys].flat();
  expect(expected).toHaveLength(size);
  expect(Object.keys((await load()).default).sort()).toEqual(expected.sort());
});

test("a translation has every place that a page fills in", async () => {
  const tables = await Promise.all([import("./en"), import("./pu"), import("./da")]);
  const places = tables.map(({ default: texts }) =>
    Object.entries<string>(texts)
      .filter(([, text]) => text.includes("{{"))
      .map(([key, text]) => [key, text.match(/{{\w+}}/g)?.sort()]),
  );
  expect(places[0]).toHaveLength(3);
  expect(places).toEqual([places[0], places[0], places[0]]);
});
