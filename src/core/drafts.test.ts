import { expect, test, vi } from "vitest";
import { keepOpenForms, outlastSession } from "./drafts";

vi.mock("svelte", async (original) => ({ ...(await original<object>()), onDestroy: () => {} }));
vi.stubGlobal("location", { pathname: "/campus-admin/adduser/1" });

test("what outlasts a session leaves what somebody else has changed since", () => {
  const open = (full_name: string) => {
    const form = { full_name, email: "z@school.test" };
    outlastSession(form);
    return form;
  };
  Object.assign(open("Zarmina"), { full_name: "Zarmine", email: "new@school.test" });
  keepOpenForms();
  expect(open("Zarmina Noori")).toEqual({ full_name: "Zarmina Noori", email: "new@school.test" });
});

test("of a form that is open twice, the one in which the session ended comes first", () => {
  const forms = [1, 2].map(() => {
    const form = { full_name: "" };
    outlastSession(form, { about: "twice" });
    return form;
  });
  forms[0].full_name = "Nadia";
  keepOpenForms();
  forms[1].full_name = "Begun yesterday";
  keepOpenForms();
  const next = { full_name: "" };
  outlastSession(next, { about: "twice" });
  expect(next.full_name).toBe("Nadia");
});
