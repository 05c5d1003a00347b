/*
 * Answers learners and teachers about assignments, the work handed in for them and the posts
 * exchanged over them. Lists start from assignmentsOf, which pairs each assignment with a class of
 * the account and so decides what that account sees. Progress is kept apart from the assignments
 * in the work map, under the learner's and the assignment's numbers, and a post marked as a
 * submission is what writes it here. The same rows serve paged lists and the calendar, where
 * dueRows picks the days and event rows are added.
 */
import dayjs from "dayjs";
import timezone from "dayjs/plugin/timezone";
import utc from "dayjs/plugin/utc";
import type { AssignmentRow } from "../../src/assignments/assignment-list";
import type { RubricCard } from "../../src/assignments/rubric";
import { EnumAssignmentStatus, EnumAssignmentType, EnumRoles } from "../../src/core/enums";
import type { Id } from "../../src/core/records";
import type { Sent } from "../../src/core/server/api";
import type { Period } from "../../src/reports/ranges";
import { type Assignment, assignments, AUTHOR, posts, TIME, work, workOf } from "../assignments";
import { type Handlers, pageOf, refuse } from "../operation";
import type { School } from "../per-school";
import { type Account, personOf } from "../people";
import { classesOf } from "./classes";
import { eventRows } from "./events";

// The plugins must be in place before a handler runs: dayjs.utc and the tz method used below come
// from them, and timezone builds on utc.
dayjs.extend(utc);
dayjs.extend(timezone);

const { SUBMITTED, COMPLETED } = EnumAssignmentStatus;
const PAGE_SIZE = 7;

/**
 * Without a list of learners the assignment is for the whole class; with one, only the learners
 * named in it get it. Accounts acting in another role are not held to the list.
 */
export const isGivenTo = ({ learners }: Assignment, { active_role, user_id }: Account) =>
  active_role !== EnumRoles.LEARNER || !learners || learners.includes(user_id);

/** The newest first. */
export function assignmentsOf(school: School, account: Account, class_id: unknown) {
  // A class_id of 0, or one that is no number, means all classes of the account.
  const own = classesOf(school, account).filter(
    (entry) => !Number(class_id) || entry.class_id === Number(class_id),
  );
  // flatMap builds a new array, so the sorting below does not reorder the school's stored list.
  return assignments(school)
    .flatMap((entry) => {
      if (!isGivenTo(entry, account)) return [];
      // An assignment whose class is not among the account's own is dropped here. The others carry
      // their room along, so callers need not look up subject or grade again.
      const room = own.find((candidate) => candidate.class_id === entry.class_id);
      return room ? { entry, room } : [];
    })
    .sort((first, second) => second.entry.start_date.diff(first.entry.start_date));
}

/** A learner's submitted work of a time, the newest first. */
export function submittedWork(school: School, account: Account, period: Period, class_id: unknown) {
  return assignmentsOf(school, account, class_id)
    .map(({ entry, room }) => ({ entry, room, ...workOf(school, account, entry) }))
    .filter(({ attempted_on }) => {
      // Days written as year, month and day sort as text in the order of time, so plain comparison
      // works and both ends of the period count. Work without attempted_on has no day and falls
      // out, which is why the sort can rely on that field.
      const day = attempted_on?.format("YYYY-MM-DD");
      return day && day >= period.start_date && day <= period.end_date;
    })
    .sort((first, second) => second.attempted_on!.diff(first.attempted_on));
}

/** How many of a class have handed an assignment in, and have it back. */
export function submissionsOf(school: School, { id }: Assignment) {
  // Keys read "12 903" for learner 12 and assignment 903. The blank in front of the number
  // matters: without it, assignment 903 would also collect the keys of assignment 1903.
  const known = [...work(school)].filter(([key]) => key.endsWith(` ${id}`));
  // Graded work stays in the total as well: five entries of which two are completed give 5
  // submissions and 2 graded.
  const graded = known.filter(([, { status }]) => status === COMPLETED);
  return {
    total_submissions: known.length,
    total_graded: graded.length,
  };
}

const numbers = (joined: string) => joined.split(",").map(Number);

export const assignmentBy = (school: School, id: Id) =>
  assignments(school).find((entry) => entry.id === Number(id));

/**
 * Finds a post only when the account sent it, so somebody else's post looks the same as a missing
 * one to the handlers that edit and delete.
 */
const ownPost = (school: School, { user_id }: Account, post_id: Id) =>
  posts(school).find(({ id, sender_id }) => id === Number(post_id) && sender_id === user_id);

/** The calendar asks for certain days, and has them whole. */
function dueRows(rows: AssignmentRow[], period: Sent<"learner_assignments">): AssignmentRow[] {
  const { is_calendar_view, start_date, end_date } = period;
  if (!is_calendar_view) return rows;
  // Cuts the due date to the length of the asked dates. With an end of 2026-03-14, something due
  // that day at 18:00 becomes 2026-03-14 and is kept; uncut, it would sort after the end and be
  // lost.
  const dayOf = ({ due_date }: AssignmentRow) => due_date!.slice(0, start_date.length);
  return rows.filter((row) => dayOf(row) >= start_date && dayOf(row) <= end_date);
}

export const handlers: Handlers = {
  learner_assignments({ params, account, school }) {
    // Start and due times are moved into this zone before dueRows sees them, so the calendar sorts
    // out days as the learner's clock has them. UTC stands in when no zone is sent.
    const { class_id, time_zone = "UTC" } = params;
    const rows = assignmentsOf(school, account, class_id).map(({ entry, room }): AssignmentRow => {
      const { subject, alias, grade, section } = room;
      const { status, attempted_on } = workOf(school, account, entry);
      return {
        id: entry.id,
        assignment_id: entry.id,
        class_id: entry.class_id,
        title: entry.title,
        ...{ subject, alias, grade, section },
        assignment_type: entry.assignment_type,
        assignment_status: status,
        attempted_on: attempted_on?.format(TIME) ?? null,
        start_date: entry.start_date.tz(time_zone).format(TIME),
        due_date: entry.due_date.tz(time_zone).format(TIME),
      };
    });
    return [...dueRows(rows, params), ...eventRows(school, account, params)];
  },

  // Looks only through the account's own assignments, over all classes, so one that was not given
  // to this learner yields the same empty list as an unknown number.
  learner_assignments_detail({ params, account, school }) {
    const { user_id } = account;
    const found = assignmentsOf(school, account, 0).find(
      ({ entry }) => entry.id === Number(params.assignment_id),
    );
    if (!found) return [];
    const { entry } = found;
    const done = workOf(school, account, entry);
    const author = personOf(school, AUTHOR);
    // The answer is a list of one. Modules, rubric and marks travel as JSON text; without a rubric
    // the text is an empty object, and without marks an empty array. Dates and scores not yet
    // there are null.
    return [
      {
        id: entry.id,
        assignment_id: entry.id,
        author_id: AUTHOR,
        user_id,
        class_id: entry.class_id,
        assignment_title: entry.title,
        assignment_description: entry.description,
        assignment_type: entry.assignment_type,
        assignment_status: done.status,
        start_date: entry.start_date.format(TIME),
        due_date: entry.due_date.format(TIME),
        submitted_on: done.attempted_on?.format(TIME) ?? null,
        completed_on: done.completed_on?.format(TIME) ?? null,
        earned_score: done.earned_score ?? null,
        total_score: entry.total_score,
        assignment_json_data: JSON.stringify(entry.modules),
        rubric_json_data: JSON.stringify(entry.rubric ? { rubricData: entry.rubric } : {}),
        rubric_earned_score: JSON.stringify(done.entries ?? []),
        full_name: author.full_name,
        scored_by_name: author.full_name,
      },
    ];
  },

  // A conversation belongs to one learner. Learners get their own, while any other role names the
  // learner in receiver_id.
  get_assignment_posts({ params, account, school }) {
    const isLearner = account.active_role === EnumRoles.LEARNER;
    const learner = isLearner ? account.user_id : Number(params.receiver_id);
    const id = Number(params.assignment_id);
    // A learner reads the remark once the work has been given back.
    const isHeld = isLearner && workOf(school, account, { id }).status !== COMPLETED;
    // The learner may be on either end of a post, so remarks and replies come back together. The
    // sender's name is looked up on reading, in place of the blank one stored with the post.
    return posts(school)
      .filter(
        ({ assignment_id, sender_id, receiver_id, is_remark }) =>
          assignment_id === id &&
          [Number(sender_id), Number(receiver_id)].includes(learner) &&
          !(isHeld && is_remark),
      )
      .map((post) => ({ ...post, full_name: personOf(school, post.sender_id).full_name }));
  },

  // Stores the post and, for a submission, also records the work as handed in at the same moment.
  // Without a receiver the post goes to AUTHOR.
  create_assignment_post({ params, account, school }) {
    const { is_submission, attachments, receiver_id = AUTHOR } = params;
    const assignment_id = Number(params.assignment_id);
    const now = dayjs.utc();
    // The new number is one above the highest present; the 0 makes the first post of an empty list
    // number 1.
    posts(school).push({
      id: Math.max(0, ...posts(school).map(({ id }) => Number(id))) + 1,
      assignment_id,
      sender_id: account.user_id,
      receiver_id,
      full_name: "",
      text: params.text,
      attachments: JSON.stringify(attachments),
      posted_on: now.format(TIME),
      is_submission,
      is_remark: params.is_remark ?? 0,
    });
    if (is_submission) {
      // Setting the key replaces the whole entry, so handing in again returns the work to
      // SUBMITTED and drops a score or completion held there. The key has to keep the order
      // learner, blank, assignment, because submissionsOf reads its end.
      work(school).set(`${account.user_id} ${assignment_id}`, {
        status: SUBMITTED,
        attempted_on: now,
      });
    }
  },

  update_assignment_post({ params, account, school }) {
    const post = ownPost(school, account, params.post_id);
    if (!post) return refuse(-1);
    // Only text and attachments change; time, receiver and submission mark stay. Attachments are
    // kept as JSON text, as on creation.
    post.text = params.text;
    post.attachments = JSON.stringify(params.attachments);
  },

  delete_assignment_post({ params, account, school }) {
    const post = ownPost(school, account, params.post_id);
    if (!post) return refuse(-1);
    posts(school).splice(posts(school).indexOf(post), 1);
  },

  // Builds a row for each assignment in the teacher's classes. The number of students is the
  // length of the learner list if there is one, otherwise the size of the class.
  teacher_assignments({ params, account, school }) {
    const rows = assignmentsOf(school, account, params.class_id).map(
      ({ entry, room }): AssignmentRow => {
        const { subject, alias, grade, section } = room;
        return {
          id: entry.id,
          class_id: entry.class_id,
          title: entry.title,
          ...{ subject, alias, grade, section },
          total_students: entry.learners?.length ?? room.total_students,
          assignment_type: entry.assignment_type,
          ...submissionsOf(school, entry),
          start_date: entry.start_date.format(TIME),
          due_date: entry.due_date.format(TIME),
        };
      },
    );
    // Outside the calendar the rows are cut into pages of PAGE_SIZE, without events.
    if (!params.is_calendar_view) return pageOf(rows, params.page, PAGE_SIZE);
    // The calendar takes the first page for the whole time.
    const result = [...dueRows(rows, params), ...eventRows(school, account, params)];
    return { result, total_pages: 1 };
  },

  teacher_assignments_detail({ params, school }) {
    const entry = assignmentBy(school, params.assignment_id);
    if (!entry) return [];
    const { id, class_id, title, description, assignment_type, total_score, rubric } = entry;
    return [
      {
        ...{ id, class_id, title, description, assignment_type, total_score },
        start_date: entry.start_date.format(TIME),
        due_date: entry.due_date.format(TIME),
        json_data: JSON.stringify(entry.modules),
        rubric_json_data: JSON.stringify(rubric ? { rubricData: rubric } : {}),
      },
    ];
  },

  // Makes a separate assignment for each class: class_ids "3,5" gives two entries with the same
  // content, which can later be changed or deleted one by one.
  create_assignment({ params, school }) {
    const { title, description, assignment_type, total_score, user_ids } = params;
    const { rubricData } = params.rubric_data as { rubricData?: RubricCard };
    // This is the stored list itself, so each push counts when the next number is worked out:
    // after 910, two classes get 911 and 912.
    const known = assignments(school);
    for (const class_id of numbers(params.class_ids)) {
      known.push({
        id: Math.max(...known.map(({ id }) => id)) + 1,
        ...{ class_id, title, description, assignment_type },
        start_date: dayjs.utc(params.start_date),
        due_date: dayjs.utc(params.due_date),
        // What plays by itself is marked out of 100.
        total_score: assignment_type === EnumAssignmentType.AUTO_GRADED ? 100 : total_score,
        modules: params.json_data,
        rubric: rubricData,
        learners: user_ids ? numbers(user_ids) : undefined,
      });
    }
  },

  // Title, description, dates and score can change. Class, modules, rubric and chosen learners
  // stay as they were created.
  update_assignment({ params, school }) {
    const entry = assignmentBy(school, params.assignment_id);
    if (!entry) return refuse(-1);
    entry.title = params.title;
    entry.description = params.description;
    entry.start_date = dayjs.utc(params.start_date);
    entry.due_date = dayjs.utc(params.due_date);
    // A score of 0 or none sent keeps the old total.
    entry.total_score = params.total_score || entry.total_score;
  },

  delete_assignment({ params, school }) {
    const entry = assignmentBy(school, params.assignment_id);
    if (!entry) return refuse(-1);
    assignments(school).splice(assignments(school).indexOf(entry), 1);
  },

  // The request itself serves as the period, with its start_date and end_date. Lateness is sent as
  // 1 or 0, and work handed in exactly at the due time is not late.
  assignments_report({ params, account, school }) {
    const rows = submittedWork(school, account, params, params.class_id).map((done) => ({
      id: done.entry.id,
      assignment_id: done.entry.id,
      title: done.entry.title,
      subject: done.room.subject,
      earned_score: done.earned_score ?? null,
      is_late_submission: Number(done.attempted_on!.isAfter(done.entry.due_date)),
    }));
    return pageOf(rows, params.page, PAGE_SIZE);
  },
};
