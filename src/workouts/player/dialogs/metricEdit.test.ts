/*
 * Checks how typed text becomes a metric's value within its range, and that a weight is offered
 * for editing with its second decimal.
 */
import { entryOfItem, type MetricField } from '../records';
import { createPlayer } from '../state';
import { readMetric, shownMetric } from './metricEdit';

// Null means refused: sets start at 1, reps take no fraction, and only an emptied weight counts as
// 0.
test.each<[MetricField, string, number | null]>([
  ['sets', '0', null],
  ['sets', '100', 100],
  ['reps', '8.5', null],
  ['reps', '1,200', 1200],
  ['reps', '', null],
  ['weightKg', ' 12,5 ', 12.5],
  ['weightKg', '', 0],
  ['weightKg', '1,5,0', null],
  ['restSec', '3600', 3600],
  ['restSec', '3601', null],
])('%s typed as %p is %p', (field, typed, value) => expect(readMetric(field, typed).value).toBe(value));

test('a weight opens as it is, not as the panel rounds it', () => {
  const player = createPlayer('12');
  player.getState().install([entryOfItem({ id: 7, weight_kg: 36.25, exercise: { id: 5 } }, 0)]);
  expect(shownMetric(player, '7', 'weightKg')).toBe('36.25');
});
