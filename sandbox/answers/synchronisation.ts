/*
 * Gives devices the rows they need to work without a connection, and takes back the results they
 * made meanwhile. `structure` builds the download: people, classes and courses go out to a device
 * that was last updated before `CHANGED_ON`, while progress is picked by its own time. Results
 * come in through `offline_syncup`, wait in `sentResults`, and reach the progress records through
 * `countResults`. For a learner that takes a second call, `offline_syncup_process`; for other
 * roles it happens within the first.
 */
import { EnumContentStatus, EnumRoles } from "../../src/core/enums";
import { lessonsOf, modules, modulesOf, required } from "../courses";
import type { Handlers } from "../operation";
import { perSchool, type School } from "../per-school";
import { type Account, accounts, INSTITUTION_ID } from "../people";
import { progress, timeText } from "../progress";
import { classes, classesOf, learnersOf } from "./classes";
import { CHANGED_ON } from "./downloads";
import { isCompleted, lessonResults } from "./performance";

/** A result that was made without a connection, as a device tells it. */
type Attempt = {
  /**
   * Names the result across repeated sends: `sentResults` is keyed by it, so a device may send the
   * same one again.
   */
  sync_guid: string;
  user_id: number;
  class_id: number;
  cms_content_id: number;
  content_status: number;
  completion: number;
  /**
   * Null leaves the accuracy that is already recorded as it was.
   */
  accuracy: number | null;
  time_spent_in_seconds: number;
  attempted_on: string;
};

/** What devices have sent, each result once; those in `waiting` don't count yet. */
export const sentResults = perSchool(() => ({
  all: new Map<string, Attempt>(),
  waiting: new Set<string>(),
  /** When a device was last synchronised. */
  lastSync: "",
}));

/** Rows of one person or lesson get ids that nobody else's have. */
const idOf = (user_id: number, place: number) => user_id * 1_000_000 + place;

/**
 * Roles travel as one text with commas, and the metadata as JSON text. An account without an
 * institution gets the same default as in `askedBy`, so the device's search by institution still
 * finds the row.
 */
const asUser = (person: Account) => ({
  id: person.user_id,
  username: person.email,
  pwd: person.password,
  full_name: person.full_name,
  email: person.email,
  institution_id: person.institution_id ?? INSTITUTION_ID,
  school_family_id: 2,
  active_role: person.active_role,
  roles: person.roles.join(","),
  metadata: JSON.stringify({ learner: { grade: "7" } }),
  is_deleted: 0,
  updated_on: CHANGED_ON,
  profile_completion_step: person.profile_completion_step,
  current_language: person.language,
});

/**
 * `structure` also decides by this number which rooms a person gets, so 1 means more there than a
 * label.
 */
const roleIn = (person: Account) => (person.active_role === EnumRoles.LEARNER ? 0 : 1);

type Room = ReturnType<typeof classesOf>[number];

/** What completes a lesson here: devices count by it while they have no connection. */
const ALL_MODULES = 4;

/** The classes with their courses and lessons. */
function coursesOf(rooms: Room[], institution_id: number) {
  // Rooms may share a course, and the set leaves one of each id. `filter(Boolean)` drops an id of
  // 0, which belongs to a room without a course.
  const courses = [...new Set(rooms.map(({ cms_course_id }) => cms_course_id))].filter(Boolean);
  // The lessons of all these courses form one list, and the place in it becomes part of the row
  // id: course 71 at place 3 gives 710003.
  const lessons = courses.flatMap(lessonsOf);
  const content = modules.filter(({ cms_course_id }) => courses.includes(cms_course_id));
  const updated_on = CHANGED_ON;
  // In the class rows `class_id` turns into `id` and `default_language` is left out. The other
  // fields of a room pass through as they are, so a field added to rooms reaches the devices too.
  return {
    classes: rooms.map(({ class_id, default_language, ...room }) => ({
      id: class_id,
      ...room,
      institution_id,
      is_active: 1,
      is_deleted: 0,
      updated_on,
    })),
    courses: courses.map((cms_course_id) => {
      // The `!` holds because the course ids were taken from these same rooms. If several rooms
      // share a course, the first one gives grade and subject.
      const { grade, subject } = rooms.find((room) => room.cms_course_id === cms_course_id)!;
      return {
        id: cms_course_id,
        institution_id,
        cms_course_id,
        title: `${subject} ${grade}`,
        grade,
        subject,
        completion_type: ALL_MODULES,
        min_completion_percentage: 75,
        is_offline_allowed: 1,
        total_lessons: lessonsOf(cms_course_id).length,
        updated_on,
      };
    }),
    courses_lessons: lessons.map((lesson, index) => ({
      id: lesson.cms_course_id * 10_000 + index,
      ...lesson,
      total_modules: required(lesson.lesson_guid).length,
      is_deleted: 0,
      updated_on,
    })),
    lessons_content: content.map((module) => ({
      id: module.id,
      cms_course_id: module.cms_course_id,
      lesson_guid: module.lesson_guid,
      cms_content_id: module.cms_content_id,
      module_order: module.module_order,
      is_deleted: 0,
      updated_on,
      is_teacher_only: module.is_teacher_only,
      module_alias: module.module_alias,
    })),
    content: content.map((module) => ({
      id: module.id,
      cms_content_id: module.cms_content_id,
      title: module.title,
      content_type: module.content_type,
      launch_url: module.launch_url,
      direct_url: module.direct_url,
      language: module.language,
      updated_on,
      is_deleted: 0,
    })),
  };
}

/** A device finds only the rows of its user's institution. */
type Asked = { institution_id: number; since: string };

const askedBy = ({ institution_id = INSTITUTION_ID }: Account, since: string): Asked => ({
  institution_id,
  since,
});

/** How far a learner is in the lessons on which there was work since a time. */
function progressOf(
  school: School,
  person: Account,
  rooms: Room[],
  { institution_id, since }: Asked,
) {
  const { user_id } = person;
  const own = { institution_id, user_id };
  // Pairs the modules of each room's course with the person's progress in that class. A module
  // never attempted counts as "", which is later than no time, so it drops out. The times are
  // compared as texts, so `since` must be written in the same format as `attempted_on`.
  const known = rooms.flatMap(({ class_id, cms_course_id }) =>
    modules
      .filter((module) => module.cms_course_id === cms_course_id)
      .map((module) => ({
        module,
        class_id,
        ...progress(school).of(user_id, class_id, module.cms_content_id),
      }))
      .filter(({ attempted_on = "" }) => attempted_on > since),
  );
  // Results from a class outside `rooms` are dropped, so both lists below cover the same classes.
  const lessons = lessonResults(school, person, 0).filter(
    ({ class_id, attempted_on }) =>
      attempted_on > since && rooms.some((room) => room.class_id === class_id),
  );
  // A progress record holds one accuracy, so it serves as both the average and the last. The
  // default of 0 replaces undefined but not null. `rest` brings the class id and the remaining
  // progress fields.
  return {
    users_content: known.map(({ module, accuracy = 0, ...rest }) => ({
      id: idOf(user_id, module.id),
      ...own,
      cms_content_id: module.cms_content_id,
      avg_accuracy: accuracy,
      last_accuracy: accuracy,
      ...rest,
    })),
    users_lessons: lessons.map((lesson) => ({
      id: idOf(user_id, modulesOf(lesson.lesson_guid)[0].id),
      ...own,
      class_id: lesson.class_id,
      cms_course_id: lesson.cms_course_id,
      lesson_guid: lesson.lesson_guid,
      avg_accuracy: lesson.avg_accuracy,
      completion: lesson.completion,
      completion_type: lesson.completion_type,
      is_trackable_attempted: lesson.is_trackable_attempted,
      attempted_on: lesson.attempted_on,
      completed_on: isCompleted(lesson) ? lesson.attempted_on : null,
    })),
  };
}

/** What has changed since a time; the school's people and lessons seldom do. */
function structure(school: School, people: Account[], rooms: Room[], asked: Asked) {
  const { institution_id, since } = asked;
  // Anyone whose active role is not learner is placed in all the given rooms; a learner just in
  // those whose code is on the account.
  const placesOf = (person: Account) =>
    rooms.filter(
      ({ class_code }) => roleIn(person) === 1 || person.learner_class_codes.includes(class_code),
    );
  const known = people.map((person) => progressOf(school, person, placesOf(person), asked));
  const figures = {
    users_content: known.flatMap(({ users_content }) => users_content),
    users_lessons: known.flatMap(({ users_lessons }) => users_lessons),
    users_content_attempts: [],
  };
  // A device updated at or after `CHANGED_ON` already has the people, classes and lessons, so the
  // figures are enough. An earlier time, or an empty one, gets everything.
  if (since >= CHANGED_ON) return figures;
  return {
    users: people.map(asUser),
    users_changes: people.map(({ user_id }) => ({ id: user_id })),
    users_classes: people.flatMap((person) =>
      placesOf(person).map(({ class_id }) => ({
        id: idOf(person.user_id, class_id),
        institution_id,
        class_id,
        user_id: person.user_id,
        role: roleIn(person),
        updated_on: CHANGED_ON,
      })),
    ),
    ...coursesOf(rooms, institution_id),
    ...figures,
  };
}

/** From now on the results of one learner, or of all, are in the reports. */
function countResults(school: School, learner?: number): void {
  const { all, waiting } = sentResults(school);
  // Deleting from a set while looping over it is allowed in JavaScript: the entries not yet
  // visited still come.
  for (const guid of waiting) {
    // The `!` relies on `offline_syncup`, which stores every guid that it puts in `waiting` in
    // `all` as well.
    const attempt = all.get(guid)!;
    // Made a number so that the strict comparison below also works for an id that arrives as text.
    const user_id = Number(attempt.user_id);
    // Has to come before the deletion: another learner's result stays in `waiting` for a later
    // call.
    if (learner !== undefined && user_id !== learner) continue;
    waiting.delete(guid);
    // The lines below write straight into the record that `of` returns.
    const known = progress(school).of(user_id, attempt.class_id, attempt.cms_content_id);
    known.attempts++;
    known.time_spent_in_seconds += attempt.time_spent_in_seconds;
    // A completed module stays completed, even if a later attempt was broken off.
    if (known.content_status !== EnumContentStatus.COMPLETED) {
      known.content_status = attempt.content_status;
    }
    // Completion never falls: 80 followed by 60 stays 80. Accuracy, in contrast, takes the newest
    // value that isn't null.
    known.completion = Math.max(known.completion, attempt.completion);
    if (attempt.accuracy !== null) known.accuracy = attempt.accuracy;
    // Set anew instead of copying the device's own time, because `progressOf` compares this field
    // with `since` to choose what to send.
    known.attempted_on = timeText();
  }
}

export const handlers: Handlers = {
  offline_learner_structure: ({ params, account, school }) =>
    structure(school, [account], classesOf(school, account), askedBy(account, params.updated_on)),

  // The account gives just the institution here; people and rooms are those of the whole school.
  offline_campus_structure({ params, account, school }) {
    const staff = accounts(school).filter(({ active_role }) => active_role !== EnumRoles.LEARNER);
    const rooms = classes(school);
    const learners = rooms.flatMap(({ class_id }) => learnersOf(school, class_id));
    // A learner in several classes comes up once for each. The set compares by identity, so it
    // relies on `learnersOf` giving the same object for the same person.
    const people = [...staff, ...new Set(learners)];
    return structure(school, people, rooms, askedBy(account, params.updated_on));
  },

  offline_syncup({ params, account, school }) {
    const { all, waiting } = sentResults(school);
    for (const attempt of params.json_data.data as Attempt[]) {
      // Must be asked before `all` is set below, or no result would ever wait. A guid sent again
      // isn't queued a second time, so its attempt and time count once; its data is replaced,
      // which matters just while it still waits.
      if (!all.has(attempt.sync_guid)) waiting.add(attempt.sync_guid);
      all.set(attempt.sync_guid, attempt);
    }
    // Learners ask for it by themselves; for a classroom nobody else does.
    if (account.active_role !== EnumRoles.LEARNER) countResults(school);
  },

  offline_syncup_process({ account, school }) {
    // Takes the id from the session's account, so results sent for other people stay in `waiting`.
    countResults(school, account.user_id);
  },

  syncdate_set({ params, school }) {
    sentResults(school).lastSync = params.last_sync_date;
  },

  /** The school sends nothing to phones; that it knows them is enough. */
  set_push_notification: () => undefined,
};
