import { expect, test, vi } from "vitest";
import { render } from "vitest-browser-svelte";
import { holdReplies } from "../../core/server/replies.fixture";
import AvailableSubjectsModal from "./AvailableSubjectsModal.svelte";
import { Loadable } from "../../ui/loadable.svelte";
import { loadAvailableSubjects } from "../../class-list/class-list";

const subject = (name: string) => ({ class_code: name, subject: name, grade: "7" });

test("two presses enrol once, and an old list doesn't bring the subject back", async () => {
  const server = holdReplies();
  const subjects = new Loadable(loadAvailableSubjects);
  subjects.value = [subject("Pashto"), subject("Art")];
  const onenroll = vi.fn(() => void subjects.refresh("7"));
  const screen = render(AvailableSubjectsModal, { subjects, onenroll });
  const tile = screen.getByRole("button", { name: "Enroll in more subjects" });
  await tile.click();
  const old = await server.next("user/signup/request/subjects/available");
  await screen.getByRole("button", { name: "Enroll now" }).first().dblClick();
  const enrolment = await server.next("user/signup/request/enroll/class");
  expect(enrolment.params).toEqual({ learner_class_code: "Pashto" });
  expect(server.waiting()).toEqual([]);

  await enrolment.reply(undefined);
  expect(onenroll).toHaveBeenCalled();
  await old.reply({ result: [] });
  await tile.click();
  await expect.element(screen.getByText("Art").first()).toBeVisible();
});
