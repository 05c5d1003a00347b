/*
 * Renders the uploader with chosen files and checks which of them reach callWebAPI, what the page
 * hears and which message appears. The API is mocked: before each test it gets a reply that echoes
 * the file's name as file_path, and a test that needs a late, refused or failed reply replaces it
 * before it uploads.
 */
import { page } from "vitest/browser";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { render } from "vitest-browser-svelte";
import { callWebAPI } from "../core/server/api";
import FileUploader from "./FileUploader.svelte";

// With the spy option the module keeps its real exports, so callWebAPI would run for real without
// the implementation set below.
vi.mock("../core/server/api", { spy: true });

const MEGABYTE = 1024 * 1024;
const onUploadFile = vi.fn();
/**
 * The type a/b matches no entry of the list, so the ending of the name has to decide.
 */
const named = (name: string, size = 1) => new File([new Uint8Array(size)], name, { type: "a/b" });
const copies = (count: number) => Array.from({ length: count }, (_, n) => named(`${n}.pdf`));
const fileIn = (fields: unknown) => (fields as { file: File }).file;

// Clearing the mocks drops their calls but not necessarily their implementation, so setting it
// here also undoes what the test before put in its place.
beforeEach(() => {
  vi.mocked(callWebAPI).mockImplementation(async (_name, fields) => ({
    error_code: 0,
    data: { file_path: fileIn(fields).name },
  }));
});
afterEach(() => vi.clearAllMocks());

const sent = () => vi.mocked(callWebAPI).mock.calls.map(([, fields]) => fileIn(fields).name);
const upload = (file: File | File[], props = {}) =>
  render(FileUploader, { file, onUploadFile, allowedFileType: ".pdf", ...props });

// The last two cases hold the same three names in another order: the message is that of the bad
// file which comes first. The 11 files also include a name with a special character, yet their
// number is what is told.
test.each([
  ["a file of no known type", new File(["a"], "notes"), "Allowed file type: .pdf"],
  ["more than 10 files", [...copies(10), named("#.pdf")], "Cannot upload more than 10 files."],
  [
    "a special character in one of the names",
    [named("fine.pdf"), named("plan#1.pdf"), named("held.pdf")],
    "Filename Contains Special Characters. Special Characters are not allowed.",
  ],
  [
    "a file that the page holds already",
    [named("fine.pdf"), named("held.pdf"), named("plan#1.pdf")],
    "The file has already been added",
  ],
])("%s refuses the whole selection", async (_, file, message) => {
  upload(file, { attachedModules: [{ title: "Plan", file_name: "held.pdf" }] });
  await expect.element(page.getByText(message)).toBeVisible();
  expect(callWebAPI).not.toHaveBeenCalled();
});

test("each file is sent by itself, except one that is too large", async () => {
  // 15 MB exactly still passes and one byte more does not. The film also has the wrong ending, but
  // it is left out for its size alone and doesn't refuse the others.
  const selection = [
    named("Held.pdf"),
    named("my plan (1)-a.pdf", 15 * MEGABYTE),
    named("film.mp4", 15 * MEGABYTE + 1),
  ];
  // This module has a title but no file_name, so Held.pdf is no duplicate of it.
  upload(selection, { attachedModules: [{ title: "held.pdf" }] });
  await vi.waitFor(() => expect(onUploadFile).toHaveBeenCalledTimes(2));
  expect(sent()).toEqual(["Held.pdf", "my plan (1)-a.pdf"]);
  expect(onUploadFile.mock.calls.map(([, whole]) => whole)).toEqual([selection, selection]);
  await expect.element(page.getByText("File is too large to upload.")).toBeVisible();
});

test("a file that is chosen again while it is on its way is sent once", async () => {
  let arrive = () => {};
  vi.mocked(callWebAPI).mockImplementation(
    () => new Promise((resolve) => (arrive = () => resolve({ error_code: 0, data: {} }))),
  );
  const { rerender } = upload(named("a.pdf", 3));
  // This is another File object with the same name and size, so comparing objects would not find
  // the duplicate.
  await rerender({ file: named("a.pdf", 3) });
  await expect.element(page.getByText("The file has already been added")).toBeVisible();
  arrive();
  await vi.waitFor(() => expect(onUploadFile).toHaveBeenCalledOnce());
  expect(sent()).toEqual(["a.pdf"]);
});

test("a refusal is told by the uploader", async () => {
  const refusal = { error_code: -1, error_message: "Full", data: null };
  vi.mocked(callWebAPI).mockResolvedValue(refusal);
  upload(named("a.pdf"));
  await expect.element(page.getByText("Full")).toBeVisible();
  expect(onUploadFile).not.toHaveBeenCalled();
});

test("whoever uploads without a line is told of it, and can do so again", async () => {
  vi.mocked(callWebAPI).mockRejectedValue(new Error("No reply came."));
  const onUploadFailed = vi.fn();
  const file = named("a.pdf");
  upload(file, { onUploadFailed });
  await expect.element(page.getByText("Unable to connect to the server")).toBeVisible();
  expect(onUploadFailed).toHaveBeenCalledExactlyOnceWith(file);
});
