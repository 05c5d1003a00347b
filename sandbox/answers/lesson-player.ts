/*
 * Serves the modules of a lesson and records what a learner does with them. Two records run side
 * by side: progress, kept by learner, class and content, and tracking, which holds the module list
 * of an assignment as text. The handlers change the objects that progress(school).of returns in
 * place and never write them back, so those must be the stored ones. When the last module of an
 * automatically graded assignment is completed, the accuracies in progress become its score in
 * work.
 */
import dayjs from "dayjs";
import LZString from "lz-string";
import { EnumAssignmentStatus, EnumContentStatus, EnumRoles } from "../../src/core/enums";
import { assignments, isAutoGraded, work } from "../assignments";
import { CONTENT, modules, modulesOf } from "../courses";
import { Envelope, type Handlers, refuse } from "../operation";
import { perPerson } from "../per-school";
import { progress, timeText } from "../progress";
import { mean } from "./performance";

const { COMPLETED } = EnumContentStatus;

/** What the content service stores of a video or a document. */
const RECORDS: Record<string, object> = {
  video: { video_path: [{ url: `${CONTENT}growing.mp4` }] },
  document: { files: [{ name: "Summary", path: `${CONTENT}summary.pdf` }] },
};

/**
 * Both criteria of the homework share these levels. The highest scores 5, so two criteria reach
 * the 10 of total_points.
 */
const levels = [
  { id: 1, title: "Not yet", score: 1, description: "The drawing shows the outline only." },
  {
    id: 2,
    title: "Good",
    score: 3,
    description: "The drawing shows most parts, with their names.",
  },
  { id: 3, title: "Very good", score: 5, description: "All parts are there, named and explained." },
];
/**
 * criterion_json is JSON text inside an object that assignment_json turns into text again, so a
 * reader has to parse twice.
 */
const homework = {
  title: "Homework",
  description:
    "<p>Look at a leaf or at a piece of onion skin, and <b>draw what you see</b>.</p>" +
    "<p>Write the name beside each part, and bring your drawing to the next lesson.</p>",
  files: [{ name: "Summary.pdf", path: `${CONTENT}summary.pdf`, linkType: 0 }],
  rubric_data: {
    id: 1,
    title: "How the drawing is graded",
    total_points: 10,
    total_criterion: 2,
    criterion_json: JSON.stringify({
      rubricData: {
        id: 1,
        criterion: [
          { id: 1, rubric_id: 1, title: "Observation", total_points: 5, levels },
          { id: 2, rubric_id: 1, title: "Names of the parts", total_points: 5, levels },
        ],
      },
    }),
  },
};

/** By assignment: the list of modules with their statuses. */
export const tracking = perPerson(() => new Map<string, string>());

export const handlers: Handlers = {
  lesson_modules({ params, account, school }) {
    const { lesson_guid = "", class_id } = params;
    const rows = modulesOf(lesson_guid);
    // Roles other than learner have no progress of their own here and get the plain rows; a
    // learner gets an Envelope with the lesson's progress beside the rows.
    if (account.active_role !== EnumRoles.LEARNER) return rows;
    const { user_id } = account;
    return new Envelope({
      data: rows.map((row) => ({
        ...row,
        ...progress(school).of(user_id, class_id, row.cms_content_id),
      })),
      lesson: progress(school).ofLesson(user_id, class_id, lesson_guid),
    });
  },

  set_module_status({ params, account, school }) {
    if (account.active_role !== EnumRoles.LEARNER) return;
    const { class_id, content_id, content_status, time_spent_in_seconds = 0 } = params;
    const known = progress(school).of(account.user_id, class_id, content_id);
    // A completed module stays completed, even when it is opened again and a lower status is sent.
    if (known.content_status !== COMPLETED) known.content_status = content_status;
    if (content_status === COMPLETED) known.completion = 100;
    known.attempted_on = timeText();
    // Time adds up over visits; a request without it adds 0.
    known.time_spent_in_seconds += time_spent_in_seconds;
  },

  module_time_save({ params, account, school }) {
    const { class_id, content_id, total_time_in_seconds } = params;
    const known = progress(school).of(account.user_id, class_id, content_id);
    // Each call counts as five more seconds, whatever time has really passed.
    known.time_spent_in_seconds += 5;
    known.attempted_on = timeText();
    // With 40 seconds known and 120 in total, the call makes it 45, a share of 37.5, rounded to
    // 38. Staying longer than the total is capped at 100.
    const share = (known.time_spent_in_seconds / total_time_in_seconds) * 100;
    known.completion = Math.min(100, Math.round(share));
  },

  /** Sent by the content itself, with what its launch address said. */
  module_tracking_save({ params, account, school }) {
    const { CMSContentID, ClassID } = JSON.parse(params.enc_data);
    const known = progress(school).of(account.user_id, ClassID, CMSContentID);
    // Whoever finishes the demo content has answered everything.
    const result = { content_status: COMPLETED, completion: 100, accuracy: 100 };
    // Object.assign changes the known record itself, so its time and attempts survive.
    Object.assign(known, result, { attempted_on: timeText() });
    known.attempts++;
  },

  assignment_tracking_data: ({ params, account, school }) => [
    { tracking_data: tracking(school, account).get(String(params.assignment_id)) ?? null },
  ],

  set_assignment_module_status({ params, account, school }) {
    const { user_id } = account;
    const { assignment_id, tracking_data } = params;
    // Saved before the checks below, so a half-finished assignment can be resumed through
    // assignment_tracking_data.
    tracking(school, account).set(String(assignment_id), JSON.stringify(tracking_data));
    const entry = assignments(school).find(({ id }) => id === Number(assignment_id));
    const isDone = tracking_data.every(({ content_status }) => content_status === COMPLETED);
    if (!entry || !isAutoGraded(entry) || !isDone) return;
    // A module without an accuracy adds no mark, so it does not pull the score down as a 0 would.
    // With no marks at all the score is 0.
    const marks = tracking_data
      .map(({ cms_content_id }) => progress(school).of(user_id, entry.class_id, cms_content_id))
      .flatMap(({ accuracy }) => accuracy ?? []);
    const now = dayjs.utc();
    // The key must have the same form as in the grading handlers, or the teacher would not see
    // this work. Unlike there, the entry is replaced as a whole.
    work(school).set(`${user_id} ${entry.id}`, {
      status: EnumAssignmentStatus.COMPLETED,
      earned_score: Math.round(mean(marks) ?? 0),
      attempted_on: now,
      completed_on: now,
    });
  },

  launch_generic_content({ params }) {
    const module = modules.find((row) => row.cms_content_id === Number(params.content_id));
    // Refused when the content is unknown, and also when its type has no entry in RECORDS.
    const record = module && RECORDS[module.content_type];
    if (!record) return refuse(-1);
    // The player has to undo both steps: decompress from Base64, then parse the JSON.
    return { content: { json_data: LZString.compressToBase64(JSON.stringify(record)) } };
  },

  assignment_json: () => [{ json_data: JSON.stringify(homework) }],
};
