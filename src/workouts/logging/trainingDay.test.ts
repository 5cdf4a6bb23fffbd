import { act, fireEvent, renderHook } from '@testing-library/react';

import { localDateOf } from '@/core/localDate';
import { getActiveViewerScope, resetInMemoryAccountState } from '@/core/session/viewer';
import { keyValue } from '@/native/keyValue';

import { trainingDate, useTrainingDate, useTrainingDay } from './trainingDay';

const day = useTrainingDay.getState;
const HOUR_MS = 3_600_000;

/** What a tab has stored, so many hours from now. */
const keep = (hours: number, ...workoutIds: string[]) =>
  keyValue.setItem(
    `workouts.trainingDay.${getActiveViewerScope()}`,
    JSON.stringify({ workoutIds, rest: null, changedAt: Date.now() + hours * HOUR_MS }),
  );

beforeEach(resetInMemoryAccountState);
afterEach(() => jest.useRealTimers());

test.each([
  ['comes back after a reload', [], -1, ['1', '2']],
  ['is over after a night', [], -30, []],
  ['goes on with what another tab has done since', ['1'], 1, ['1', '2']],
  ['has what was done before the device answered beside what it kept', ['1', '3'], -1, ['1', '3', '2']],
])('the training %s', async (_, trainedHere, hours, known) => {
  trainedHere.forEach(day().noteTrained);
  await keep(hours, '1', '2');
  await day().load();
  expect(day().workoutIds).toEqual(known);
});

test('who trains over midnight goes on with the same day', () => {
  const evening = new Date(2027, 0, 1, 23, 30).getTime();
  jest.useFakeTimers({ now: evening });
  day().noteTrained('1');
  jest.setSystemTime(evening + HOUR_MS);
  day().noteTrained('1');
  expect(trainingDate()).toBe('2027-01-01');
  jest.setSystemTime(evening + 8 * HOUR_MS);
  expect(trainingDate()).toBe(localDateOf(new Date()));
});

test('what was trained without a note here is over after a night, too', () => {
  const evening = new Date(2027, 0, 1, 20).getTime();
  jest.useFakeTimers({ now: evening });
  const date = renderHook(useTrainingDate).result;
  expect(date.current).toBe('2027-01-01');
  jest.setSystemTime(evening + 12 * HOUR_MS);
  act(() => void fireEvent(document, new Event('visibilitychange')));
  expect(date.current).toBe('2027-01-02');
});
