/** @jest-environment node */
import { normalizeRun } from '@/running/records';
import { useDialogStore } from '@/shell/dialog/appAlert';
import { settle } from '@/testing/answers';
import { useService } from '@/testing/useService';

import { fetchRouteForRun } from './route';
import { useHealthStore } from './store';

// Subscribing does nothing here, so only the person's answer settles the question for access, not
// a return to the app.
jest.mock('@/native/lifecycle', () => ({ lifecycle: { subscribe: () => () => {} } }));

// Before the watch has seen this morning's walk, there would be nothing new.
jest.useFakeTimers({
  now: new Date(2026, 4, 12, 12),
  doNotFake: ['setTimeout', 'setImmediate', 'nextTick', 'queueMicrotask'],
});
const { askAs } = useService('ana');

it("brings the demo watch's new run and its way, and nothing twice", async () => {
  jest.spyOn(console, 'log').mockImplementation(() => {});
  const ask = await askAs('ana');
  // Taken before and after the sync, to compare what the account holds.
  const look = async () => ({
    runs: (await ask('GET /api/running/runs/')).body as unknown as { source: string }[],
    nights: ((await ask('GET /api/wellness/history/?days=60')).body as { days: object[] }).days,
  });
  const before = await look();
  expect(before.nights.length).toBeGreaterThan(50);

  const asked = useDialogStore.getState().serial;
  const switching = useHealthStore.getState().setEnabled(true);
  // The dialog opens some turns after the switch. Pressing earlier would find no button, or that
  // of an older dialog.
  while (useDialogStore.getState().serial === asked) await settle();
  // The second button allows.
  useDialogStore.getState().config!.buttons[1]!.onPress!();
  await switching;
  expect(useHealthStore.getState()).toMatchObject({
    historyImported: true,
    lastResult: 'Imported 1 run from your history',
    todaySteps: expect.any(Number),
  });

  const { runs, nights } = await look();
  // The nights that the watch brings must leave those the account already has unchanged.
  expect(nights).toEqual(before.nights);
  // The whole history is read, yet just one run is added, so the known ones weren't doubled.
  expect(runs).toHaveLength(before.runs.length + 1);
  const walk = normalizeRun(runs.find(({ source }) => source === 'health'));
  const { route, splits } = await fetchRouteForRun(walk.externalId, walk.date, walk.distance_m, walk.duration_s);
  expect(route.length).toBeGreaterThan(10);
  // One split for each full kilometre: 3400 m would give 3.
  expect(splits).toHaveLength(Math.floor(walk.distance_m / 1000));
});
