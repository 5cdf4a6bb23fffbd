/*
 * Checks how the steps of a session become guide segments, and how a pace becomes treadmill
 * speeds. The quick workouts serve as whole sessions, while `step` builds single steps for the
 * edge cases.
 */
import type { RunStep } from '../plan';
import { QUICK_WORKOUTS } from '../quickWorkouts';
import { buildGuide, speedBandKmh } from './guide';

const labelsOf = (steps: readonly RunStep[]) => buildGuide(steps).map(({ label }) => label);
const stepsOf = (key: string) => QUICK_WORKOUTS.find((workout) => workout.key === key)!.steps;
/**
 * Has neither distance nor duration by default, so it gives no segment of its own until a case
 * sets one.
 */
const step = (fields: Partial<RunStep>): RunStep => ({
  kind: 'work',
  label: '3 × hard',
  durationS: null,
  distanceM: null,
  paceLoSPerKm: null,
  paceHiSPerKm: null,
  reps: null,
  restS: null,
  ...fields,
});

it('lays repetitions out with the rests between them', () => {
  const intervals = buildGuide(stepsOf('intervals'));
  // Warm-up, 6 repetitions, the 5 rests between them and cool-down: 1 + 6 + 5 + 1 = 13.
  expect(intervals).toHaveLength(13);
  expect(intervals.slice(0, 3)).toMatchObject([
    { label: '10 min easy warm-up', kind: 'time', target: 600, hard: false },
    { label: 'Rep 1 of 6 — 800 m', kind: 'distance', target: 800, hard: true },
    { label: 'Recovery', kind: 'time', target: 90, hard: false },
  ]);
  expect(intervals.slice(-2).map(({ label }) => label)).toEqual(['Rep 6 of 6 — 800 m', '5 min easy cool-down']);
  expect(labelsOf(stepsOf('hills'))[1]).toBe('Rep 1 of 8 — 45 s hard uphill');
});

it.each<[string, Partial<RunStep>, string[]]>([
  ['one repetition has no rest', { reps: 1, restS: 60, distanceM: 400 }, ['3 × hard']],
  ['nothing to measure leaves the rests', { reps: 3, restS: 60 }, ['Recovery', 'Recovery']],
  ['no repetition is no segment', { reps: 0, distanceM: 400 }, []],
  ['zero isn’t a distance', { reps: 2, distanceM: 0, durationS: 30 }, ['Rep 1 of 2 — hard', 'Rep 2 of 2 — hard']],
])('%s', (_, fields, labels) => expect(labelsOf([step(fields)])).toEqual(labels));

it('gives a treadmill the slower speed first', () => {
  // 36000 / 345 rounds to 104, so 10.4 km/h; 36000 / 330 rounds to 109, so 10.9.
  expect(speedBandKmh(330, 345)).toEqual([10.4, 10.9]);
  expect(speedBandKmh(330, null)).toBeNull();
  // A pace of zero counts as missing; dividing by it would give Infinity.
  expect(speedBandKmh(0, 345)).toBeNull();
});
