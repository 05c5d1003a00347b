import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { openFileInViewer } from "./document-viewer";
import { convertToBinary, downloadDocument, getJSON, sampleExportToExcel } from "./files";
import { cleanBlobs, convertToBlob } from "../host/files";
import { host, useHost } from "../host/host";

const browser = host;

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
  useHost(browser);
});

const viewer = "https://content.test/players/pdf/?file=";

test("a document is saved under its own name, from the address that its viewer shows", async () => {
  await downloadDocument(`${viewer}https://files.test/My%20plan+1.pdf?key=1%26until=2`);
  expect(fetch).toHaveBeenCalledWith("https://files.test/My plan+1.pdf?key=1&until=2");
  expect(followed).toEqual([["My plan+1.pdf", expect.stringMatching(/^blob:/)]]);
});

test("a name cannot choose the folder on a phone", async () => {
  const save = vi.fn(async () => "/saved");
  useHost({ ...browser, save });
  for (const path of ["..%252F..%252Fplan.pdf", "..%255Cplan.pdf"]) {
    await downloadDocument(`${viewer}https://files.test/${path}`);
    expect(save).toHaveBeenLastCalledWith(expect.any(Blob), "plan.pdf");
  }
});

test("an address without a document is refused before any request", async () => {
  await expect(downloadDocument("https://content.test/players/")).rejects.toThrow();
  expect(fetch).not.toHaveBeenCalled();
});

test("a document that is a plain file is saved by a link", async () => {
  useHost({ ...browser, savesByLink: true });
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
