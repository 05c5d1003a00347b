import LZString from "lz-string";
import { beforeEach, expect, test, vi } from "vitest";
import { API_SERVICE } from "../core/server/service";
import { OFFLINE_TOKEN } from "../core/constants";
import { LanguageStore } from "../core/language";
import type { ModuleRecord } from "../core/records";
import { userStore } from "../core/stores";
import { configStore, type TenantConfig } from "../core/tenant";
import { showToast } from "../core/toast";
import { deviceData } from "../offline/device-data";
import {
  buildContentLaunchUrl,
  fetchAssignmentJson,
  openableAddress,
  resolveGenericContentUrl,
} from "./content-launch";

const colors = {
  secondary_color: "#111111",
  primary_color: "#222222",
  secondary_text_color: "#333333",
  primary_text_color: "#444444",
};

beforeEach(() => {
  configStore.set({ config: [colors as TenantConfig] });
  userStore.set({ user_id: 7, auth_token: "TOKEN" });
  LanguageStore.set({ currentSystemLanguage: "dari", currentSystemLanguageValue: 2 });
});

vi.mock("../core/toast", () => ({ showToast: vi.fn() }));

const COLORS =
  "&sec_color=111111&prim_color=222222&sec_text_color=333333&prim_text_color=444444&isLmsPlayer=1";
const ENDPOINT = "&endpoint_url=http%3A%2F%2Flocalhost%2Fapi%2Flearner%2Ftracking%2Fsave";
const CALLBACK = "&callback_data=%7B%22ClassID%22%3A5%7D";
const REPORT = `${CALLBACK}&auth_token=TOKEN${ENDPOINT}`;
const LESSON = `${COLORS}${REPORT}&theme=Halvex&tenant=`;

type Case = [name: string, row: ModuleRecord, address: string, isAssignmentMode?: boolean];

// Content players read the parameters, and some of them rely on the order.
test.each<Case>([
  ["a quiz", { content_type: "mcq" }, `/URL${LESSON}`],
  [
    "a practice assessment",
    { content_type: "Assessment", module_alias: "Practice" },
    `/URL${LESSON}&language=dari&alias=practice`,
  ],
  ["a package", { content_type: "html_zip" }, `/URL${LESSON}`],
  ["a video", { content_type: "video" }, "/URL"],
  ["a link", { content_type: "link" }, "/URL"],
  [
    "an e-book, which has an address of its own",
    { content_type: "e_book", launch_url: "/BOOK?a=1" },
    "/BOOK?a=1&isLmsPlayer=1&user_id=7&auth_token=TOKEN",
  ],
  [
    "a game of the partner site",
    { content_type: "game", direct_url: "https://games.halvex.example/sumo-mochi?x=1" },
    `https://games.halvex.example/sumo-mochi?x=1${CALLBACK}&sessionid=TOKEN${ENDPOINT}`,
  ],
  [
    "an e-book of somebody who wants to know the token",
    { content_type: "e_book", launch_url: "books.example/1?a=1" },
    "books.example/1?a=1&isLmsPlayer=1&user_id=7&auth_token=",
  ],
  ["any other game", { content_type: "game", direct_url: "https://g.example/" }, "/URL"],
  ["an assigned quiz", { content_type: "mcq", cms_content_id: 3 }, `/URL${COLORS}${REPORT}`, true],
  [
    "an assigned article without content id",
    { content_type: "article", cms_content_id: 0 },
    `/URL&isLmsPlayer=1${REPORT}`,
    true,
  ],
  ["an assigned package without content id", { content_type: "zip" }, `/URL${REPORT}`, true],
  ["an assigned document of the content service", { content_type: "document" }, "/URL", true],
])("%s is launched with what its player reads", (_name, row, address, isAssignmentMode) => {
  const options = { isAssignmentMode, callbackData: { ClassID: 5 } };
  expect(buildContentLaunchUrl(row, "/URL", options)).toBe(address);
});

test.each([
  ["https://a.example/x.PDF", "/content/players/pdf/?file=https://a.example/x.PDF"],
  ["https://a.example/x.png", "https://a.example/x.png"],
])("a document opens in the viewer for its kind: %s", (address, viewer) => {
  expect(buildContentLaunchUrl({ content_type: "document", launch_url: "x" }, address)).toBe(
    viewer,
  );
});

test.each([
  ["https://a.example/x?y=1", "https://a.example/x?y=1"],
  ["a.example/x", "https://a.example/x"],
  ["/content/players/pdf/?file=x", "http://localhost/content/players/pdf/?file=x"],
  ["javascript:alert(1)", ""],
  [" java\nscript:alert(1)//https://a.example", ""],
  ["data:text/html,<script>alert(1)</script>https://", ""],
  ["blob:https://a.example/1", ""],
  ["file:///etc/passwd?https://", ""],
  ["", ""],
])("only web addresses pass into a frame: %j", (address, opened) => {
  expect(openableAddress(address)).toBe(opened);
});

function answer(error_code: number, data: unknown) {
  const reply = async () => ({ error_code, data: data as never });
  return vi.spyOn(API_SERVICE, "request").mockImplementation(reply);
}
const stored = (record: unknown) => ({
  content: { json_data: LZString.compressToBase64(JSON.stringify(record)) },
});

test.each([
  ["video", { video_path: [{ url: "https://v.example/a.mp4" }] }, "https://v.example/a.mp4"],
  ["video", { link: "https://v.example/watch" }, "https://v.example/watch"],
  ["video", { link: "no address" }, undefined],
  ["document", { files: [{ path: "https://d.example/a.pdf" }] }, "https://d.example/a.pdf"],
  ["document", null, undefined],
])("the content record names the address of a %s: %j", async (content_type, record, address) => {
  const request = answer(0, stored(record));
  const row: ModuleRecord = { content_type, launch_url: "/launch?institution_id=2&content_id=31" };
  expect(await resolveGenericContentUrl(row)).toBe(address);
  expect(row.launch_url).toBe(address ?? "/launch?institution_id=2&content_id=31");
  expect(request.mock.lastCall![0]).toMatchObject({
    isCms: true,
    params: { content_id: "31", institution_id: "2", auth_token: "TOKEN" },
  });
});

test("without a usable record a module keeps its own address", async () => {
  const row = { content_type: "video", launch_url: "/launch?content_id=31" };
  answer(-1, {});
  expect(await resolveGenericContentUrl(row)).toBeUndefined();
  answer(0, { content: { json_data: "damaged" } });
  expect(await resolveGenericContentUrl(row)).toBeUndefined();
  vi.spyOn(API_SERVICE, "request").mockRejectedValue(new Error("offline"));
  expect(await resolveGenericContentUrl(row)).toBeUndefined();
});

test("the content service gets an assignment's id without the digit of its kind", async () => {
  const request = answer(0, []);
  expect(await fetchAssignmentJson(1234)).toBeNull();
  expect(request.mock.lastCall![0].params).toEqual({ content_id: 234, token: "TOKEN" });
});

test("a session that a classroom opened signs in at the server before it asks for an assignment", async () => {
  userStore.set({ user_id: 7, auth_token: OFFLINE_TOKEN });
  vi.spyOn(deviceData, "getUserCredentails").mockResolvedValue({ username: "ali", pwd: "digest" });
  const request = answer(0, { user_id: 7, auth_token: "TOKEN" });
  await fetchAssignmentJson(1234);
  const asked = request.mock.calls.slice(-2).map(([{ api }]) => api);
  expect(asked).toEqual(["login", "generic/assignment/open"]);
  expect(request.mock.lastCall![0].params.token).toBe("TOKEN");

  // Whoever is waiting for it hears that nothing will come.
  userStore.set({ user_id: 7, auth_token: OFFLINE_TOKEN });
  vi.mocked(deviceData.getUserCredentails).mockResolvedValue("");
  expect(await fetchAssignmentJson(1234)).toBeUndefined();
  expect(showToast).toHaveBeenCalledOnce();
});
