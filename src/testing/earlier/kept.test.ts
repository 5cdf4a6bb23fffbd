/*
 * Starts the app on a phone full of kept data and checks that nothing of it is lost. At first no
 * request gets through: leavePhone fills the fake storage, the start is imported, and the stores
 * must show what was kept. Then the server answers, the queue is worked off, and the requests are
 * compared with SENT. The stores and the start are imported inside the test, because the storage
 * and the clock must be ready before they run.
 */
import { sentRequests, server } from '@/native/http/fake';
import { storedItems } from '@/native/keyValue/fake';

import { json, noAnswer, settle } from '../answers';
import kept from './kept.json';
import { leavePhone, openOnThatDay } from './leavePhone';

// The app counts as being in front throughout, and no change of that is ever reported.
jest.mock('@/native/lifecycle', () => ({ lifecycle: { current: () => 'active', subscribe: () => () => {} } }));

/**
 * Each entry is a method, a path and, for some, words that the body must contain. The words are
 * compared as text, so they must be written as JSON.stringify writes them, without a space after a
 * colon. The order of the entries isn't checked.
 */
const SENT = [
  'POST /api/running/posts/ "caption":"Written in the forest"',
  'POST /api/running/posts/37/like/',
  'PATCH /api/running/posts/39/caption/ "caption":"Another caption"',
  'POST /api/running/runs/126/share/ "caption":"Windy"',
  'POST /api/comments/ "body":"See you there"',
  'POST /api/comments/64/replies/ "body":"Me too"',
  'POST /api/comments/64/like/',
  'DELETE /api/exercises/22/like/',
  'DELETE /api/users/ben/follow/',
  'POST /api/nutrition/meals/ "name":"Porridge"',
  'POST /api/nutrition/meals/water/ "glasses":6',
  'DELETE /api/running/posts/991/',
  'DELETE /api/running/runs/992/share/',
  'DELETE /api/comments/993/',
  'PATCH /api/coaching/sessions/5/ "notes":"Bring a towel"',
  'DELETE /api/coaching/sessions/6/',
  'PATCH /api/coaching/sessions/5/exercises/7/ "sets":4',
  'DELETE /api/coaching/sessions/5/exercises/8/',
  'DELETE /api/users/yuki/follow/',
  'PATCH /api/nutrition/meals/462/ "calories":111',
  'DELETE /api/nutrition/meals/463/',
  'POST /api/workout-session-sets/ "setNumber":1,"reps":8,"weightKg":42.5,"isCompleted":true',
  'PUT /api/workouts/4/exercise-items/13/template-sets/2/ "reps":9',
  'POST /api/workout-sessions/ "complete":true',
  // Both were written in the player, and one of them waited beside the queue.
  'PUT /api/workouts/4/exercises/ "notes":"Slowly"',
  'PUT /api/workouts/5/exercises/ "notes":"Deep"',
  // Ticked off in the list of workouts, which was no business of the server then.
  'POST /api/workout-session-sets/ "setNumber":2',
];

it('shows without reception all that was kept, and sends each kind of what waited', async () => {
  // Comes before anything is read, since the cached answers carry times of expiry and the meals
  // are asked for by day.
  openOnThatDay(kept);
  for (const level of ['log', 'warn', 'error'] as const) jest.spyOn(console, level).mockImplementation(() => {});
  storedItems.clear();
  server.answer = noAnswer;
  await leavePhone(kept);
  const { prepareViewerCaches } = await import('@/core/session/viewerCaches');
  const { bootstrapOfflineSocial } = await import('@/core/queue/bootstrap');
  // eslint-disable-next-line import/no-restricted-paths -- This is a start of the app.
  await import('@/startup');
  // Only the middle part of the token is filled, with the user's id. It must be 1, because
  // leavePhone files the waiting queue under `user:1`.
  await prepareViewerCaches(`.${btoa(JSON.stringify({ user_id: 1 }))}.`);
  const stop = bootstrapOfflineSocial();
  // Waits at least 300 ms, and longer while work is still going on, so that the start is through
  // before the stores are asked.
  await settle(300);

  const { useSettingsStore } = await import('@/core/settings/store');
  await useSettingsStore.getState().load();
  expect(useSettingsStore.getState()).toMatchObject({ swipeTabsEnabled: false, feedHiddenKinds: ['meal'] });
  const { useNavPrefsStore } = await import('@/core/navPrefs/store');
  await useNavPrefsStore.getState().load();
  expect(useNavPrefsStore.getState().tabs).toEqual(['feed', 'progress', 'workouts']);

  // Keeps the getter and not its result. `home()` has to be called anew after loading, since a
  // state taken before wouldn't show what was loaded.
  const home = (await import('@/home/store')).useHomeStore.getState;
  const panels = (await import('@/home/preferences/store')).useHomePrefsStore.getState;
  await Promise.all([home().loadSummary(), panels().load()]);
  expect(home().summary?.running?.race?.raceLabel).toBe('Harbour 10K');
  expect(panels()).toMatchObject(JSON.parse(kept.items['homePrefs.v1']));

  const leagues = (await import('@/social/community/leagues/store')).useLeagueStore.getState;
  await Promise.all([leagues().loadBoard(), leagues().loadBoards()]);
  // toMatchObject also compares the lengths of lists, so each `{}` demands one more entry without
  // caring what is in it.
  expect(leagues()).toMatchObject({
    board: { tier: 'summit', resetsAt: expect.any(Number), standings: [{ username: 'mia', xp: 347 }, {}] },
    friends: [{ xp: 354 }, {}],
    runners: [{ km: 45.9 }, {}],
  });

  const feed = (await import('@/social/feed/store')).useActivityFeedStore.getState;
  await feed().refresh();
  // Windy and Written in the forest are still unsent, as SENT shows, and yet they stand at the top
  // of the feed, marked as pending.
  expect(feed().items).toMatchObject([
    { caption: 'Windy', pending: true },
    { caption: 'Written in the forest', pending: true },
    { likedByMe: true },
    {},
  ]);
  const notes = (await import('@/account/notes/store')).useNotesStore.getState;
  await notes().loadNotes();
  expect(notes().notes).toMatchObject([{ content: expect.stringContaining('Ask Martin') }, { title: 'Harbour 10K' }]);

  const food = (await import('@/nutrition/store')).useNutritionStore.getState;
  await Promise.all([food().fetchMeals('2027-01-01'), food().fetchSavedMeals()]);
  // The changed calories and the porridge are in SENT too: the list must show them before the
  // server has heard of either.
  expect([food().meals, food().savedMeals]).toMatchObject([
    [{ calories: 111 }, { name: 'Porridge' }],
    [{}, {}],
  ]);

  const running = (await import('@/running/store')).useRunningStore.getState;
  await Promise.all([running().fetchPlan(), running().fetchShoes()]);
  expect([running().planWeek?.schedule, running().shoes]).toMatchObject([
    [{ runType: 'easy' }, { runType: 'tempo' }],
    [{ name: 'Blue ones', total_km: 656 }, {}],
  ]);
  const { findKeptRuns } = await import('@/running/unsaved/keptRun');
  const { continueKeptRun } = await import('@/running/tracking/keptLiveRun');
  const [live] = await findKeptRuns<Parameters<typeof continueKeptRun>[0]>('live');
  // The kept run must come back paused and with its distance, as must the treadmill session below
  // with its time.
  expect(continueKeptRun(live!.run)).toMatchObject({
    state: { phase: 'paused', distanceM: 2000 },
    shown: { effort: null },
  });
  const { TreadmillSession } = await import('@/running/treadmill/treadmillSession');
  const [belt] = await findKeptRuns<{ session: InstanceType<typeof TreadmillSession> }>('treadmill');
  expect(TreadmillSession.restore(belt!.run.session)).toMatchObject({ elapsedS: 600, isPaused: true });

  const coaching = (await import('@/coaching/store')).useCoachingStore.getState;
  await Promise.all([coaching().loadActivePlan(), coaching().loadMySessions()]);
  expect([coaching().activePlan?.planDetail.title, coaching().mySessions.length]).toEqual(['Run Strong', 2]);

  const workouts = (await import('@/workouts/store')).useStore.getState;
  await workouts().loadWorkouts();
  await workouts().loadWorkoutExercises('4');
  expect(workouts().workouts).toMatchObject([{ title: 'Push Day' }, { title: 'Legs' }]);
  const { loadTraining } = await import('@/workouts/logging/loadTraining');
  await loadTraining();

  // Item 13 is the one whose template set is changed in SENT. Both items point to exercise 5, so
  // the same exercise occurs twice in the workout.
  const exercises = [13, 14].map((id) => ({ id, exercise: { id: 5 } }));
  // From here on there is reception. Requests for a single workout get its exercises whatever
  // their method, so that test comes first. Other reads get an empty list, and one answer serves
  // all other changes by carrying the id 9 in each place where it may be looked for.
  server.answer = ({ method, url }) => {
    if (/workouts\/\d+\//.test(url)) return json({ id: 9, exercises });
    return method === 'GET' ? json([]) : json({ id: 9, post: { id: 9 }, postId: 9 });
  };
  const { tryActionAgain, useSocialOutbox } = await import('@/core/queue/store');
  // Failed actions aren't left to wait for their next turn but tried again in each round. The
  // limit of 500 rounds ends the loop if an entry never goes, and the check below can then name
  // what is missing.
  for (let round = 0; useSocialOutbox.getState().entries.length > 0 && round < 500; round += 1) {
    for (const { id, status } of useSocialOutbox.getState().entries) if (status === 'failed') void tryActionAgain(id);
    await settle();
  }
  const sent = sentRequests.map(({ method, url, body }) => `${method} ${new URL(url).pathname} ${String(body)}`);
  for (const expected of SENT) {
    // Splits at a space only if a slash or a quote follows, so the spaces within the words stay.
    // `POST /api/comments/ "body":"See you there"` gives the method, the path and `"body":"See you
    // there"`. Entries without words get an empty text, which any body contains.
    const [method, path, words = ''] = expected.split(/ (?=["/])/);
    // The space after the path marks its end: `/api/comments/` must not be satisfied by a request
    // to `/api/comments/64/like/`.
    const isIt = (request: string) => request.startsWith(`${method} ${path} `) && request.includes(words);
    // The entry stands on both sides only so that a failure names the request that is missing.
    expect([expected, sent.some(isIt)]).toEqual([expected, true]);
  }
  // Stops what bootstrapOfflineSocial started before the real clock comes back.
  stop();
  jest.useRealTimers();
});
