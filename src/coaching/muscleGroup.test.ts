/*
 * Checks that muscleGroupIn cuts at the first full stop or line break.
 */
import { muscleGroupIn } from './muscleGroup';

test.each([
  ['Legs', 'Legs'],
  ['Legs. Three seconds down, one second up.', 'Legs'],
  ['Full body\nSlowly', 'Full body'],
  ['', ''],
])('of “%s” a list shows “%s”', (text, shown) => expect(muscleGroupIn(text)).toBe(shown));
