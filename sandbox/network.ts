import { groupBy } from "../src/core/values/lists";
import type { Period } from "../src/reports/ranges";
import { classes, learnersOf, type SchoolClass } from "./answers/classes";
import { lessonResults, mean, sum } from "./answers/performance";
import { perSchool, type School } from "./per-school";
import { accounts, INSTITUTION_ID } from "./people";

/**
 * The network to which the demo school belongs: 3 regions with 40 schools, of which some have just
 * been founded. All reports about schools count the same work of the same learners.
 */

const PLACES: Record<string, Record<string, string>> = {
  Highlands: {
    Bamyan: "Shahidan Yakawlang Panjab Waras",
    Ghazni: "Jaghori Malistan Nawur Qarabagh",
    Nili: "Shahristan Khedir Ishtarlay",
    Chaghcharan: "Lal Dawlatyar Pasaband",
  },
  Valleys: {
    Kabul: "Bagh-e-Bala Paghman Istalif Bagrami",
    Charikar: "Salang Bagram Shinwari",
    Jalalabad: "Behsud Surkhrod Khogyani",
    Bazarak: "Rokha Anaba Paryan",
  },
  Plains: {
    Mazar: "Balkh Dehdadi Khulm Kaldar",
    Kunduz: "Aliabad Khanabad Archi",
    Herat: "Injil Guzara Karukh",
    Kandahar: "Daman Arghandab Panjwayi",
  },
};

export const regions = Object.keys(PLACES).map((name, index) => ({ id: 21 + index, name }));

const HOME = "Bagh-e-Bala";

export const schools = Object.values(PLACES)
  .flatMap((cities, region) =>
    Object.entries(cities).flatMap(([city, names]) =>
      names.split(" ").map((name) => ({ name, city, region_id: regions[region].id })),
    ),
  )
  .map(({ name, ...place }, index) => ({
    ...place,
    name: `${name} School`,
    institution_id: name === HOME ? INSTITUTION_ID : 2001 + index,
    isNew: index % 13 === 9,
  }));

type Person = { user_id: number; full_name: string };
export type Room = {
  class_id: number;
  grade: string;
  section: string;
  subject: string;
  alias: string;
  teacher: Person;
  learners: Person[];
};

/** What a learner did in a class on a day; the first ones are in percent. */
export type Work = {
  room: Room;
  learner: Person;
  day: string;
  completion: number;
  attendance: number;
  /** Missing where there was no test. */
  score?: number;
  /** Nothing of who has not handed in; missing where none was given. */
  assignment?: number | null;
  assessments: number;
  questions: number;
  videos: number;
  games: number;
  seconds: number;
};

const NAMES = "Ajmal Basira Ehsan Farah Gulab Hila Jamila Karima Latif Malalai Naweed Rabia";
const FAMILIES = "Amini Barak Daudzai Ebadi Formuli Hamidi Kohistani Mayar Nuristani Yaqubi";
const SUBJECTS = ["Science", "Mathematics", "English", "Pashto"];
const GRADES = ["5", "6", "7", "8"];
const LEARNERS = 8;
/** So that all months of a head are the last twelve of a principal. */
const MONTHS = 11;
const DAY = 86_400_000;

/** From 0 to `below`, which it never reaches; the same for the same number. */
function dice(seed: number, below: number): number {
  const mixed = Math.imul(seed ^ (seed >>> 15), 0x2c1b3c6d);
  return (Math.imul(mixed ^ (mixed >>> 12), 0x297a2d39) >>> 9) % below;
}

const oneOf = (names: string, seed: number) => {
  const list = names.split(" ");
  return list[dice(seed, list.length)];
};
const person = (user_id: number): Person => ({
  user_id,
  full_name: `${oneOf(NAMES, user_id)} ${oneOf(FAMILIES, user_id * 7)}`,
});

/** The classes that a school has without anybody working in them. */
function inventedRooms(institution_id: number): Room[] {
  const base = institution_id * 1000;
  return GRADES.flatMap((grade, level) => {
    const learners = Array.from({ length: LEARNERS + dice(base + level, 5) }, (_, index) =>
      person(base + level * 20 + index),
    );
    return SUBJECTS.map((subject, index) => ({
      class_id: base + level * 10 + index,
      grade,
      section: "A",
      subject,
      alias: "",
      teacher: person(base + 900 + index + 4 * (level % 2)),
      learners,
    }));
  });
}

/** Somebody else, once an administrator has taken the class from its teacher. */
const teacherOf = (school: School, { class_id, class_code }: SchoolClass): Person =>
  accounts(school).find((one) => one.teacher_class_codes.includes(class_code)) ?? person(class_id);

/** Those in which people do work: the demo school's grade 7. */
const ownRooms = (school: School): Room[] =>
  classes(school).map((room) => ({
    ...room,
    teacher: teacherOf(school, room),
    learners: learnersOf(school, room.class_id),
  }));

export function roomsOf(school: School, institution_id: number): Room[] {
  const place = schools.find((one) => one.institution_id === institution_id);
  if (!place || place.isNew) return [];
  const rooms = inventedRooms(institution_id);
  if (institution_id !== INSTITUTION_ID) return rooms;
  const own = ownRooms(school);
  return [...rooms.filter(({ grade }) => grade !== own[0].grade), ...own];
}

/** Once a month, by learners of more and less talent who get better. */
const inventedWork = (rooms: Room[], until: number, months = MONTHS): Work[] =>
  rooms.flatMap((room) =>
    room.learners.flatMap((learner) => {
      const talent = dice(learner.user_id, 40) + dice(Math.trunc(room.class_id / 1000), 20);
      return Array.from({ length: months }, (_, month) => {
        const chance = (below: number, of: number) =>
          dice((learner.user_id * 131 + room.class_id * 17 + month) * of, below);
        return {
          room,
          learner,
          day: new Date(until - (month * 30 + chance(30, 3)) * DAY).toISOString().slice(0, 10),
          completion: Math.min(100, 30 + talent + chance(25, 5)),
          attendance: 80 + chance(21, 7),
          score: Math.min(100, 35 + talent + chance(25, 11) - month),
          assignment: chance(3, 13) ? Math.min(100, 40 + talent + chance(20, 17)) : null,
          assessments: 1 + chance(3, 19),
          questions: 5 + chance(20, 23),
          videos: chance(4, 29),
          games: chance(3, 31),
          seconds: 600 + chance(3000, 37),
        };
      });
    }),
  );

/** What people really did in the program. */
const ownWork = (school: School): Work[] =>
  ownRooms(school).flatMap((room) =>
    learnersOf(school, room.class_id).flatMap((learner) =>
      lessonResults(school, learner, room.class_id).map((lesson) => ({
        room,
        learner,
        day: lesson.attempted_on.slice(0, 10),
        completion: lesson.completion,
        attendance: 95,
        score: lesson.avg_accuracy ?? undefined,
        assessments: 1,
        questions: 5,
        videos: 1,
        games: Number(lesson.lesson_num % 3 === 0),
        seconds: lesson.time_spent_in_seconds,
      })),
    ),
  );

/** What was really done in a class. */
export const workInClass = (school: School, class_id: number): Work[] =>
  ownWork(school).filter(({ room }) => room.class_id === class_id);

const MONTH = 30 * DAY;

/** Counted anew every second: the parts of a page all ask at once. */
const ownYear = perSchool(() => ({ until: 0, work: [] as Work[] }));

function workAtHome(school: School): Work[] {
  const year = ownYear(school);
  if (year.until < Date.now()) {
    const begin = new Date(Date.now() - MONTHS * MONTH).toISOString();
    year.work = [
      ...inventedWork(roomsOf(school, INSTITUTION_ID), Date.now() - MONTH, MONTHS - 1),
      ...ownWork(school).filter(({ day }) => day > begin),
    ];
    year.until = Date.now() + 1000;
  }
  return year.work;
}

const years = new Map<string, Work[]>();

/** Everything that was done in a school, for about a year back. */
export function workOf(school: School, institution_id: number): Work[] {
  if (institution_id === INSTITUTION_ID) return workAtHome(school);
  const year = `${institution_id} ${new Date().toISOString().slice(0, 10)}`;
  const known = years.get(year) ?? inventedWork(roomsOf(school, institution_id), Date.now());
  years.set(year, known);
  return known;
}

/** What every report takes its figures from, so that they add up. */
export const figures = (work: Work[]) => ({
  completion: mean(work.map(({ completion }) => completion)),
  attendance: mean(work.map(({ attendance }) => attendance)),
  score: mean(work.map(({ score }) => score)),
  assignment: mean(work.map(({ assignment }) => assignment)),
  assessments: sum(work.map(({ assessments }) => assessments)),
  questions: sum(work.map(({ questions }) => questions)),
  videos: sum(work.map(({ videos }) => videos)),
  games: sum(work.map(({ games }) => games)),
  seconds: sum(work.map(({ seconds }) => seconds)),
});

/** The work on each subject, day or the like, which `keyOf` tells. */
export function workBy<Key>(work: Work[], keyOf: (done: Work) => Key): [Key, Work[]][] {
  const keyed = work.map((done) => ({ key: keyOf(done), done }));
  return [...groupBy(keyed, "key")].map(([key, all]) => [key, all.map(({ done }) => done)]);
}

/** How a report counts what fits it. */
export const inPeriod = (work: Work[], { start_date, end_date }: Period) =>
  work.filter(({ day }) => day >= start_date && day <= end_date);

const LONG = 31;

/** By day or, for a long time, by month; each is `moment` with what `tell` makes of its work. */
export function overTime<Day extends string, Told>(
  work: Work[],
  { start_date, end_date }: Period,
  nameOfDay: Day,
  tell: (work: Work[]) => Told,
) {
  const days = (Date.parse(end_date) - Date.parse(start_date)) / DAY + 1;
  const is_month_wise = days > LONG;
  const dates = Array.from({ length: days }, (_, index) =>
    new Date(Date.parse(start_date) + index * DAY).toISOString().slice(0, 10),
  );
  const moments = is_month_wise ? [...new Set(dates.map((day) => day.slice(0, 7)))] : dates;
  const report = moments.map((moment) => ({
    ...(is_month_wise
      ? { year: Number(moment.slice(0, 4)), month: Number(moment.slice(5)) }
      : ({ [nameOfDay]: `${moment}T00:00:00.000Z` } as Record<Day, string>)),
    ...tell(work.filter(({ day }) => day.startsWith(moment))),
  }));
  return { report, is_month_wise };
}

/** Each class gives one assignment a month; some of the work waits for its grade. */
export function assignmentFigures(all: Work[]) {
  const work = all.filter(({ assignment }) => assignment !== undefined);
  const handedIn = work.filter(({ assignment }) => assignment !== null);
  const graded = handedIn.filter(({ seconds }) => seconds % 9);
  const share = (part: Work[], all: Work[]) =>
    all.length ? (part.length / all.length) * 100 : null;
  return {
    given: new Set(work.map(({ room, day }) => `${room.class_id} ${day.slice(0, 7)}`)).size,
    turnedIn: share(handedIn, work),
    graded: share(graded, handedIn),
  };
}

/** Names go up, figures go down. */
export function inOrder<Row extends Record<string, unknown>>(rows: Row[], sort_by: string): Row[] {
  const field = sort_by.trim();
  const isText = field === "name" || field === "grade";
  return rows.sort((first, second) => {
    if (!isText) return Number(second[field] ?? -1) - Number(first[field] ?? -1);
    return String(first[field]).localeCompare(String(second[field]), "en", { numeric: true });
  });
}
