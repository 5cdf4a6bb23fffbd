/*
 * Checks the two title functions on plain objects: which text a card shows when its own title is
 * missing or a mere number, and which number the next workout gets.
 */
import { inferredWorkoutTitle, nextWorkoutTitle } from './titles';

const exercises = (...names: string[]) => names.map((name) => ({ name, muscleGroup: null }));

// With bench press, pull up, plank and crunch, half is 2 while push and pull count 1 each. No
// group reaches 2, but together they do: "Upper Body".
test.each([
  ['Workout 4', ['Squat', 'Lunge', 'Bench press'], 'Lower Body'],
  ['workout  4', ['Bench press', 'Dips', 'Rows'], 'Push Day'],
  ['Workout 4', ['Pull up', 'Barbell row', 'Plank'], 'Pull Day'],
  ['Workout 4', ['Bench press', 'Pull up'], 'Push Day'],
  ['Workout 4', ['Bench press', 'Pull up', 'Plank', 'Crunch'], 'Upper Body'],
  ['Workout 4', ['Plank', 'Crunch', 'Squat'], 'Strength Workout'],
  ['Workout 4', [], 'Workout 4'],
  ['  ', [], 'Strength Workout'],
  ['', ['Squat'], 'Lower Body'],
  [' Leg Day A ', ['Bench press'], 'Leg Day A'],
  ['Workout 4 copy', ['Squat'], 'Workout 4 copy'],
])('"%s" with %j shows as "%s"', (title, names, shown) => {
  expect(inferredWorkoutTitle({ title }, exercises(...names))).toBe(shown);
});

test('a muscle group counts like a name', () => {
  const items = [{ name: 'Machine', muscleGroup: 'Hamstrings' }];
  expect(inferredWorkoutTitle({ title: '' }, items)).toBe('Lower Body');
});

// "Workout 3 " isn't trimmed, so its trailing blank keeps it from counting.
test.each([
  [[], 'Workout 1'],
  [['Legs', 'My Workout 7', 'Workout 3 '], 'Workout 1'],
  [['Workout 2', 'workout   9', 'Workout 10 copy'], 'Workout 10'],
])('after %j comes "%s"', (titles, next) => {
  expect(nextWorkoutTitle(titles.map((title) => ({ title })))).toBe(next);
});
