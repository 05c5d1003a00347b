import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { holdReplies } from "../../core/server/replies.fixture";
import { userStore } from "../../core/stores";
import { lzStringEncrypt } from "../../core/values/compact-values";
import { openInstructionModule } from "./instructions";

const PREVIEW = "&is_preview=1&user_id=2";
const launch = "https://players.test/play?content_id=31&institution_id=1";
const here = `${location.origin}/content/page?id=4`;

const opened = { opener: {}, location: { replace: vi.fn() }, close: vi.fn() };

beforeEach(() => {
  userStore.set({ user_id: 2, auth_token: "T" });
  vi.spyOn(window, "open").mockReturnValue(opened as unknown as Window);
});
afterEach(() => vi.clearAllMocks());

const frame = '<p>Look</p><iframe src="https://videos.test/5"></iframe>';

test.each([
  [{ content_type: "EMBED_TAG", direct_url: frame }, "https://videos.test/5"],
  [{ content_type: "EMBED_TAG", direct_url: "<p>Look</p>" }, launch + PREVIEW],
  [{ content_type: "ASSESSMENT", direct_url: "https://a.test/" }, launch + PREVIEW],
  [{ content_type: "LINK", direct_url: "https://a.test/" }, "https://a.test/"],
  [{ content_type: "LINK", direct_url: here }, here + PREVIEW],
  [{ content_type: "GAME" }, launch + PREVIEW],
])("%j opens %s", async (fields, address) => {
  await openInstructionModule({ AbsoluteContentURL: launch, ...fields });
  expect(opened.location.replace).toHaveBeenCalledWith(address);
  // What somebody else has put there can't lead the program elsewhere.
  expect(opened.opener).toBeNull();
});

test("a document opens as the file that the content service names, or as its page", async () => {
  const server = holdReplies();
  const item = { content_type: "DOCUMENT", AbsoluteContentURL: launch };
  const record = lzStringEncrypt(JSON.stringify({ files: [{ path: "https://files.test/a.pdf" }] }));
  for (const [json_data, address] of [
    [record, "https://files.test/a.pdf"],
    ["damaged", launch + PREVIEW],
  ]) {
    const opening = openInstructionModule(item);
    await (await server.next("generic/launch")).reply({ content: { json_data } });
    await opening;
    expect(opened.location.replace).toHaveBeenLastCalledWith(address);
  }
});
