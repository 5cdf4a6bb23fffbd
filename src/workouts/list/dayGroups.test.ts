/*
 * Checks into which of three groups a workout falls for a given day, and in what order groups and
 * workouts come out. The day is passed in, so the results don't depend on the date of the run.
 */
import type { Workout } from '../records';
import { groupWorkouts } from './dayGroups';

const at = (createdAt: string | undefined, id = String(createdAt)): Workout => ({
  id,
  title: '',
  exercises: [],
  createdAt,
});
/** By the phone's clock. */
const local = (year: number, month: number, day: number, hour = 12) =>
  new Date(year, month - 1, day, hour, 59).toISOString();

// "This week" begins six days back: from 10 March that is the 4th, so the 3rd is "Earlier". It has
// no upper end, which is why the 11th is in it too.
test.each([
  [local(2024, 3, 10, 0), 'Today'],
  [local(2024, 3, 10, 23), 'Today'],
  [local(2024, 3, 9, 23), 'This week'],
  [local(2024, 3, 4, 0), 'This week'],
  [local(2024, 3, 11), 'This week'],
  [local(2024, 3, 3, 23), 'Earlier'],
  [undefined, 'Earlier'],
  ['soon', 'Earlier'],
])('on 10 March, %s is in "%s"', (createdAt, title) => {
  expect(groupWorkouts([at(createdAt)], '2024-03-10').map((section) => section.title)).toEqual([title]);
});

test('the groups come in the order of their days, the workouts in that of the list', () => {
  const old = at(local(2023, 5, 1));
  const sections = groupWorkouts([old, at(local(2024, 3, 10), 'b'), at(local(2024, 3, 10), 'a')], '2024-03-10');
  expect(sections.map(({ title, data }) => [title, ...data.map(({ id }) => id)])).toEqual([
    ['Today', 'b', 'a'],
    ['Earlier', old.id],
  ]);
});
