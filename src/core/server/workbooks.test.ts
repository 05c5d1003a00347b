import { expect, test, vi } from "vitest";
import { host, useHost } from "../host/host";
import { showToast } from "../toast";
import { RequestFailure, transmit } from "./transport";
import { saveWorkbook } from "./workbooks";

vi.mock("../toast", () => ({ showToast: vi.fn() }));
vi.mock("./transport", { spy: true });

test("what is no workbook is told as a failure, and never saved as one", async () => {
  const save = vi.fn(async () => "");
  useHost({ ...host, save });
  const answer = async (reply: Promise<Blob>) => {
    vi.mocked(transmit).mockReturnValueOnce(reply);
    await saveWorkbook("export_user", { institution_id: 1 }, "users.xlsx");
  };
  const ofType = async (type: string) => new Blob(["{}"], { type });
  await answer(ofType("text/html"));
  await answer(ofType("application/json; charset=utf-8"));
  await answer(Promise.reject(new RequestFailure(500)));
  expect(save).not.toHaveBeenCalled();
  expect(showToast).toHaveBeenCalledTimes(3);
  await answer(ofType("application/octet-stream"));
  expect(save).toHaveBeenCalledWith(expect.any(Blob), "users.xlsx");
  expect(showToast).toHaveBeenCalledTimes(3);
});
