import { expect, test, vi } from "vitest";
import { API_SERVICE } from "../core/server/service";
import { EVERY_LESSON, Patching } from "./patching.svelte";

test("all of a second filter come beside what was chosen before", async () => {
  const lesson = { title: "Lessons", grade: "7" };
  const results = [
    { ...lesson, cms_course_id: 71, subject: "Science" },
    { ...lesson, cms_course_id: 72, subject: "Maths" },
  ];
  vi.spyOn(API_SERVICE, "request").mockResolvedValue({ error_code: 0, data: { results } });
  const patching = new Patching(() => []);
  await patching.lessons.load();
  for (const subject of ["Science", "Maths"]) {
    patching.apply({ ...EVERY_LESSON, subject });
    patching.chooseAll();
  }
  expect(patching.request.map(({ cms_course_id }) => cms_course_id)).toEqual([71, 72]);
});
