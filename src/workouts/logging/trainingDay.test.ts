import { getActiveViewerScope, resetInMemoryAccountState } from '@/core/viewer';
import { keyValue } from '@/native/keyValue';

import { useTrainingDay } from './trainingDay';

const day = useTrainingDay.getState;
const HOUR_MS = 3_600_000;

/** What a tab has stored, so many hours from now. */
const keep = (hours: number, ...ticked: number[]) =>
  keyValue.setItem(
    `workouts.trainingDay.${getActiveViewerScope()}`,
    JSON.stringify({ completedSets: { 7: ticked }, rest: null, changedAt: Date.now() + hours * HOUR_MS }),
  );

beforeEach(resetInMemoryAccountState);

test.each([
  ['comes back after a reload', [], -1, [1, 2]],
  ['is over after a night', [], -30, undefined],
  ['goes on with what another tab has ticked off since', [1], 1, [1, 2]],
  ['is not taken back by what was stored before', [1], -1, [1]],
])('the training %s', async (_, tickedHere, hours, shown) => {
  if (tickedHere.length > 0) day().setCompleted('7', tickedHere);
  await keep(hours, 1, 2);
  await day().load();
  expect(day().completedSets['7']).toEqual(shown);
});
