/**
 * What a campus has on its device: 1,000 learners in 100 classes, whose courses have 100,000 contents,
 * and as many rows of progress.
 */
const numbers = (count) =>
  `(WITH RECURSIVE n (i) AS (SELECT 0 UNION ALL SELECT i + 1 FROM n WHERE i < ${count - 1})
    SELECT i FROM n)`;
/**
 * Counts in whole days of 86,400,000 ms and cuts the ISO text after ten characters, so the result
 * is a calendar day in UTC: day(0) is today, day(-3) three days ago.
 */
const day = (distance) => new Date(Date.now() + distance * 86_400_000).toISOString().slice(0, 10);

/**
 * The tables fit together because every key is worked out from the row number i, with division
 * that drops the remainder. Row 10,020 of users_lessons belongs to user 100 and class 1 (501 %
 * 100), and names lesson-250 (1 * 250 + 0), which courses_lessons puts in course 1 (250 / 250).
 * Change one divisor and the joins come out empty or too small. In users_classes each user gets
 * five classes in a row, so user 100 has classes 0 to 4.
 */
const school = `
  INSERT INTO users (id, username, pwd, email, full_name, institution_id, school_family_id, roles)
    SELECT i, 'user' || i, '', '', 'User ' || i, 1, 2, 'learner' FROM ${numbers(1000)};
  INSERT INTO classes (id, institution_id, class_code, subject, cms_course_id, start_date, end_date,
      total_students)
    SELECT i, 1, 'C' || i, 'S' || i % 10, i, '${day(-100)}', '${day(100)}', 50 FROM ${numbers(100)};
  INSERT INTO users_classes (institution_id, class_id, user_id, role)
    SELECT 1, i % 100, i / 5, 0 FROM ${numbers(5000)};
  INSERT INTO courses (institution_id, cms_course_id, subject, total_lessons)
    SELECT 1, i, 'S' || i % 10, 250 FROM ${numbers(100)};
  INSERT INTO courses_lessons (cms_course_id, topic_name, lesson_guid, lesson_num, lesson_name,
      total_modules)
    SELECT i / 250, 'Topic ' || (i / 10), 'lesson-' || i, i % 250, 'About ' || i, 4
    FROM ${numbers(25_000)};
  INSERT INTO lessons_content (cms_course_id, lesson_guid, cms_content_id)
    SELECT i / 1000, 'lesson-' || (i / 4), i + 3000000 FROM ${numbers(100_000)};
  INSERT INTO content (cms_content_id, title, content_type)
    SELECT i + 3000000, 'Content ' || i, 'video' FROM ${numbers(100_000)};
  INSERT INTO users_lessons (institution_id, user_id, class_id, cms_course_id, lesson_guid,
      avg_accuracy, completion, completion_type, is_trackable_attempted, attempted_on, completed_on)
    SELECT 1, i / 100, i / 20 % 100, i / 20 % 100, 'lesson-' || (i / 20 % 100 * 250 + i % 20),
      i % 100, 100, 2, 1, '${day(-3)} 10:00:00', '${day(-3)} 10:00:00' FROM ${numbers(100_000)};
  INSERT INTO users_content (institution_id, user_id, class_id, cms_content_id, content_status)
    SELECT 1, i / 100, i / 20 % 100, i + 3000000, 2 FROM ${numbers(100_000)};`;

/**
 * The same institution and school family as in the users inserted above.
 */
const person = { institution_id: 1, school_family_id: 2 };
const learner = { ...person, user_id: 100, prole: 0 };
const teacher = { ...person, user_id: 200, prole: 1 };
/**
 * User 100 is a member of class 0, and lesson-5 lies in course 0 (5 / 250) with the contents
 * 3000020 to 3000023, the first of which is saved below.
 */
const place = { class_id: 0, course_id: 0, cms_course_id: 0, lesson_guid: "lesson-5" };
/**
 * The progress above is dated three days ago, so it falls within these thirty days.
 */
const period = { start_date: day(-30), end_date: day(0), page: 1 };

/** Every path whose answer goes over many rows. */
const questions = [
  ["classes", learner],
  ["learner/course/lessons", learner],
  ["lesson/modules", learner],
  ["lessons/search", learner, { search_string: "7" }],
  ["offline/lessons", learner],
  ["learner/recommendations", learner],
  ["learner/module/status/save", learner, { content_id: 3000020, content_status: 2 }],
  ["learner/stats/global", learner],
  ["learner/lessons/report", learner, { is_completed: 0 }],
  ["learner/stats/classwise", learner],
  ["learner/stats/lessons/summary", learner],
  ["learner/lessons/stats/classwise", learner],
  ["admin/users", teacher],
  ["teacher/class/performance/global", teacher],
  ["teacher/class/performance/lessons/summary", teacher],
  ["teacher/class/performance/students", teacher],
  ["teacher/class/performance/lessons", teacher],
].map(([api, user_data, fields]) => ({
  api,
  params: { ...place, ...period, ...fields, user_data },
}));

/** Asks everything some times; gives the shortest time of each path. */
async function askAll({ address, school, questions }) {
  // Needs globalThis.device, which has to be set on the page beforehand. The tables are filled
  // before the first question, so that no answer is timed on an empty database.
  await globalThis.device.write(school);
  const { offlineAPIHandler } = await (await import(address)).startAnswers();
  const times = [];
  for (const question of questions) {
    let shortest = Infinity;
    for (let run = 0; run < 5; run++) {
      const start = performance.now();
      await offlineAPIHandler(question);
      // The shortest run counts, since pauses of the machine can only lengthen a time. The saving
      // path is also run five times, with the same status.
      shortest = Math.min(shortest, performance.now() - start);
    }
    times.push([question.api, shortest]);
  }
  return times;
}

/** How long the device takes to answer a page when it is full. */
export async function measureAnswers(page, address) {
  // The function is sent to the page as text and can't see this module's constants, so they travel
  // as its argument.
  const times = await page.evaluate(askAll, { address, school, questions });
  // Sorted from the longest time to the shortest, so the first pair is the slowest path.
  const [api, longest] = times.sort(([, first], [, second]) => second - first)[0];
  console.log(
    `of ${times.length} answers over 100,000 rows "${api}" takes longest, ` +
      `${Math.round(longest)} ms (aim: 50)`,
  );
}
