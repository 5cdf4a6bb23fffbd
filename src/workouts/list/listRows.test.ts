/*
 * Checks that rows are reused by identity when the list grows, with the same workout objects
 * passed both times.
 */
import { normalizeWorkout } from '../records';
import { listRows } from './listRows';

test('rows stay the same objects when the next page joins them, so that no card is drawn anew', () => {
  const workouts = ['2027-01-02', '2027-01-01', '2026-11-03', '2026-10-30'].map((day, id) =>
    normalizeWorkout({ id, title: 'Legs', created_at: `${day}T12:00:00Z` }),
  );
  const before = listRows(workouts.slice(0, 3), '2027-01-02');
  const after = listRows(workouts, '2027-01-02');
  // Three cards and three headings, since the three workouts fall into three groups.
  expect(before).toHaveLength(6);
  expect(after.slice(0, before.length).every((row, index) => row === before[index])).toBe(true);
});
