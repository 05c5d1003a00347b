import { expect, test, vi } from "vitest";
import { host, useHost } from "../host/host";
import { showToast } from "../toast";
import { saveWorkbook } from "./workbooks";

vi.mock("../toast", () => ({ showToast: vi.fn() }));

test("what is no workbook is told as a failure, and never saved as one", async () => {
  const save = vi.fn(async () => "");
  useHost({ ...host, save });
  const answer = async (type: string, status = 200) => {
    const reply = new Response("{}", { status, headers: { "Content-Type": type } });
    vi.stubGlobal("fetch", async () => reply);
    await saveWorkbook("export_user", { institution_id: 1 }, "users.xlsx");
  };
  await answer("text/html");
  await answer("application/json; charset=utf-8");
  await answer("application/octet-stream", 500);
  expect(save).not.toHaveBeenCalled();
  expect(showToast).toHaveBeenCalledTimes(3);
  await answer("application/octet-stream");
  expect(save).toHaveBeenCalledWith(expect.any(Blob), "users.xlsx");
  expect(showToast).toHaveBeenCalledTimes(3);
});
