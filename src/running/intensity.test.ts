/*
 * Checks how workout steps become chart segments: first on the real quick workouts as a whole,
 * then on single steps built from a blank one, for the time estimate and the placing of rests.
 */
import { estimateSeconds, toSegments } from './intensity';
import type { RunStep } from './plan';
import { QUICK_WORKOUTS } from './quickWorkouts';

const bare: RunStep = {
  kind: 'warmup',
  label: '',
  durationS: null,
  distanceM: null,
  paceLoSPerKm: null,
  paceHiSPerKm: null,
  reps: null,
  restS: null,
};

it('knows how long each quick workout takes, with the rests between its repetitions', () => {
  const table = QUICK_WORKOUTS.map((workout) => {
    const segments = toSegments(workout);
    return [workout.key, segments.length, segments.reduce((sum, { seconds }) => sum + seconds, 0) / 60];
  });
  // Key, segment count and minutes; rests count as segments too. A workout without steps yields
  // none, hence the zeros.
  expect(table).toEqual([
    ['easy', 0, 0],
    ['tempo', 3, 35],
    ['intervals', 13, expect.closeTo(44.9)],
    ['hills', 17, 36.5],
    ['long', 0, 0],
    ['race_pace', 3, 30],
    ['tt5k', 3, expect.closeTo(38.33)],
  ]);
});

it('estimates a step from what it says', () => {
  expect(estimateSeconds({ ...bare, distanceM: 1000 }, false)).toBeCloseTo(360);
  expect(estimateSeconds({ ...bare, durationS: 45, distanceM: 1000 }, true)).toBe(45);
  // Neither duration nor distance: the fallback is ten minutes.
  expect(estimateSeconds(bare, true)).toBe(600);
});

it('rests only between repetitions of work', () => {
  const once = { ...bare, kind: 'work', reps: 1, restS: 60 } as const;
  const jog = { ...bare, kind: 'recover', reps: 3, restS: 60 } as const;
  const segments = toSegments({ runType: 'easy', steps: [once, jog, { ...once, reps: 2, restS: 0 }] });
  // One repetition gets no rest, the recovery step ignores its three, and a rest of 0 adds nothing
  // between the last two.
  expect(segments.map(({ intensity }) => intensity)).toEqual([0.55, 0.3, 0.55, 0.55]);
});
