/*
 * Checks both directions of the conversion between stored targets and field texts.
 */
import { normalizeGoal } from '../goalRecords';
import { limitTexts, macroTexts, readTargets } from './targets';

test('shows the targets whole, and a limit of 0 as none', () => {
  const goal = normalizeGoal({ calories: 2162.5, proteinG: 144.4, fiberGoalG: 30.5 });
  expect(macroTexts(goal)).toEqual({ calories: '2163', protein_g: '144', carbs_g: '0', fat_g: '0' });
  expect(limitTexts(goal)).toEqual({ fiber_goal_g: '30.5', sugar_cap_g: '', sodium_cap_mg: '' });
});

// The comma groups thousands in "2,000" but marks the decimals in "70,5". One unreadable field
// makes the whole result null, even beside a good one.
test.each([
  [
    { calories: ' 2000 ', fat_g: '' },
    { calories: 2000, fat_g: 0 },
  ],
  [
    { calories: '2,000', fat_g: '70,5' },
    { calories: 2000, fat_g: 70.5 },
  ],
  [{ calories: '2000', fat_g: 'some' }, null],
])('reads %j', (texts, numbers) => expect(readTargets(texts)).toEqual(numbers));
