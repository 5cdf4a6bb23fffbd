/*
 * Drives the running store against a fake server and checks what it holds after answers that are
 * late, lost, overtaken or written in another style. A test sets `server.answer`, or takes
 * answerLater to choose the moment of each answer, calls an action and reads the state back.
 * Several cases keep the server's side in a variable and lose the answer after the change was
 * made, so that both sides can be compared. Where the memory is reset, what follows depends on
 * what the device has kept.
 */
import { answerLater, json, noAnswer, settle } from '@/testing/answers';
import { startOver } from '@/testing/startOver';
import { addDaysIso, localToday } from '@/core/localDate';
import { resetInMemoryAccountState, setActiveViewerScope } from '@/core/session/viewer';
import { sentRequests, server } from '@/native/http/fake';

import { normalizeRun } from './records';
import { useRunningStore } from './store';
import { keepArrivedRun, yearKey } from './yearOfRuns';

/**
 * The getter itself, not a snapshot: a result kept from before an action would still show the old
 * state.
 */
const running = useRunningStore.getState;
const run = (id: string, fields: object = {}) => ({
  id,
  date: '2026-05-04',
  distanceM: 5000,
  durationS: 1500,
  ...fields,
});
/**
 * The order counts too, as the expectations compare whole lists.
 */
const ids = () => running().runs.map(({ id }) => id);

beforeEach(() => startOver());

it('reads runs in both styles, from a bare list and from a page', async () => {
  // Both spellings of the distance are there and one is null, so the filled one has to win. The
  // number 7 must become the text '7', and the source and environment that the answer lacks are
  // filled in.
  const answer = { id: 7, date: '2026-05-04', distance_m: 5000, distanceM: null, run_type: 'long', external_id: 'hc' };
  for (const body of [[answer], { results: [answer] }]) {
    server.answer = () => json(body);
    await running().fetchRuns(365);
    expect(running().runs).toMatchObject([
      { id: '7', distance_m: 5000, run_type: 'long', externalId: 'hc', source: 'manual', environment: 'outdoor' },
    ]);
  }
  expect(sentRequests[0]?.url).toMatch(/\?days=365&route=outline$/);
});

it('asks again for an answer that a change has overtaken', async () => {
  server.answer = () => json([run('1'), run('2')]);
  await running().fetchRuns();
  // The answers are numbered in the order of the requests: 0 is the list, 1 the deletion, 2 the
  // list asked for again.
  const waiting = answerLater();
  const loading = running().fetchRuns();
  await settle();
  const deleting = running().deleteRun('2');
  await settle();
  waiting[1]!.answer(null);
  await deleting;
  expect(ids()).toEqual(['1']);

  // This list was asked for before the deletion and still has run 2. Taking it over would bring
  // the deleted run back, so it must be dropped in favour of the next one.
  waiting[0]!.answer([run('1'), run('2')]);
  await settle();
  expect(ids()).toEqual(['1']);
  waiting[2]!.answer([run('1')]);
  await loading;
  expect(ids()).toEqual(['1']);
});

it('holds a run once that was saved again after a lost answer', async () => {
  const request = { date: '2026-05-04', distance_m: 5000, duration_s: 1500, run_type: 'easy' } as const;
  server.answer = noAnswer;
  await expect(running().logRun(request)).rejects.toThrow();
  // The list brings the run that the unanswered request is taken to have saved. Logging it once
  // more answers with the same id 9, which must replace the entry and not add a second.
  server.answer = () => json([run('9')]);
  await running().fetchRuns();
  server.answer = () =>
    json({ ...run('9'), merged: true, isFirstRun: true, newPrs: [{ kind: 'longest_run', value: 5000 }] });
  expect(await running().logRun(request)).toMatchObject({ isFirstRun: true, newPrs: [{ value: 5000 }] });
  expect(ids()).toEqual(['9']);
  // Requests without the header drop out, which leaves the two attempts to log. Their keys must be
  // equal, or the server could not tell a repetition from a new run.
  const keys = sentRequests.flatMap(({ headers }) => headers?.['Idempotency-Key'] ?? []);
  expect(keys).toHaveLength(2);
  expect(keys[0]).toBe(keys[1]);
});

it('holds two walks of a day that are the same by hand, although an answer was lost', async () => {
  const walk = { date: '2026-05-04', distance_m: 2000, duration_s: 1500, run_type: 'walk' } as const;
  const saved: object[] = [];
  let posts = 0;
  server.answer = ({ method, url }) => {
    if (method === 'GET') return json(url.includes('summary') ? {} : saved);
    // The second POST is lost before anything is saved, so w1 needs a third one. The list already
    // has an equal walk, w0, which must not be taken for the lost one.
    if (++posts === 2) return noAnswer();
    // The id is built before the walk is added, so the first is w0 and the second w1, with the
    // newest in front.
    saved.unshift(run(`w${saved.length}`, { distanceM: 2000 }));
    return json(saved[0]);
  };
  await running().logRun(walk);
  await running().logRun(walk);
  expect(ids()).toEqual(['w1', 'w0']);
});

it('knows nothing before an answer, and what the device keeps without reception', async () => {
  server.answer = noAnswer;
  await running()
    .fetchPlan()
    .catch(() => {});
  expect(running().known.plan).toBe(false);
  // The two names differ only in one capital; the 1500 of the first has to win over the 1 of the
  // second. A null or absent field must come out as its default, such as true for strength and an
  // empty list of steps.
  server.answer = () =>
    json({ goal: { includeStrength: null }, week: { est5KS: 1500, est5kS: 1, schedule: [{ day: 'x' }] } });
  await running().fetchPlan();
  expect(running()).toMatchObject({
    goal: { include_strength: true, goal_type: 'race' },
    planWeek: { est5kS: 1500, schedule: [{ day: 'x', steps: [], actual: null }], weeklyReview: null },
    canUndo: false,
    known: { plan: true, runs: false },
  });
});

it('never undoes a swap that another phone has made, or whose answer was lost', async () => {
  const day = '2026-05-04';
  // The server's side of the swap; `isSwapped` reads the store's side.
  let swapped = false;
  const plan = () => json({ goal: {}, week: { schedule: [{ day, swapped }] } });
  const isSwapped = () => running().planWeek!.schedule[0]!.swapped;
  server.answer = plan;
  await running().fetchPlan();
  // The swap happens elsewhere, so the store still holds false and a toggle here asks for true.
  // The server is there already, and the store has to end at true and not turn it back.
  swapped = true;
  await running().toggleNotFeeling100(day);
  expect([isSwapped(), swapped]).toEqual([true, true]);

  const swapAndLose = () => {
    swapped = !swapped;
    return noAnswer();
  };
  // Now the swap is made and only its answer is lost, while the plan can still be read. One swap
  // leads from true to false; sending it again would lead back to true.
  server.answer = ({ url }) => (url.includes('not-100') ? swapAndLose() : plan());
  await running().toggleNotFeeling100(day);
  expect([isSwapped(), swapped]).toEqual([false, false]);

  server.answer = noAnswer;
  await expect(running().toggleNotFeeling100(day)).rejects.toMatchObject({ unanswered: true });

  // From the swap on every request stays unanswered, so the store cannot find out what became of
  // it and has to reject.
  let isSent = false;
  server.answer = ({ url }) => {
    if (url.includes('not-100')) isSent = true;
    return isSent ? swapAndLose() : plan();
  };
  await expect(running().toggleNotFeeling100(day)).rejects.toThrow();
  server.answer = plan;
  // Set by hand because each request since the swap went through swapAndLose and flipped the value
  // again.
  swapped = true;
  await running().toggleNotFeeling100(day);
  expect([isSwapped(), swapped]).toEqual([true, true]);
});

it('takes other paces over once, although the answer is lost', async () => {
  // Counts the POSTs that reached the server. The insight is gone from the plan after the first,
  // and a second for the same insight would end the count at 2.
  let paces = 0;
  const plan = () => ({ goal: {}, week: { schedule: [], paceInsight: paces === 0 ? { status: 'ahead' } : null } });
  let isSilent = false;
  server.answer = ({ method }) => {
    if (method === 'POST') paces += 1;
    return isSilent || method === 'POST' ? noAnswer() : json(plan());
  };
  await running().fetchPlan();
  isSilent = true;
  await expect(running().applyPaceInsight(true)).rejects.toThrow();
  isSilent = false;
  await running().applyPaceInsight(true);
  expect([paces, running().planWeek!.paceInsight]).toEqual([1, null]);
});

it('turns a plan off, and brings it back, although the answers are lost', async () => {
  let plan = { goal: { enabled: true }, canUndo: false };
  // `isMade` means that the server already is where the request wants it, which it answers with
  // 409. Otherwise the change is made and its answer lost, so the action must succeed although it
  // never hears a success.
  const changeTo = (isMade: boolean, next: typeof plan) => {
    if (isMade) return json({ detail: 'There is nothing to change.' }, 409);
    plan = next;
    return noAnswer();
  };
  server.answer = ({ url }) => {
    if (url.includes('disable')) return changeTo(!plan.goal.enabled, { goal: { enabled: false }, canUndo: true });
    if (url.includes('undo')) return changeTo(!plan.canUndo, { goal: { enabled: true }, canUndo: false });
    return json(plan);
  };
  await running().fetchPlan();
  await running().disablePlan();
  expect(running()).toMatchObject({ goal: { enabled: false }, canUndo: true });
  await running().undoPlanChange();
  expect(running()).toMatchObject({ goal: { enabled: true }, canUndo: false });

  // The plan is still enabled after a 500, so this is a true failure and has to reach the caller.
  server.answer = ({ method }) => (method === 'POST' ? json({}, 500) : json(plan));
  await expect(running().disablePlan()).rejects.toThrow();
});

it('shows the plan that the device has kept since yesterday', async () => {
  jest.useFakeTimers({ now: new Date(2026, 4, 4, 22), doNotFake: ['setTimeout', 'setImmediate', 'nextTick'] });
  server.answer = () => json({ goal: {}, week: { weekStart: '2026-05-04', schedule: [{ day: '2026-05-05' }] } });
  await running().fetchPlan();
  // Gives the plan time to be kept on the device before the memory is emptied.
  await settle();
  resetInMemoryAccountState();
  setActiveViewerScope(1);
  jest.setSystemTime(new Date(2026, 4, 5, 6));
  server.answer = noAnswer;
  await running().fetchPlan();
  expect(running().planWeek).toMatchObject({ schedule: [{ day: '2026-05-05' }] });
  expect(running().failed.plan).toBe(false);

  // Nobody waits all Monday for the new week.
  jest.setSystemTime(new Date(2026, 4, 11, 6));
  // The kept week began on 4 May and covers the 5th, but 11 May opens the next one. The old week
  // therefore no longer hides that the request failed.
  await running().fetchPlan();
  expect(running().failed.plan).toBe(true);
  jest.useRealTimers();
});

describe('of the last year, it', () => {
  // Only requests for the list with a number of days count; fetches of a single run and deletions
  // drop out.
  const asked = () => sentRequests.flatMap(({ url }) => /\/runs\/\?(days=\d+)/.exec(url)?.[1] ?? []);
  const day = (ago: number) => addDaysIso(localToday(), -ago);
  // Empties the memory for the same viewer, and the record of requests too, so that `asked` counts
  // from the restart.
  const restart = () => {
    resetInMemoryAccountState();
    setActiveViewerScope(1);
    sentRequests.length = 0;
  };

  it('asks once for all, and then for what is new, also after a restart', async () => {
    const way = [[1, 2] as const, [1, 3] as const, [1, 4] as const];
    server.answer = () => json([run('2', { date: day(3), route: way }), run('1', { date: day(200) })]);
    await running().fetchYear();
    await settle();
    restart();
    // The new answer covers 31 days: run 1 is missing because it is 200 days old, not because it
    // was deleted, and has to stay. Run 2 comes as an outline of its two end points and must not
    // replace the three points already held.
    server.answer = () =>
      json([run('3', { date: day(0) }), run('2', { date: day(3), route: [way[0], way[2]], isOutline: true })]);
    await running().fetchYear();
    expect(asked()).toEqual(['days=31']);
    expect(ids()).toEqual(['3', '2', '1']);
    expect(running().runs[1]).toMatchObject({ route: way });

    server.answer = () => json(null);
    await running().deleteRun('1');
    await settle();
    restart();
    // With a silent server the list can only come from the device, so the deletion must have
    // reached that copy as well.
    server.answer = noAnswer;
    await running().fetchYear();
    expect(ids()).toEqual(['3', '2']);
  });

  it('holds no run that the queue saves meanwhile for who was signed in before', async () => {
    // Taken before the viewer changes, so it names the former viewer's year; the same call further
    // down gives the key of viewer 2.
    const formersKey = yearKey();
    startOver(2);
    const answers = answerLater();
    const loading = running().fetchYear(true);
    await settle();
    keepArrivedRun(formersKey, normalizeRun(run('theirs', { date: day(0) })));
    keepArrivedRun(yearKey(), normalizeRun(run('own', { date: day(0) })));
    // The answer is empty, yet the viewer's own run, which arrived during the loading, has to
    // survive it.
    answers[0]!.answer([]);
    await loading;
    expect(ids()).toEqual(['own']);
  });

  it('shows the newest on a new phone before all of it has come', async () => {
    // The first request asks for 31 days and the second for 365, so the run of 200 days ago can
    // only come with the second.
    const [newest, others] = [[run('2', { date: day(3) })], [run('1', { date: day(200) })]];
    const answers = answerLater();
    const loading = running().fetchYear();
    await settle();
    answers[0]!.answer(newest);
    await settle();
    expect(running()).toMatchObject({ hasYear: false, isLoading: true });
    expect(ids()).toEqual(['2']);
    answers[1]!.answer([...newest, ...others]);
    await loading;
    expect(asked()).toEqual(['days=31', 'days=365']);
    expect(ids()).toEqual(['2', '1']);
    expect(running().hasYear).toBe(true);
  });

  it('keeps what lies before it, and finds a run there that the server does not give alone', async () => {
    server.answer = () => json([run('2', { date: day(3) })]);
    await running().fetchYear();
    // Only the list without a limit of days is answered, and a request for the single run gets
    // 405. The run is 800 days old, so the year's list could not have brought it.
    server.answer = ({ url }) =>
      url.endsWith('/runs/?route=outline')
        ? json([run('2', { date: day(3) }), run('old', { date: day(800) })])
        : json(null, 405);
    await running().fetchRun('old');
    expect(ids()).toEqual(['2', 'old']);
    // The year's answer says nothing about what is older, so the old run must not be taken for
    // deleted.
    server.answer = () => json([run('2', { date: day(3) })]);
    await running().fetchYear(true);
    expect(ids()).toEqual(['2', 'old']);
    expect(running().hasAllRuns).toBe(true);
  });
});
