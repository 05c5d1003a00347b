import { expect, test } from "vitest";
import { languageVariantsOf } from "./lesson-modules";

test("only the same content of the same lesson counts as another language of a video", () => {
  const film = { content_type: "video", module_order: 1, cms_course_id: 7, lesson_guid: "A" };
  const pashto = { ...film, language: "pashto" };
  const others = [
    { ...film, content_type: "document" },
    { ...film, module_order: 2 },
    { ...film, lesson_guid: "B" },
  ];
  expect(languageVariantsOf(film, [film, pashto, ...others])).toEqual([film, pashto]);

  const assigned = { content_type: "video", title: "one of two films without a place" };
  expect(languageVariantsOf(assigned, [assigned, { content_type: "video" }])).toEqual([]);
});
