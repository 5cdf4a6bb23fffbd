/*
 * Checks how planned sets are filled in, capped and overwritten, on plain items without a store or
 * server. The functions return new items, so `squat` can serve each test unchanged.
 */
import { withTemplateSet, withValueOfAllSets } from './targets';
import { itemOf } from './testItem';

const set = (setNumber: number, reps: number, weightKg: number) => ({ setNumber, reps, weightKg });
/**
 * Sets 2 and 3 are absent, so filling them shows its source: set 1's 8 × 40, not the item's own 10
 * × 20.
 */
const squat = itemOf('squat', '1', { sets: 3, reps: 10, weightKg: 20, templateSets: [set(1, 8, 40), set(4, 6, 50)] });
const plank = itemOf('plank', '2');

// Asking for 250 stops at 100 sets, 3 + 97.
it.each([
  ['keeps the sets it can, and repeats the one before a missing one', 3, [set(1, 8, 40), set(2, 8, 40), set(3, 8, 40)]],
  ['goes on after a known set', 5, [1, 2, 3].map((n) => set(n, 8, 40)).concat(set(4, 6, 50), set(5, 6, 50))],
  [
    'has an end',
    250,
    [...[1, 2, 3].map((n) => set(n, 8, 40)), ...Array.from({ length: 97 }, (_, n) => set(n + 4, 6, 50))],
  ],
])('another number of sets %s', (_, setCount, templateSets) => {
  expect(withValueOfAllSets([squat, plank], '1', { setCount })).toEqual([
    { ...squat, sets: setCount, templateSets },
    plank,
  ]);
});

it('changes one value of all sets', () => {
  // Without a `setCount` nothing is resized, so sets 2 and 3 stay absent.
  expect(withValueOfAllSets([squat], '1', { weightKg: 62.5 })).toEqual([
    { ...squat, weightKg: 62.5, templateSets: [set(1, 8, 62.5), set(4, 6, 62.5)] },
  ]);
});

it('keeps the sets beyond the planned ones while another one is changed', () => {
  const [changed] = withTemplateSet([{ ...squat, templateSets: [] }], '1', set(5, 5, 60));
  expect(changed).toMatchObject({ sets: 3, templateSets: [...[1, 2, 3, 4].map((n) => set(n, 10, 20)), set(5, 5, 60)] });
  // `sets` is still 3 here, so set 5 survives only if `setCountOf` looks beyond it.
  const [again] = withTemplateSet([changed!], '1', set(1, 10, 22.5));
  expect(again?.templateSets).toEqual([set(1, 10, 22.5), ...changed!.templateSets.slice(1)]);
});
