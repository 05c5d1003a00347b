import { expect, test } from "vitest";
import { render } from "vitest-browser-svelte";
import { holdReplies } from "../core/server/replies.fixture";
import { routerStore } from "../core/stores";
import TollanTests from "./TollanTests.svelte";

test("the attempts are those of the learner's own class, page by page", async () => {
  const server = holdReplies();
  routerStore.set({ cms_course_id: 70 });
  const screen = render(TollanTests);
  await (await server.next("learner/simulation/classes")).reply([{ cms_course_id: 71 }]);
  const first = await server.next("learner/modules/attempt/v1");
  expect(first.params).toMatchObject({ cms_course_id: 71, page: 1, total_records_lms: 0 });
  const attempt = { title: "Form 1", weighted_score: 0, total_score: 0 };
  await first.reply({ result: [attempt], total_pages: 2, total_records_lms: 9 });
  await screen.getByRole("button", { name: "See More" }).click();
  const { params } = await server.next("learner/modules/attempt/v1");
  expect(params).toMatchObject({ page: 2, total_records_lms: 9 });
});
