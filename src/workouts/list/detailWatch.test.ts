/*
 * Feeds a detail watch with made-up states of the store and checks which workouts it asks for. The
 * calls within a test build on each other, as the watch remembers what it has asked.
 */
import { createDetailWatch, type KnownDetails } from './detailWatch';

/**
 * Only the number of items matters, so the array has a length and no contents; undefined leaves
 * the workout without an entry.
 */
const known = (
  exerciseCount: number | undefined,
  items: number | undefined,
  { isLoading = false, exercises = [] as unknown[] } = {},
): KnownDetails => ({
  workouts: [{ id: '7', title: '', exercises, exerciseCount }],
  workoutExercisesById: items === undefined ? {} : { 7: Array(items) },
  workoutLoadingById: { 7: isLoading },
});
const nothing = { missing: [], outdated: [] };

test('a workout is asked for once, and once more after a failure', () => {
  const watch = createDetailWatch();
  // A workout being loaded is passed over without being noted as asked for, so the next call still
  // asks.
  expect(watch.wanted(known(3, undefined, { isLoading: true }))).toEqual(nothing);
  expect(watch.wanted(known(3, undefined))).toEqual({ missing: ['7'], outdated: [] });
  expect(watch.wanted(known(3, undefined))).toEqual(nothing);
  watch.retry();
  expect(watch.wanted(known(3, undefined))).toEqual({ missing: ['7'], outdated: [] });
});

test('each contradiction between the list and a workout leads to one more request', () => {
  const watch = createDetailWatch();
  const outdated = { missing: [], outdated: ['7'] };
  expect(watch.wanted(known(3, 2))).toEqual(outdated);
  expect(watch.wanted(known(3, 2))).toEqual(nothing);
  expect(watch.wanted(known(4, 2))).toEqual(outdated);
  // Agreement at 2 clears the remembered dispute, and so the 4 after it counts as new although it
  // was asked about before.
  expect(watch.wanted(known(2, 2))).toEqual(nothing);
  expect(watch.wanted(known(4, 2))).toEqual(outdated);
});

test('without a number, the exercises that came with the list are counted', () => {
  const watch = createDetailWatch();
  expect(watch.wanted(known(undefined, 2, { exercises: [{}, {}] }))).toEqual(nothing);
  expect(watch.wanted(known(undefined, 2, { exercises: [{}] })).outdated).toEqual(['7']);
});
