import { beforeEach, expect, test } from "vitest";
import { holdReplies } from "../../core/server/replies.fixture";
import { getClassCards, getRankedLearners } from "./class-performance";

let server: ReturnType<typeof holdReplies>;
beforeEach(() => (server = holdReplies()));

const asked = { class_id: 501, start_date: "2026-01-01", end_date: "2026-02-01" };

test("nobody is among the lowest and the highest learners", async () => {
  const names = async (...averages: number[]) => {
    const result = averages.map((avg_accuracy) => ({
      type: "lesson",
      full_name: String(avg_accuracy),
      avg_accuracy,
    }));
    const ranked = getRankedLearners(asked);
    await (
      await server.next("teacher/class/performance/students")
    ).reply({ result: [...result, { type: "assignment", full_name: "other", avg_accuracy: 1 }] });
    const { lowest, highest } = (await ranked)!;
    return [lowest, highest].map((list) => list.map(({ full_name }) => full_name).join());
  };
  expect(await names(90, 50, 50.5, 10)).toEqual(["10,50", "90,50.5"]);
  expect(await names(1, 2, 3, 4, 5, 6, 95)).toEqual(["1,2,3,4,5", "95"]);
});

test("a class without any results has figures all the same", async () => {
  const cards = getClassCards(asked);
  await (await server.next("teacher/class/performance/global")).reply({});
  expect((await cards)?.map(({ value }) => value)).toEqual([0, "0%", 0, 0, "0%"]);
});
