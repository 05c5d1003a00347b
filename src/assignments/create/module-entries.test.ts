import { expect, test } from "vitest";
import "../../texts/english.fixture";
import type { AssignmentModuleEntry } from "../../core/records";
import {
  addPicked,
  hasAutoGradedModule,
  type PickedContentItem,
  withoutModule,
} from "./module-entries";

const item = (content_id: number, content_type: string, fields = {}): PickedContentItem => ({
  content_id,
  content_type,
  title: `${content_type} ${content_id}`,
  AbsoluteContentURL: `https://content.test/${content_id}?x=1`,
  ...fields,
});

const pick = (attached: AssignmentModuleEntry[], ...items: PickedContentItem[]) =>
  addPicked(attached, items).modules;

test.each([
  ["mcq", {}, { content_type: "ASSESSMENT", content_sub_type: "MCQ", direct_url: "" }],
  ["Crossword", {}, { content_type: "CROSSWORD", content_sub_type: "GAME", direct_url: "" }],
  [
    "document",
    { json_data: { files: [{ name: "plan.pdf", path: "https://files.test/1" }] } },
    { content_type: "DOCUMENT", content_sub_type: "pdf", direct_url: "https://files.test/1" },
  ],
  [
    "link",
    { json_data: '{"link":"https://school.test/"}' },
    { content_type: "LINK", direct_url: "https://school.test/" },
  ],
  [
    "game",
    { json_data: '{"link":"https://games.test/"}' },
    { content_type: "GAME", direct_url: "https://games.test/" },
  ],
])("a picked %s becomes a module", (type, fields, expected) => {
  expect(pick([], item(7, type, fields))).toMatchObject([{ cms_content_id: 7, ...expected }]);
});

test("damaged content still has its launch address", () => {
  const errors = console.error;
  console.error = () => {};
  const [entry] = pick([], item(7, "game", { json_data: "{" }));
  console.error = errors;
  expect(entry).toMatchObject({ direct_url: "", AbsoluteContentURL: "https://content.test/7?x=1" });
});

test("what is attached already is not attached again", () => {
  const first = pick([], item(7, "video", { container_guid: "a" }), item(7, "video"));
  expect(first).toHaveLength(1);
  expect(pick(first, item(7, "video", { container_guid: "a" }))).toEqual(first);
  // A lesson's module has the digit of its kind before the id.
  const ofLesson = [{ content_type: "assessment", cms_content_id: 1345 }];
  expect(pick(ofLesson, item(345, "assessment"))).toEqual(ofLesson);
});

const rubric_data = { id: 3, title: "Essay", total_points: 4, total_criterion: 1 };
const assignment = (id: number, json_data: object) =>
  item(id, "assignment", { json_data: JSON.stringify(json_data) });
const files = [
  { name: "plan.pdf", path: "https://files.test/1", linkType: 0 },
  { name: "", path: "<iframe src='https://a.test/'></iframe>", linkType: 2 },
  { name: "", path: "<iframe src='https://b.test/'></iframe>", linkType: 2 },
];

test("an assignment's files are attached one by one, and a second rubric is refused", () => {
  const { modules, isRubricRefused } = addPicked(
    [],
    [
      assignment(5, { files, rubric_data }),
      assignment(6, { files: files.slice(0, 1), rubric_data }),
      assignment(8, { files: files.slice(0, 1) }),
    ],
  );
  expect(isRubricRefused).toBe(true);
  expect(modules.map((one) => [one.cms_content_id, one.title, one.is_rubric_assignment])).toEqual([
    [5, "plan.pdf", 1],
    [5, "Embedded Content", 1],
    [5, "Embedded Content", 1],
    [8, "plan.pdf", 0],
  ]);
});

test("a lesson's assignment goes with the last of its files", () => {
  const holder = { content_type: "assignment", id: 1 };
  const [first, second] = [2, 3].map((id) => ({
    content_type: "DOCUMENT",
    content_sub_type: "assignment",
    id,
  }));
  const video = { content_type: "video", id: 4 };
  const left = withoutModule([holder, first, second, video], first);
  expect(left).toEqual([holder, second, video]);
  expect(withoutModule(left, second)).toEqual([video]);
});

test.each([
  [{ content_type: "assessment" }, true],
  [{ content_type: "CROSSWORD", content_sub_type: "GAME" }, true],
  [{ content_type: "html_zip", content_subtype: "game" }, true],
  [{ content_type: "DOCUMENT", content_sub_type: "pdf" }, false],
])("%j is marked by itself: %s", (entry, expected) => {
  expect(hasAutoGradedModule([entry])).toBe(expected);
});
