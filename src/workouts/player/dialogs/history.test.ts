/*
 * Checks how an answer of the server becomes the lines of a history card: it is normalized first,
 * then written as a day line, a line per set and a total. Rows with missing values show the
 * fallbacks.
 */
import { historyDay, historyLines, normalizeHistoryItem } from './history';

// In the first row 2 sets of 8 × 22.5 kg make the volume of 360. Without template sets there are
// no set lines, and the total is written from the single values, with 0 for missing ones.
it.each([
  [
    'decimals as texts',
    {
      workoutUpdatedAt: '2026-03-05T10:00:00Z',
      templateSets: [1, 2].map((setNumber) => ({ setNumber, reps: 8, weightKg: '22.5' })),
      ...{ setCount: 2, maxWeightKg: '22.5', totalVolumeKg: 360 },
    },
    ['Mar 5, 2026 · Workout', ...['Set 1: 8 × 22.5 kg', 'Set 2: 8 × 22.5 kg'], '2 sets · 22.5 kg max · 360 kg volume'],
  ],
  [
    'from before sets had values of their own',
    { workoutUpdatedAt: null, workoutCreatedAt: '2026-03-04', templateSets: [], sets: 3, reps: 10, weightKg: 20 },
    ['Mar 4, 2026 · Workout', 'Sets: 3 · Reps: 10 · 20 kg'],
  ],
  ['hardly anything', {}, ['Workout', 'Sets: 0 · Reps: 0 · 0 kg']],
])('writes %s', (_, answer, lines) => {
  // A fixed clock keeps the expected days independent of when the test runs.
  jest.useFakeTimers({ now: new Date('2027-01-02T12:00:00') });
  const item = normalizeHistoryItem(answer);
  const { sets, total } = historyLines(item);
  expect([historyDay(item), ...sets, total]).toEqual(lines);
});
