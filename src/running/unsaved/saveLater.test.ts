/*
 * Saves runs through the queue against a fake server and checks what the running store shows while
 * a run waits, once it is deleted and once it has arrived. Each test starts with a plan already
 * fetched and a server that has stopped answering, so a saved run stays in the queue. To let it
 * arrive, a test starts the automatic flush, swaps the server's answer and stops the flush at the
 * end.
 */
import { addDaysIso, localToday } from '@/core/localDate';
import { flushOutbox, startOutboxAutoFlush } from '@/core/queue/store';
import { server } from '@/native/http/fake';
import { json, noAnswer, settle } from '@/testing/answers';
import { startOver } from '@/testing/startOver';

import { useRunningStore } from '../store';
import { saveFormLater } from './saveLater';

const today = localToday();
const plan = {
  week: { weekStart: today, completionPct: 0, schedule: [{ day: today, runType: 'easy', distanceKm: 8 }] },
};
const session = () => useRunningStore.getState().planWeek?.schedule[0];
const run = { date: today, duration_s: 2400, run_type: 'easy' as const };

beforeEach(async () => {
  startOver();
  server.answer = () => json(plan);
  await useRunningStore.getState().fetchPlan();
  server.answer = noAnswer;
});

// A session is done from 80 % of its distance, here 6.4 of 8 km: 6.5 km is enough, 3 km is not.
// The pace is 2400 s / 6.5 km = 369.2, rounded to 369. A walk leaves the plan as it is, however
// long.
it.each([
  ['done', { distance_m: 6500 }, { completed: true, partial: false, actual: { distanceKm: 6.5, paceSPerKm: 369 } }],
  ['begun', { distance_m: 3000 }, { completed: false, partial: true }],
  ['still to come, after a walk', { distance_m: 8000, run_type: 'walk' as const }, { completed: false, actual: null }],
])("shows today's session as %s while the run waits, and as before without it", async (_, figures, shown) => {
  await saveFormLater({ ...run, ...figures });
  await settle();
  expect(session()).toMatchObject(shown);

  const { deleteRun, runs } = useRunningStore.getState();
  await deleteRun(runs[0]!.id);
  expect(session()).toMatchObject({ completed: false, actual: null });
});

it("doesn't offer the session again between the run's arrival and the next plan", async () => {
  const stop = startOutboxAutoFlush();
  await saveFormLater({ ...run, distance_m: 8000 });
  await settle();
  // The run lists its own figures as tried, so `sendRun` looks for it before posting. The empty
  // list holds no match, and the POST follows.
  server.answer = ({ method }) => (method === 'POST' ? json({ ...run, id: 'r', distance_m: 8000 }) : json([]));
  await settle(1100);
  await flushOutbox();
  await settle();
  expect(useRunningStore.getState().runs).toMatchObject([{ id: 'r' }]);
  expect(session()).toMatchObject({ completed: true });
  stop();
});

/**
 * `getDay` gives 0 for Sunday, so this goes back 0 days on a Monday, 2 on a Wednesday and 6 on a
 * Sunday.
 */
const monday = addDaysIso(today, -((new Date().getDay() + 6) % 7));
const weekBefore = { weekStart: addDaysIso(monday, -7), distanceKm: 20 };
const summary = {
  weeklyVolume: [weekBefore],
  records: { longestKm: 7 },
  streak: { currentWeeks: 2, longestWeeks: 2 },
  yearKm: 20,
  typeSplit: { easy: 20 },
};

it('counts the run in the statistics while it waits, once when it has arrived, and not without it', async () => {
  const { fetchSummary, fetchShoes } = useRunningStore.getState();
  server.answer = ({ url }) => json(url.includes('shoes') ? [{ id: 's', totalKm: 100 }] : summary);
  await Promise.all([fetchSummary(), fetchShoes()]);
  const before = useRunningStore.getState().summary;
  server.answer = noAnswer;
  const isCounted = () => {
    expect(useRunningStore.getState().summary).toMatchObject({
      weeklyVolume: [weekBefore, { weekStart: monday, distanceKm: 8 }],
      records: { longestKm: 8 },
      streak: { currentWeeks: 3, longestWeeks: 3 },
      yearKm: 28,
      typeSplit: { easy: 28 },
    });
    // The run covers 8 of 8 planned kilometres, which lifts the completion from 0 to 100.
    expect(useRunningStore.getState()).toMatchObject({ planWeek: { completionPct: 100 }, shoes: [{ total_km: 108 }] });
  };
  await saveFormLater({ ...run, distance_m: 8000, shoe: 's' });
  isCounted();
  await useRunningStore.getState().deleteRun(useRunningStore.getState().runs[0]!.id);
  expect(useRunningStore.getState().summary).toEqual(before);

  const stop = startOutboxAutoFlush();
  // The answer names no shoe, yet its 108 km must stay: `reconcile` counts from the request.
  server.answer = ({ method }) => (method === 'POST' ? json({ ...run, id: 'r', distance_m: 8000 }) : json([]));
  await saveFormLater({ ...run, distance_m: 8000, shoe: 's' });
  await settle();
  expect(useRunningStore.getState().runs).toMatchObject([{ id: 'r' }]);
  isCounted();
  stop();
});
