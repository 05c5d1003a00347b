import { expect, test } from "vitest";
import { holdReplies } from "../core/server/replies.fixture";
import { getClassAssignments } from "./class-assignments";

test("a class has its own assignments alone, also where the school names those of all", async () => {
  const server = holdReplies();
  const period = { start_date: "2026-01-01", end_date: "2026-02-01" };
  const page = getClassAssignments({ ...period, class_id: 501, page: 1 });
  const result = [{ class_id: "501" }, { class_id: 502 }];
  await (await server.next("teacher/assignments")).reply({ result });
  expect(await page).toMatchObject({ rows: [{ class_id: "501" }] });
});
