import { expect, test } from "vitest";
import { readList } from "../../core/values/lists";
import { applyTrackingStatuses, buildTrackingData } from "./assignment-tracking";

test("saved progress finds its modules again after the teacher has changed the assignment", () => {
  const rows = [
    { content_type: "LINK", title: "new" },
    { content_type: "mcq", module_unique_identifier: "u", cms_content_id: 1, title: "renamed" },
    { content_type: "zip", cms_content_id: 2, title: "also renamed" },
    { content_type: "article", title: "third" },
  ];
  const saved = [
    { title: "removed", content_status: 2 },
    { title: "third", content_status: 1 },
    { title: "second", cms_content_id: "2", content_status: 2 },
    { title: "first", module_unique_identifier: "u", cms_content_id: 9, content_status: 1 },
  ];
  const entries = buildTrackingData(rows, readList(JSON.stringify(saved)));
  expect(applyTrackingStatuses(rows, entries).map((row) => row.content_status)).toEqual([
    0, 1, 2, 1,
  ]);
  expect(entries[0]).toMatchObject({ title: "new", content_type: "link", cms_content_id: 0 });
});

test("without a readable list every module begins at the start", () => {
  const rows = [{ content_type: "mcq" }];
  for (const text of [null, "", "damaged", "{}"]) {
    expect(buildTrackingData(rows, readList(text))[0].content_status).toBe(0);
  }
});
