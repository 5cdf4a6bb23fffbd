import { targetsPayload, withTargets, withTemplateSet } from './targets';
import { itemOf } from './testItem';

const set = (setNumber: number, reps: number, weightKg: number) => ({ setNumber, reps, weightKg });
const squat = itemOf('squat', '1', { sets: 3, reps: 10, weightKg: 20, templateSets: [set(1, 8, 40), set(4, 6, 50)] });
const plank = itemOf('plank', '2');

describe('the number of sets', () => {
  it.each([
    [
      'keeps the sets it can, and repeats the one before a missing one',
      3,
      [set(1, 8, 40), set(2, 8, 40), set(3, 8, 40)],
    ],
    ['goes on after a known set', 5, [1, 2, 3].map((n) => set(n, 8, 40)).concat(set(4, 6, 50), set(5, 6, 50))],
    ['can be none', 0, []],
  ])('%s', (_, sets, templateSets) => {
    expect(withTargets([squat, plank], '1', { sets })).toEqual([{ ...squat, sets: sets || null, templateSets }, plank]);
  });

  it('has an end, and starts from the values that are set with it', () => {
    const [, changed] = withTargets([squat, plank], '2', { sets: 250, reps: 12 });
    expect(changed?.templateSets).toHaveLength(100);
    expect(changed?.templateSets[99]).toEqual(set(100, 12, 0));
  });
});

it('changes only the given targets, a null being one', () => {
  const targets = { reps: null, weightKg: 62.5, restSec: undefined };
  expect(withTargets([squat], '1', targets)).toEqual([{ ...squat, reps: null, weightKg: 62.5 }]);
  expect(JSON.stringify(targetsPayload(targets))).toBe('{"reps":0,"weight_kg":62.5}');
});

it('adds a set beyond the planned ones, which stays when another one is changed', () => {
  const added = withTemplateSet([{ ...squat, templateSets: [] }], '1', set(5, 5, 60));
  expect(added).toMatchObject([{ sets: 5, templateSets: [...[1, 2, 3, 4].map((n) => set(n, 10, 20)), set(5, 5, 60)] }]);
  const [changed] = withTemplateSet(added, '1', set(1, 10, 22.5));
  expect(changed?.templateSets).toEqual([set(1, 10, 22.5), ...added[0]!.templateSets.slice(1)]);
  // As earlier versions and servers have it, where only the sets themselves tell of the added one.
  expect(withTemplateSet([{ ...changed!, sets: 3 }], '1', set(1, 8, 20))[0]?.templateSets).toHaveLength(5);
});
