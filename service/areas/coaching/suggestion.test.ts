import { suggestNext } from './suggestion';

const TODAY = '2027-03-31';

/** "40: 8 8 7" are three sets at 40 kg. The latest log is the last one, `daysBack` days ago. */
const log = (text: string, daysBack: number) => ({
  date: `2027-03-${String(31 - daysBack).padStart(2, '0')}`,
  sets: text.split(', ').flatMap((part) => {
    const [weightKg, reps] = part.split(': ') as [string, string];
    return reps.split(' ').map((done) => ({ weightKg: Number(weightKg), reps: Number(done) }));
  }),
});

test.each([
  // Every set as planned: more weight, in steps that fit it; without weight more repetitions.
  [['40: 8 8 8'], 3, '42.5 × 8 × 3', false],
  [['8: 12 12'], 3, '9 × 12 × 2', false],
  [['0: 10 10 10'], 3, '0 × 11 × 3', false],
  // Warm-up sets say nothing.
  [['20: 10, 60: 5 5'], 3, '62.5 × 5 × 2', false],
  // The same weight for all sets comes before a heavier one.
  [['52.5: 8, 50: 8, 55: 8'], 3, '55 × 8 × 3', false],
  // A set fell short.
  [['40: 8 8 7'], 3, '40 × 8 × 3', false],
  [['40: 8 8 7', '40: 8 8 7'], 3, '40 × 8 × 3', false],
  [['40: 8 8 7', '40: 8 7 6', '40: 8 8 7'], 3, '35 × 8 × 3', true],
  [['37.5: 8 8 7', '40: 8 7 6', '40: 8 8 7'], 3, '40 × 8 × 3', false],
  [['0: 8 7', '0: 8 7', '0: 8 7'], 3, '0 × 8 × 2', false],
  // After a break.
  [['100: 5 5 5'], 20, '102.5 × 5 × 3', false],
  [['100: 5 5 5'], 21, '90 × 5 × 3', true],
  [['0: 10 10'], 25, '0 × 11 × 2', false],
])('after %j, %i days later, it is %s', (logs, daysBack, wanted, deload) => {
  const answer = suggestNext(
    logs.map((text, index) => log(text, daysBack + logs.length - 1 - index)),
    TODAY,
  );
  const { reps, sets, weightKg } = answer.suggested!;
  expect([`${weightKg} × ${reps} × ${sets}`, answer.deload]).toEqual([wanted, deload]);
  expect(answer.rationale).toMatch(/\.$/);
});

test('nothing is suggested without a log', () => {
  expect(suggestNext([], TODAY)).toEqual({ suggested: null, deload: false, rationale: '' });
});
