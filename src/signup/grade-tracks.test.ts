/*
 * Checks the order and the uniqueness of the offered grades against a faked server reply.
 */
import { expect, test, vi } from "vitest";
import { getSignupGradeTracks } from "./grade-tracks";

const { callWebAPI } = vi.hoisted(() => ({ callWebAPI: vi.fn() }));
vi.mock("../core/server/api", async (original) => ({ ...(await original<object>()), callWebAPI }));

test("each grade is offered once, by its number; courses without one follow", async () => {
  // 9 comes as text and as a number: they count as one, and the first, "9", is kept.
  const classes = ["Foundation", 10, "9", 7, 9, "Advanced", 7].map((grade) => ({ grade }));
  callWebAPI.mockResolvedValue({ error_code: 0, data: { classes } });
  const grades = (await getSignupGradeTracks())?.map(({ value }) => value);
  expect(grades).toEqual([7, "9", 10, "Foundation", "Advanced"]);
});
