/*
 * Answers the dashboards above the single school: totals, a monthly trend, subjects and lists of
 * schools. Each request narrows the network to some schools first, then their work to a month and
 * a subject, and figures turns what is left into averages. The handlers for network heads and
 * region heads share the same functions, because the account's role decides in schoolsIn which
 * schools count. Nothing is stored here; each answer is worked out anew.
 */
import { EnumRoles } from "../../src/core/enums";
import {
  figures,
  inOrder,
  regions,
  roomsOf,
  schools as network,
  type Work,
  workBy,
  workOf,
} from "../network";
import { type Asking, type Handlers, has, pageOf } from "../operation";
import { tokensFor } from "../people";

/** What the heads of the network and of its regions read of the schools. */

type Scope = {
  month: number;
  year: number;
  school_family_region_id?: unknown;
  /**
   * Several cities can be given, separated by commas.
   */
  city?: string;
  subject?: string;
};

const PAGE_SIZE = 12;
/** The region's head of the demo school has two of the three. */
const ownRegions = regions.slice(0, 2);

/**
 * A region's head is held to ownRegions whatever the request says, so asking for another region
 * gives an empty list. Other roles see the whole network. A region id that is missing or 0 does
 * not narrow anything.
 */
function schoolsIn({ account }: Asking, { school_family_region_id, city }: Scope) {
  const isOwn = (id: number) =>
    account.active_role !== EnumRoles.REGION_HEAD || ownRegions.some((one) => one.id === id);
  // Splitting an empty text gives one empty entry; without the filter it would count as a city and
  // match no named one.
  const cities = (city ?? "").split(",").filter(Boolean);
  return network.filter(
    (school) =>
      isOwn(school.region_id) &&
      (!Number(school_family_region_id) || school.region_id === Number(school_family_region_id)) &&
      (!cities.length || cities.includes(school.city)),
  );
}

/**
 * Month 3 of 2024 gives "2024-03", the start of a day's text. Without the padding, month 1 would
 * give "2024-1" and match October to December.
 */
const monthText = ({ month, year }: Scope) => `${year}-${String(month).padStart(2, "0")}`;

/** All months for the month 0. */
const ofMonth = (work: Work[], scope: Scope) =>
  scope.month ? work.filter(({ day }) => day.startsWith(monthText(scope))) : work;

const workIn = (call: Asking, scope: Scope) =>
  ofMonth(
    schoolsIn(call, scope).flatMap(({ institution_id }) => workOf(call.school, institution_id)),
    scope,
  ).filter(({ room }) => !scope.subject || room.subject === scope.subject);

/**
 * Without work, assessments_attempted is null rather than a count, which tells no data from a real
 * zero.
 */
function averages(work: Work[]) {
  const { completion, score, assessments } = figures(work);
  return {
    avg_lessons_completions: completion,
    avg_lessons_score: score,
    assessments_attempted: work.length ? assessments : null,
  };
}

function summary({ params, ...call }: Asking & { params: Scope }) {
  const schools = schoolsIn(call, params);
  const rooms = schools.flatMap(({ institution_id }) => roomsOf(call.school, institution_id));
  // A learner or teacher can turn up in several rooms, so the ids go through a Set and each person
  // counts once.
  const learners = rooms.flatMap((room) => room.learners.map(({ user_id }) => user_id));
  return {
    result: {
      ...averages(workIn(call, params)),
      total_schools: schools.length,
      total_students: new Set(learners).size,
      total_teachers: new Set(rooms.map(({ teacher }) => teacher.user_id)).size,
    },
  };
}

function trend({ params, ...call }: Asking & { params: Scope }) {
  // Month 0 lifts the month filter so that there are months to compare; region, city and subject
  // still apply.
  const work = workIn(call, { ...params, month: 0 });
  // The group key is the first seven characters of the day: "2024-03" gives month 3 and year 2024.
  return {
    result: workBy(work, ({ day }) => day.slice(0, 7)).map(([month, done]) => ({
      summary_month: Number(month.slice(5)),
      summary_year: Number(month.slice(0, 4)),
      avg_lessons_score: figures(done).score,
    })),
  };
}

function subjects({ params, ...call }: Asking & { params: Scope }) {
  // total_schools is the number of schools in scope, the same in each row, and not the number that
  // taught the subject.
  return {
    result: workBy(workIn(call, params), ({ room }) => room.subject).map(([subject, done]) => {
      const { questions, videos, games, seconds } = figures(done);
      return {
        subject,
        ...averages(done),
        attempted_questions: questions,
        watched_videos: videos,
        games_played: games,
        time_spent_in_seconds: seconds,
        total_schools: schoolsIn(call, params).length,
      };
    }),
  };
}

type Asked = Scope & { name: string; sort_by: string };

/**
 * The work is filtered within each school, so a school without matching work keeps its row.
 */
const schoolRows = (call: Asking, asked: Asked) =>
  inOrder(
    schoolsIn(call, asked)
      .filter(({ name }) => has(name, asked.name))
      .map(({ institution_id, name }) => ({
        institution_id,
        name,
        ...averages(
          ofMonth(workOf(call.school, institution_id), asked).filter(
            ({ room }) => !asked.subject || room.subject === asked.subject,
          ),
        ),
      })),
    asked.sort_by,
  );

export const handlers: Handlers = {
  get_monthly_dropdown_options: () => ({
    result: Array.from({ length: 12 }, (_, ago) => {
      // Gives twelve months, newest first. Date.UTC carries negative months into the year before:
      // three months before February is month -2, thus November. Building the date in UTC keeps
      // toISOString from slipping into the neighbouring month.
      const now = new Date();
      return new Date(Date.UTC(now.getFullYear(), now.getMonth() - ago, 1))
        .toISOString()
        .slice(0, 7);
    }),
  }),
  get_regionhead_options: () => ({ result: ownRegions }),
  get_school_family_region_cities: ({ params }) => {
    const schools = network.filter(
      ({ region_id }) => region_id === Number(params.school_family_region_id),
    );
    // Several schools can share a city, so the names pass through a Set and keep the order in
    // which they first appear.
    return { result: [...new Set(schools.map(({ city }) => city))].map((name) => ({ name })) };
  },

  networkhead_dashboard_performance_summary: summary,
  regionhead_dashboard_performance_summary: summary,
  network_dashboard_performance_trend: trend,
  regionhead_dashboard_performance_trend: trend,
  network_dashboard_subject_performance: subjects,
  regionhead_dashboard_subject_performance: subjects,
  network_subjectwise_summary: subjects,

  networkhead_dashboard_performance_report: ({ params, ...call }) =>
    pageOf(schoolRows(call, params), params.page, PAGE_SIZE),
  regionhead_schools_performance: ({ params, ...call }) =>
    pageOf(schoolRows(call, params), params.page, PAGE_SIZE),

  // This request calls the region by another name, so it is copied to the field that schoolsIn
  // reads.
  network_subjectwise_grades_report: ({ params, ...call }) => ({
    result: schoolRows(call, { ...params, school_family_region_id: params.region }),
  }),
  regionhead_subjectwise_grades_report: ({ params, ...call }) => ({
    result: schoolRows(call, params),
  }),

  // The head's own account is spread first, so the role and the school after it replace the
  // head's. The tokens are those of a principal of the chosen school, under the same person.
  jwt_principal_role: ({ params, account }) =>
    tokensFor({
      ...account,
      active_role: EnumRoles.PRINCIPAL,
      institution_id: Number(params.institution_id),
    }),
};
