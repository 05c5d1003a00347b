import "../../texts/english.fixture";
import type { Database } from "@sqlite.org/sqlite-wasm";
import { get } from "svelte/store";
import { beforeEach, expect, test, vi } from "vitest";
import { EnumDownloadStatus } from "../../core/enums";
import { host, type Transfer } from "../../core/host/host";
import type { DownloadRecord } from "../../core/records";
import { API_SERVICE } from "../../core/server/service";
import { RequestFailure } from "../../core/server/transport";
import { downloadsStore, setUserStore } from "../../core/stores";
import { useDevice } from "../database/device.fixture";
import { cancelDownload } from "./cancel";
import { resumeDownload } from "./download";
import { pauseDownload } from "./download-list";
import { prepareContent } from "./prepare-content";
import { engine } from "./state";

const { checkInternet, showToast } = vi.hoisted(() => ({
  checkInternet: vi.fn(),
  showToast: vi.fn(),
}));
vi.mock("../../core/server/connectivity", () => ({ checkInternet }));
vi.mock("../../core/toast", () => ({ showToast }));
vi.mock("./players", () => ({ downloadPlayers: async () => {} }));

const { CANCEL, START, PAUSE, IN_PROGRESS, COMPLETED } = EnumDownloadStatus;
const request = vi.spyOn(API_SERVICE, "request");
const transfers = vi.fn<(urls: string[], transfer: Transfer) => Promise<void>>();
let free = 1e6;
let database: Database;

const record = () => get(downloadsStore).at(-1)!;
const file = (id: number) => ({
  id,
  json_data: JSON.stringify({ path: `https://a.test/${id}.mp4`, name: "v.mp4" }),
  updated_on: "2026-05-01 08:00:00",
  is_downloadable: 1,
  size_bytes: 100,
});
const course = (...ids: number[]) => ({ error_code: 0, data: { content_generic: ids.map(file) } });
const subject = (...cms_course_id: number[]) => [
  { cms_course_id, content_types: ["video"], grade: "7", subject: "Science" },
];
const rest = () => vi.waitFor(() => expect(engine.isContentDownloadStarted).toBe(false));

beforeEach(() => {
  vi.resetAllMocks();
  vi.spyOn(console, "error").mockImplementation(() => {});
  vi.stubGlobal("document", new EventTarget());
  checkInternet.mockResolvedValue(true);
  setUserStore({ user_id: 1, active_role: "learner", refresh_token: "refresh" });
  downloadsStore.set([]);
  free = 1e6;
  database = useDevice({
    availableStorageBytes: async () => free,
    async downloadFiles(urls, transfer) {
      await transfers(urls, transfer);
      return urls.map((url) => ({ url, guid: `stored ${url}` }));
    },
  });
});

test("a download is at 100 % when everything is there, and not before", async () => {
  const percentages: (number | undefined)[] = [];
  transfers.mockImplementation(async ([url], { progressed }) => {
    progressed(url, 100, 100);
    percentages.push(record().percentage);
  });
  request.mockResolvedValue(course(1, 2));
  const onStart = vi.fn();
  expect(await prepareContent(subject(71), onStart)).toBe(true);
  expect(onStart).toHaveBeenCalledExactlyOnceWith(false);
  expect(await prepareContent(subject(72))).toBe(false);
  await rest();
  expect(percentages).toEqual([50, 99]);
  expect(record()).toMatchObject({ status: COMPLETED, percentage: 100, progress: 200, total: 200 });
  expect(database.selectValues("SELECT url FROM files ORDER BY url")).toEqual([
    "https://a.test/1.mp4",
    "https://a.test/2.mp4",
  ]);
});

test("what several rows show is fetched once, and makes all of them ready", async () => {
  const shared = { ...file(1), id: 2 };
  request.mockResolvedValue({
    error_code: 0,
    data: { content_generic: [file(1), shared, file(3), { ...shared, id: 4 }] },
  });
  await prepareContent(subject(71));
  await rest();
  expect(transfers.mock.calls.map(([urls]) => urls)).toEqual([
    ["https://a.test/1.mp4"],
    ["https://a.test/3.mp4"],
  ]);
  expect(database.selectValues("SELECT id FROM content_generic WHERE is_ready = 1")).toHaveLength(
    4,
  );
  expect(record()).toMatchObject({ status: COMPLETED, progress: 400 });
});

test("without room nothing begins, and the user hears how much is missing", async () => {
  free = 200;
  request.mockResolvedValue(course(1, 2, 3));
  const onStart = vi.fn();
  await prepareContent(subject(71), onStart);
  await rest();
  expect(onStart).toHaveBeenCalledExactlyOnceWith(100);
  await vi.waitFor(() => expect(get(downloadsStore)).toEqual([]));
  expect(transfers).not.toHaveBeenCalled();
});

// The web view still says that there is room.
test.each([
  [
    "row",
    () => vi.spyOn(host.device!, "writeDatabase").mockRejectedValue(new Error("disk I/O error")),
  ],
  [
    "file",
    () => {
      const cause = new DOMException("No more.", "QuotaExceededError");
      transfers.mockRejectedValue(new Error("Could not load file", { cause }));
    },
  ],
])("a device on which no %s finds room waits for its user, who hears of it", async (_, fill) => {
  request.mockImplementation(async () => {
    fill();
    return course(1);
  });
  await prepareContent(subject(71));
  await rest();
  expect(record().status).toBe(PAUSE);
  expect(showToast).toHaveBeenCalledExactlyOnceWith(
    expect.stringContaining("clear at least 20.00 MB"),
  );
});

test.each([
  ["refuses", () => Promise.resolve({ error_code: -1, data: {} })],
  ["fails", () => Promise.reject(new RequestFailure(500))],
])("a server that %s ends the download, and the page that waits for it", async (_, answer) => {
  request.mockImplementation(answer);
  const earlier = { course_id: 72, content_ids: [31], content_types: [] };
  downloadsStore.set([{ id: 1, status: COMPLETED, courses: [earlier] }]);
  const onStart = vi.fn();
  await prepareContent(subject(71, 72), onStart);
  expect(onStart).toHaveBeenCalledExactlyOnceWith(false, false);
  expect(record().status).toBe(CANCEL);
  expect(showToast).toHaveBeenCalledOnce();
  // What is here goes on being corrected.
  const asked = "SELECT cms_course_id, content_ids FROM content_download";
  await vi.waitFor(() => expect(database.selectArrays(asked)).toEqual([[72, "31"]]));
});

test("a download that was paused among its courses fetches the others when it goes on", async () => {
  request.mockImplementationOnce(async () => course(1));
  request.mockImplementationOnce(async () => {
    pauseDownload(PAUSE, record().id);
    return course(2);
  });
  await prepareContent(subject(71, 72));
  expect(transfers).not.toHaveBeenCalled();

  request.mockResolvedValue(course(2));
  await resumeDownload(IN_PROGRESS, record().id);
  await rest();
  expect(request.mock.lastCall![0].params.cms_course_ids).toBe("72");
  expect(transfers).toHaveBeenCalledTimes(2);
  expect(record().status).toBe(COMPLETED);
});

test("a pause during a transfer ends it at once, and costs its row none of the tries", async () => {
  transfers.mockImplementationOnce(
    (_, { signal }) =>
      new Promise((_, reject) => signal!.addEventListener("abort", () => reject(signal!.reason))),
  );
  request.mockResolvedValue(course(1));
  await prepareContent(subject(71));
  await vi.waitFor(() => expect(transfers).toHaveBeenCalledOnce());
  pauseDownload(PAUSE, record().id);
  await rest();
  const tries = () => database.selectValue("SELECT client_retries FROM content_generic");
  await vi.waitFor(() => expect(tries()).toBe(0));
  await resumeDownload(IN_PROGRESS, record().id);
  await vi.waitFor(() => expect(record().status).toBe(COMPLETED));
});

test("a download that goes on after a restart counts what had come before", async () => {
  request.mockResolvedValue(course(1, 2));
  transfers.mockImplementationOnce(async () => {});
  transfers.mockImplementationOnce(async (_, { signal }) => {
    pauseDownload(PAUSE, record().id);
    throw signal!.reason;
  });
  await prepareContent(subject(71));
  await rest();
  // The list was written down before the first file came.
  downloadsStore.set([{ ...record(), progress: 0, percentage: 0, fileCompletionSize: 0 }]);
  const seen: unknown[] = [];
  transfers.mockImplementation(async ([url], { progressed }) => {
    progressed(url, 10, 100);
    seen.push([record().progress, record().total]);
  });
  await resumeDownload(IN_PROGRESS, record().id);
  await vi.waitFor(() => expect(record().status).toBe(COMPLETED));
  expect(seen).toEqual([[110, 200]]);
});

test("a pause among the files of one row leaves it to be completed", async () => {
  const files = Array.from({ length: 7 }, (_, name) => ({ path: `https://a.test/${name}.mp4` }));
  const row = { ...file(1), json_data: JSON.stringify({ files }) };
  request.mockResolvedValue({ error_code: 0, data: { content_generic: [row] } });
  transfers.mockImplementationOnce(async () => pauseDownload(PAUSE, record().id));
  await prepareContent(subject(71));
  await rest();
  await vi.waitFor(() => expect(database.selectValue("SELECT count(*) FROM files")).toBe(6));
  expect(database.selectValue("SELECT is_ready FROM content_generic")).toBe(0);
});

test("a download that gets stuck starts again after 40 seconds", async () => {
  vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout"] });
  request.mockRejectedValueOnce(new RequestFailure());
  await prepareContent(subject(71));
  expect(record().status).toBe(START);
  request.mockResolvedValue(course(1));
  await vi.advanceTimersByTimeAsync(39_999);
  expect(request).toHaveBeenCalledOnce();
  await vi.advanceTimersByTimeAsync(1);
  vi.useRealTimers();
  await vi.waitFor(() => expect(record().status).toBe(COMPLETED));
});

test("of two unfinished downloads the one that is meant is cancelled", async () => {
  const unfinished = (id: number): DownloadRecord => ({
    id,
    status: PAUSE,
    courses: [{ course_id: id, content_types: [], content_ids: [] }],
  });
  downloadsStore.set([unfinished(1), unfinished(2)]);
  engine.run.downloadId = 1;
  await cancelDownload(CANCEL, 2, true);
  expect(get(downloadsStore)).toEqual([unfinished(1)]);
  const kept = String(database.selectValue("SELECT json_data FROM local_store"));
  expect(JSON.parse(kept)).toEqual([unfinished(1)]);
});

test("a course that arrives after its cancellation is not stored", async () => {
  request.mockImplementationOnce(async () => {
    await cancelDownload(CANCEL, record().id);
    return course(1);
  });
  await prepareContent(subject(71));
  expect(database.selectValues("SELECT id FROM content_generic")).toEqual([]);
});
