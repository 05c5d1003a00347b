import { expect, test, vi } from "vitest";
import { API_SERVICE } from "../core/server/service";
import { userMigration } from "./migration";

const move = { current_section: "A", new_section: "B", new_institution_id: 8 };
const metadata = '{"learner":{"grade":"7"}}';

test.each([
  [
    { migration_type: "0", migration_json: move, metadata },
    { grade: "7", from_section: "A", to_section: "B", to_institution: 8 },
  ],
  [
    { migration_type: "1", migration_json: { ...move, grade: "8" }, metadata },
    { grade: "8", from_section: "A", to_section: "B", to_institution: 8 },
  ],
  [
    { migration_type: "3", migration_json: { new_institution_id: 8, teacher_class_codes: "SCI" } },
    { to_institution: 8, class_codes: "SCI" },
  ],
])("%o is moved with %o", async (user, params) => {
  const request = vi.spyOn(API_SERVICE, "request");
  request.mockResolvedValueOnce({ error_code: 0, data: {} as never });
  expect(await userMigration(user)).toBe(true);
  expect(request.mock.lastCall?.[0].params).toEqual(params);
  request.mockResolvedValueOnce({ error_code: -3, data: {} as never });
  expect(await userMigration(user)).toBe(false);
  request.mockRejectedValueOnce(new Error("lost"));
  expect(await userMigration(user)).toBe(false);
});
