import { beforeEach, expect, test } from "vitest";
import { render } from "vitest-browser-svelte";
import { page } from "vitest/browser";
import { holdReplies } from "../../core/server/replies.fixture";
import { updateUserStore } from "../../core/stores";
import type { TenantConfig } from "../../core/tenant";
import AddCampus from "./AddCampus.svelte";

let server: ReturnType<typeof holdReplies>;
beforeEach(() => (server = holdReplies()));

const COURSES = [
  { cms_course_id: 11, title: "Science 7" },
  { cms_course_id: 12, title: "Dari 7" },
];

test("a campus is offered its own lessons, and shows roles that no option has", async () => {
  const campus = { id: 7, name: "Herat", available_lessons: "12", cms_roles: "cd" };
  updateUserStore({ institution_id: 1, campusEdit: campus as TenantConfig });
  history.replaceState(null, "", "/admin/addcampus/7");
  render(AddCampus);

  const call = await server.next("admin/institute/courses");
  expect(call.params).toEqual({ institution_id: 7, subject: "", grade: "" });
  await call.reply(COURSES);
  const select = (name: string) => page.getByRole("combobox", { name });
  await expect.element(select("AVAILABLE LESSONS")).toHaveTextContent("Dari 7");
  await expect.element(select("CMS ROLES")).toHaveTextContent("cd");
});
