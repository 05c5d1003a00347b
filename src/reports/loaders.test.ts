import { expect, test, vi } from "vitest";
import { callWebAPI } from "../core/server/api";
import { provideTexts } from "../core/language";
import {
  getLastSyncDate,
  learnerClassLessonReport,
  myTeacherClassPerformance,
  subjectwiseGradesReport,
} from "./loaders";
import { showToast } from "../core/toast";

vi.mock("../core/toast", () => ({ showToast: vi.fn() }));
vi.mock("../core/server/api", async (original) => ({
  ...(await original<typeof import("../core/server/api")>()),
  callWebAPI: vi.fn(),
}));
provideTexts("en", { system_error: "It failed." }, async () => ({}));

// What they send is the type checker's matter.
const nothing = {} as never;
const readAll = () =>
  Promise.all([
    getLastSyncDate(nothing),
    learnerClassLessonReport(nothing),
    myTeacherClassPerformance(nothing),
    subjectwiseGradesReport(nothing),
  ]);

test("each report takes its own list from the reply", async () => {
  const data = { synced_on: "2024-01-05", topics: [{ a: 1 }], report: [{ b: 1 }], summary: [] };
  vi.mocked(callWebAPI).mockResolvedValue({ error_code: 0, data });
  expect(await readAll()).toEqual([
    "2024-01-05",
    { report: [{ a: 1 }], is_loading: false },
    { report: [{ b: 1 }], isLoading: false },
    { report: [], isLoading: false },
  ]);
  vi.mocked(callWebAPI).mockResolvedValue({ error_code: 0, data: undefined });
  expect(await myTeacherClassPerformance(nothing)).toEqual({ report: [], isLoading: false });
});

const NOTHING = [
  "",
  { report: [], is_loading: false },
  { report: [], isLoading: true },
  { report: [], isLoading: true },
];

test("a refused report is told once and leaves tables loading", async () => {
  vi.mocked(callWebAPI).mockResolvedValue({ error_code: 1, data: {} });
  expect(await readAll()).toEqual(NOTHING);
  expect(vi.mocked(showToast).mock.calls).toEqual(Array(4).fill(["It failed."]));
});

test("a reply that never came was told by the request already", async () => {
  vi.mocked(showToast).mockClear();
  vi.mocked(callWebAPI).mockRejectedValue(new Error("offline"));
  expect(await readAll()).toEqual(NOTHING);
  expect(showToast).not.toHaveBeenCalled();
});
