/** How soon a result is stored after the player has handed it in, while the device is full. */
const RUNS = 10;

/**
 * User 100 is also a learner in the full database, with class 0 among the classes.
 */
const learner = { user_id: 100, institution_id: 1, active_role: "learner", auth_token: "a" };

/**
 * One assessment with one skill and one question, tied together by the number 7, and the player
 * that shows it.
 */
const test = `
  INSERT INTO content_assessments (id, institution_id, title, skill_id, no_of_skills, show_questions)
    VALUES (7, 1, 'Cells', 7, 1, 1);
  INSERT INTO cms_content (id, question, is_published) VALUES (7, 'What is a cell?', 1);
  INSERT INTO skills_content (id, skill_id, content_id, content_type) VALUES (7, 7, 7, 'MCQ');
  INSERT INTO players (id, url) VALUES ('assessment', '/device/players/assessment/index.html');`;

/**
 * Runs inside the page, so all it needs comes in as its argument. The bundler renames exports: the
 * database is found by its `query` method, the launcher by being the first export of its chunk.
 */
async function handIn({ connection, launch, test, runs }) {
  const device = Object.values(await import(connection)).find(({ query }) => query);
  const [handleOfflineURL] = Object.values(await import(launch));
  await device.write(test);
  const frame = document.createElement("iframe");
  frame.className = "iframe_lesson_player";
  document.body.append(frame);

  const result = {
    TotalQuestions: 1,
    CorrectQuestions: 1,
    TimeSpentInSeconds: 9,
    QuestionsData: [],
  };
  const data = { dto: JSON.stringify(result) };
  // Made by the frame's own eval, so the message is sent from the frame's window, as a player's
  // would be, and `parent` is the page.
  const say = frame.contentWindow.eval("(said) => parent.postMessage(said, '*')");
  const count = "SELECT count(*) AS stored FROM users_content_attempts;";
  const times = [];
  for (let run = 1; run <= runs; run++) {
    const module = { cms_content_id: 17, content_type: "assessment" };
    await handleOfflineURL(module, { class_id: 0, lesson_guid: "lesson-5" });
    // Lets the launch settle before the clock starts.
    await new Promise((answered) => setTimeout(answered, 200));
    const start = performance.now();
    say({ message: "offline-assessment-submitted", data });
    let stored = 0;
    // Asks again until the count reaches the number of this run: the third result is stored once
    // three rows are there. This relies on the table being empty at the start.
    while (stored < run) [{ stored }] = await device.query(count);
    times.push(performance.now() - start);
  }
  return times;
}

export async function measureResults(page, origin, chunk) {
  await page.evaluate(async (user) => {
    // Written before the page is opened anew below, so that the program starts with this user
    // signed in.
    localStorage.user = JSON.stringify(user);
    // A phone believes its database, which knows who had it last.
    const [id, json_data] = ["signed_in", user.user_id];
    await globalThis.device.write(
      `INSERT OR REPLACE INTO local_store VALUES ('${id}', '${json_data}');`,
    );
  }, learner);
  // What is learnt without a connection is stored here.
  await page.context().addCookies([{ name: "demo-connection", value: "off", url: origin }]);
  await page.goto(`${origin}learner/dashboard`);
  // By then the program knows its machine.
  await page.getByRole("button", { name: "Retry" }).first().waitFor();
  const chunks = { connection: chunk("connection"), launch: chunk("launch") };
  const times = await page.evaluate(handIn, { ...chunks, test, runs: RUNS });
  // The slowest of the ten runs is the one held against the aim.
  console.log(`a result is stored after ${Math.round(Math.max(...times))} ms (aim: 100)`);
}
