import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { useClassroomServer } from "../host/classroom-server";
import { openFileInViewer } from "./document-viewer";
import { convertToBinary, downloadDocument, getJSON, sampleExportToExcel } from "./files";
import {
  browserFiles,
  cleanBlobs,
  convertToBlob,
  type HostFiles,
  useHostFiles,
} from "../host/files";
import { fixLocalPath } from "./local-content";

/** The links that were followed, as name and address. */
let followed: [string, string][];

function noteLink(event: MouseEvent) {
  const link = event.target as HTMLAnchorElement;
  event.preventDefault();
  followed.push([link.download, link.href]);
}

beforeEach(() => {
  followed = [];
  document.addEventListener("click", noteLink);
  vi.stubGlobal(
    "fetch",
    vi.fn(async () => new Response("content")),
  );
});
afterEach(() => {
  document.removeEventListener("click", noteLink);
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
  useClassroomServer("");
  useHostFiles(browserFiles);
});

const viewer = "https://content.test/players/pdf/?file=";

test("a document is saved under its own name, from the address that its viewer shows", async () => {
  await downloadDocument(`${viewer}https://files.test/My%20plan+1.pdf?key=1%26until=2`);
  expect(fetch).toHaveBeenCalledWith("https://files.test/My plan+1.pdf?key=1&until=2");
  expect(followed).toEqual([["My plan+1.pdf", expect.stringMatching(/^blob:/)]]);
});

test("a name cannot choose the folder on a phone", async () => {
  const phone: HostFiles = { save: vi.fn(async () => "/saved"), cache: vi.fn() };
  useHostFiles(phone);
  for (const path of ["..%252F..%252Fplan.pdf", "..%255Cplan.pdf"]) {
    await downloadDocument(`${viewer}https://files.test/${path}`);
    expect(phone.save).toHaveBeenLastCalledWith(expect.any(Blob), "plan.pdf");
  }
});

test("an address without a document is refused before any request", async () => {
  await expect(downloadDocument("https://content.test/players/")).rejects.toThrow();
  expect(fetch).not.toHaveBeenCalled();
});

test("the classroom server's documents are saved by a link", async () => {
  useClassroomServer("http://classroom.test/");
  await downloadDocument("http://classroom.test/view/7", "Plan", false, "pdf");
  await downloadDocument("javascript:alert(1)", "Plan", true, "pdf");
  expect(followed).toEqual([["Plan.pdf", "http://classroom.test/view/7"]]);
});

test("an error page is no file", async () => {
  vi.mocked(fetch).mockImplementation(async () => new Response("{}", { status: 404 }));
  await expect(getJSON("/players.json")).rejects.toThrow("Request failed with status: 404");
  await expect(sampleExportToExcel({ path: "/a.xlsx", name: "a.xlsx" })).rejects.toThrow();
  expect(followed).toEqual([]);
});

test("documents open in the viewer for their kind, scripts nowhere", () => {
  const open = vi.spyOn(window, "open").mockReturnValue(null);
  openFileInViewer("https://files.test/a.PNG");
  openFileInViewer("https://files.test/a.pdf?x=1&y=b.pdf");
  openFileInViewer("javascript:alert(1)//http://files.test/a.pdf");
  expect(open.mock.calls).toEqual([
    ["https://files.test/a.PNG", "_blank", "noopener"],
    ["/content/players/pdf/?file=https://files.test/a.pdf?x=1%26y=b.pdf", "_blank", "noopener"],
  ]);
});

test("stored content gets an address until it is released", async () => {
  vi.unstubAllGlobals();
  expect(await convertToBlob("file:///a.png", "png")).toBe("file:///a.png");
  const address = await convertToBlob(new Uint8Array([104, 105]), "txt");
  expect(await (await fetch(address as string)).text()).toBe("hi");
  cleanBlobs();
  await expect(fetch(address as string)).rejects.toThrow();
});

test("chosen files outlive the field that they were chosen in", async () => {
  const [copy] = convertToBinary(new File(["hi"], "a.png", { type: "image/png" }));
  expect([copy.name, copy.type, await copy.text()]).toEqual(["a.png", "image/png", "hi"]);
  expect(convertToBinary([])).toEqual([]);
});

const math = (libraries: string) => `&mathjaxpath=${libraries}mathjax/MathJax.js&`;

test("offline content loads from where each host keeps it", () => {
  const own = math(`${location.origin}/libs/`);
  expect(fixLocalPath("/data/1/index.html")).toBe(
    `file:///data/1/index.html?is_offline_lms=1${own}`,
  );
  expect(fixLocalPath("http://a.test/?b=1")).toBe(`http://a.test/?b=1&is_offline_lms=1${own}`);

  useClassroomServer("http://classroom.test/");
  expect(fixLocalPath("http://a.test/")).toBe(
    `http://a.test/?is_offline_lms=1${math("http://classroom.test/rootdir/libraries/")}`,
  );

  const sendSync = vi.fn(() => "http://shell.test");
  vi.stubGlobal("desktopShell", { sendSync });
  const libraries = math("http://shell.test/rootdir/libraries/");
  expect(fixLocalPath("C:\\app\\players\\pdf\\index.html")).toBe(
    `http://shell.test/userdir/pdf/index.html?is_offline_lms=1${libraries}`,
  );
  expect(fixLocalPath("C:\\app\\data\\7\\a.html")).toBe(
    `http://shell.test/userdata/7/a.html?is_offline_lms=1${libraries}`,
  );
});
