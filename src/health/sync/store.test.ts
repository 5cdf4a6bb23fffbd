/*
 * Drives the health store through its actions, with a played phone on one side and a fake server
 * on the other, and checks its state and what was sent. Each test starts over and, where it needs
 * access, switches the sync on by pressing a button in the dialog. `sentRequests` keeps growing
 * within a test, so it is emptied before a second sync is counted.
 */
import { addDaysIso, localToday } from '@/core/localDate';
import { setActiveViewerScope, resetInMemoryAccountState } from '@/core/session/viewer';
import { sentRequests, server } from '@/native/http/fake';
import type { HttpRequest } from '@/native/http/types';
import { useDialogStore } from '@/shell/dialog/appAlert';
import { json, noAnswer, settle } from '@/testing/answers';
import { playPhone } from '@/testing/playPhone';
import { startOver } from '@/testing/startOver';

import { useHealthStore } from './store';

const state = () => useHealthStore.getState();

/**
 * Clears the memory before the next account is named, as a change of account does without a
 * restart of the app.
 */
function changeViewer(id: number): void {
  resetInMemoryAccountState();
  setActiveViewerScope(id);
}

const dayBefore = (days: number) => addDaysIso(localToday(), -days);
/**
 * Half an hour from seven in the morning, local time. The index keeps the ids apart.
 */
const run = (days: number, index = 0) => {
  const startTime = new Date(`${dayBefore(days)}T07:00:00`);
  const endTime = new Date(startTime.getTime() + 30 * 60_000);
  const span = { startTime: startTime.toISOString(), endTime: endTime.toISOString() };
  return { ...span, exerciseType: 56, metadata: { id: `run-${days}-${index}` } };
};
/**
 * The ages lie on both sides of the 30 days that are free to read. The odd decimals show the
 * rounding: 5000.4 m become 5000, and 72.46 kg become 72.5. The sleep ends when yesterday's run
 * begins, so it started the evening before and has to be filed under the day of waking, with 480
 * minutes.
 */
const records = {
  ExerciseSession: [run(1), run(40), run(200)],
  Distance: [run(1), run(40), run(200)].map((one) => ({ ...one, distance: { inMeters: 5000.4 } })),
  Weight: [{ time: new Date(`${dayBefore(1)}T06:00:00`).toISOString(), weight: { inKilograms: 72.46 } }],
  SleepSession: [
    { startTime: new Date(Date.parse(run(1).startTime) - 8 * 3_600_000).toISOString(), endTime: run(1).startTime },
  ],
};

/**
 * One parsed body for each request, so the size of the batches can be seen; `runsSent` joins them.
 */
const sentTo = (path: string) =>
  sentRequests.filter(({ url }) => url.endsWith(path)).map(({ body }) => JSON.parse(body as string));
const runsSent = () => sentTo('/running/runs/import/').flatMap(({ runs }) => runs);
const isTo = (path: string) => (request: HttpRequest) => request.url.endsWith(path);

/** As a person does it: the platform asks, and they allow it. */
async function switchOn(): Promise<void> {
  // Not awaited yet: it waits for the dialog's answer, which is given only two lines below.
  const switching = state().setEnabled(true);
  await settle();
  useDialogStore.getState().config!.buttons[1]!.onPress!();
  await switching;
}

beforeEach(() => startOver());

it('has no platform where nobody answers', async () => {
  // Not the app of the other tests, which may have seen one.
  await jest.isolateModulesAsync(async () => {
    // The isolated modules have a fake server of their own. Setting the one imported above would
    // not reach them.
    (await import('@/native/http/fake')).server.answer = noAnswer;
    const { getState } = (await import('./store')).useHealthStore;
    await getState().load();
    expect(getState()).toMatchObject({ availability: 'unsupported', available: false, enabled: false });
  });
});

it('brings the whole history at first, then the last month', async () => {
  // Says the same to each import of runs, however many were sent: three created and one record.
  playPhone({ records, answer: (request) => json(isTo('/runs/import/')(request) ? { created: 3, newPrs: [{}] } : {}) });
  await state().load();
  await switchOn();
  // The oldest comes first although the platform is read from the newest, since removing
  // duplicates sorts by start.
  expect(runsSent().map(({ external_id }) => external_id)).toEqual(['run-200-0', 'run-40-0', 'run-1-0']);
  // No steps were played and it is an outdoor run, so those optional fields are missing
  // altogether, while the heart rate is null.
  expect(runsSent()[2]).toEqual({
    external_id: 'run-1-0',
    date: dayBefore(1),
    distance_m: 5000,
    duration_s: 1800,
    avg_hr: null,
    elevation_gain_m: 0,
    notes: 'Synced from watch (Health Connect)',
  });
  expect(sentTo('/weight/import/')).toEqual([{ weights: [{ date: dayBefore(1), weight_kg: 72.5 }] }]);
  expect(sentTo('/wellness/import/')).toEqual([
    { days: [{ date: dayBefore(1), hrv_rmssd_ms: null, resting_hr: null, sleep_minutes: 480 }] },
  ]);
  // The record isn't mentioned, because a sync of the whole history leaves records out of its
  // text.
  expect(state()).toMatchObject({ historyImported: true, lastResult: 'Imported 3 runs from your history' });

  sentRequests.length = 0;
  // So soon after the last sync, a plain call sends nothing; the one with `true` goes ahead.
  await state().syncNow();
  expect(sentRequests).toEqual([]);
  await state().syncNow(true);
  // The runs of 40 and 200 days ago are outside the last month.
  expect(runsSent()).toHaveLength(1);
  // The count comes from the server's fixed answer and not from the one run that was sent.
  expect(state().lastResult).toBe('Imported 3 new runs · 1 new PR!');
});

it('sends many runs in parts, and says why the server refuses them', async () => {
  const many = Array.from({ length: 250 }, (_, index) => run(index + 1, index));
  const distances = many.map((one) => ({ ...one, distance: { inMeters: 5000 } }));
  // Counts the request being answered too: 200 after the first batch pass, 250 after the second
  // are refused.
  const answer = () => (runsSent().length > 200 ? json({ detail: 'Too many runs.' }, 400) : json({ created: 200 }));
  playPhone({ records: { ExerciseSession: many, Distance: distances }, answer });
  await switchOn();
  expect(sentTo('/running/runs/import/').map(({ runs }) => runs.length)).toEqual([200, 50]);
  // The first 200 were accepted, but a sync that fails midway doesn't count as one.
  expect(state()).toMatchObject({ lastResult: 'Sync failed: Too many runs.', lastSyncAt: null, syncing: false });
});

it('asks for the whole history again when its nights could not be brought', async () => {
  let isBroken = true;
  const answer = (request: HttpRequest) => json({}, isBroken && isTo('/wellness/import/')(request) ? 500 : 200);
  playPhone({ records, answer });
  await switchOn();
  // Failed nights don't turn the result into a failure. The text speaks of runs only, and the
  // server reported none as created.
  expect(state()).toMatchObject({ historyImported: false, lastResult: 'Already up to date' });
  isBroken = false;
  sentRequests.length = 0;
  await state().syncNow(true);
  // All three again, including the one of 200 days ago, so the long span was read a second time.
  expect(runsSent()).toHaveLength(3);
  expect(state().historyImported).toBe(true);
});

it('has the whole history where nights show it, since a phone may not tell what was allowed', async () => {
  const night = (days: number) => ({ startTime: run(days).startTime, endTime: run(days).endTime });
  playPhone({ records: { SleepSession: [night(20)] } });
  await switchOn();
  expect(state().historyImported).toBe(false);
  // A night of 60 days ago can't be seen without access to the history; one of 20 days ago proves
  // nothing.
  playPhone({ records: { SleepSession: [night(20), night(60)] } });
  await state().syncNow(true);
  expect(state().historyImported).toBe(true);
});

it('gives nothing of it to the next account on the phone, and finds its own again', async () => {
  playPhone({ records });
  await switchOn();
  changeViewer(2);
  sentRequests.length = 0;
  await state().load();
  await state().syncNow(true);
  expect(state()).toMatchObject({ available: true, enabled: false, historyImported: false, lastSyncAt: null });
  // Loading may ask the server for something, so only what would write to the account is counted.
  expect(sentRequests.filter(({ method }) => method === 'POST')).toEqual([]);

  changeViewer(1);
  await state().load();
  // The first account's settings were kept apart from the second's and come back on loading.
  expect(state()).toMatchObject({ enabled: true, historyImported: true, lastSyncAt: expect.any(String) });
});

it('stops a running sync when somebody else signs in', async () => {
  let answerRuns = () => {};
  // Holds back the server's answers until `answerRuns` is called, which keeps the sync in the
  // middle of its import.
  const held = new Promise<void>((resolve) => (answerRuns = resolve));
  playPhone({ records, answer: async () => held.then(() => json({ created: 3 })) });
  const switching = switchOn();
  // The account may change only once the runs are on their way, or nothing would be running yet.
  while (runsSent().length === 0) await settle();
  changeViewer(2);
  // The late answer arrives under the second account and must neither continue the sync nor write
  // into its state.
  answerRuns();
  await switching;
  expect(sentTo('/weight/import/')).toEqual([]);
  expect(sentTo('/wellness/import/')).toEqual([]);
  expect(state()).toMatchObject({ enabled: false, lastResult: null, lastSyncAt: null });
  // Loads once more to see that nothing was stored for the second account either.
  await state().load();
  expect(state().enabled).toBe(false);
});

it('stays off when the person refuses, also while screens load it', async () => {
  playPhone({ granted: [] });
  const switching = state().setEnabled(true);
  await settle();
  // Loading while the dialog is open must not end the pending question.
  await state().load();
  expect(state()).toMatchObject({ pendingConnect: true, available: true });
  useDialogStore.getState().config!.buttons[0]!.onPress!();
  await switching;
  expect(state()).toMatchObject({ pendingConnect: false, enabled: false, lastResult: 'Permission not granted' });
});

it('stays off that is switched off while a slow phone still looks it up', async () => {
  playPhone({ records });
  await state().load();
  await switchOn();
  // Deliberately not awaited, so that switching off happens while the lookup is under way. Its
  // later result must not switch the sync on again.
  const loading = state().load();
  await Promise.all([state().setEnabled(false), loading]);
  expect(state().enabled).toBe(false);
});

it('takes two returns without access for a refusal', async () => {
  playPhone({ granted: [] });
  const switching = state().setEnabled(true);
  // The dialog stays unanswered. A check follows each return by 400 ms, so waiting 450 ms lets the
  // first one fail before the second return; two failed checks are taken as a no.
  for (const delay of [0, 450]) {
    await settle(delay);
    document.dispatchEvent(new Event('visibilitychange'));
  }
  await switching;
  expect(state()).toMatchObject({ pendingConnect: false, enabled: false });
});

it('shows no steps of yesterday as those of today', async () => {
  // An hour before midnight. `setTimeout` stays real, since waiting for the store depends on it.
  jest.useFakeTimers({ now: new Date(2027, 0, 4, 23), doNotFake: ['setTimeout', 'nextTick', 'queueMicrotask'] });
  const at = (hour: number) => new Date(2027, 0, 4, hour).toISOString();
  const phone = { records: { Steps: [{ startTime: at(8), endTime: at(9), count: 4200, metadata: { id: 'walk' } }] } };
  playPhone(phone);
  await switchOn();
  expect(state().todaySteps).toBe(4200);

  server.answer = noAnswer;
  // A read that fails on the same day keeps the number already known.
  await state().refreshSteps();
  expect(state().todaySteps).toBe(4200);
  // After midnight that number belongs to yesterday, so another failed read has to clear it.
  jest.setSystemTime(new Date(2027, 0, 5, 7));
  await state().refreshSteps();
  expect(state().todaySteps).toBeNull();
  jest.useRealTimers();
});
