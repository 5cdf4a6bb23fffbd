/** @jest-environment node */
import { addDays, weekdayOf } from '../../clock';
import { randomFrom } from '../../random';
import { estimateBurn, KCAL_PER_KG } from './burn';

const TODAY = '2027-03-10';

interface Life {
  burn: number;
  eats: number;
  /** For how long they have written down what they eat. */
  days?: number;
  /** How many days ago they began to eat so. Before, they ate what they burn. */
  begunAgo?: number;
  /** With the carbs that they leave out since then goes water. */
  waterKg?: number;
  /** Days without diary and scale, on which they eat more and store water. */
  away?: { from: number; to: number };
  /** The weekdays on which they fast, by how many days ago it is. */
  fastsOn?(ago: number): number[];
}

/** Eats as people do, weighs themselves on a scale that shows water as well, and forgets to write down every tenth day. */
function live(life: Life, seed: number) {
  const { burn, eats, days = 56, begunAgo, waterKg = 0, away, fastsOn = () => [] } = life;
  const random = randomFrom(seed);
  const around = (middle: number, spread: number) => middle + spread * (random() + random() + random() - 1.5);
  const eaten = [];
  const weights = [];
  let bodyKg = 82;
  let water = 0;
  for (let ago = days; ago > 0; ago--) {
    const date = addDays(TODAY, -ago);
    const isAway = away !== undefined && ago <= away.from && ago > away.to;
    const isBefore = begunAgo !== undefined && ago > begunAgo;
    const isFast = fastsOn(ago).includes(weekdayOf(date));
    if (!isAway && random() > 0.15) weights.push({ date, weightKg: around(bodyKg + water, 0.9) });
    const planned = isFast ? 550 : around(isBefore ? burn : eats, 500);
    const calories = isAway ? burn + 800 : planned;
    if (!isAway && random() > 0.1) eaten.push({ date, isFast, calories: random() > 0.05 ? calories : calories / 4 });
    bodyKg += (calories - burn) / KCAL_PER_KG;
    water += ((isAway ? 1.5 : isBefore ? 0 : -waterKg) - water) / 3;
  }
  return { eaten, weights, beginnings: begunAgo === undefined ? [] : [addDays(TODAY, -begunAgo)] };
}

const DIET = { burn: 2700, eats: 2150 };

test.each<[string, Life]>([
  ['loses', DIET],
  ['gains', { burn: 2150, eats: 2400 }],
  ['fasts twice a week', { burn: 2500, eats: 2500, fastsOn: () => [1, 3] }],
  ['began a diet three weeks ago, and lost water', { ...DIET, days: 21, begunAgo: 21, waterKg: 1.5 }],
  ['began with keto five weeks ago', { ...DIET, days: 35, begunAgo: 35, waterKg: 3 }],
  ['had written down weeks before the diet', { ...DIET, begunAgo: 28, waterKg: 1.5 }],
  ['was away for ten days', { ...DIET, away: { from: 20, to: 10 } }],
  ['was away over a long weekend', { ...DIET, away: { from: 17, to: 13 } }],
  ['has given up fasting', { ...DIET, fastsOn: (ago) => (ago > 14 ? [0, 3] : []) }],
  ['fasts on other days now', { ...DIET, fastsOn: (ago) => (ago > 14 ? [0, 3] : [1, 4]) }],
])('what somebody burns who %s', (_, life) => {
  const seeds = Array.from({ length: 20 }, (__, index) => index + 1);
  const off = seeds.map((seed) => estimateBurn({ formula: life.burn, ...live(life, seed) }, TODAY)!.tdee - life.burn);
  expect(Math.abs(off.reduce((sum, one) => sum + one) / off.length)).toBeLessThan(60);
  expect(Math.max(...off.map(Math.abs))).toBeLessThan(200);
});

test('eight weeks correct a wrong formula', () => {
  const { tdee, tdeeConfidence } = estimateBurn({ formula: 2350, ...live(DIET, 1) }, TODAY)!;
  expect(tdeeConfidence).toBeGreaterThan(0.9);
  expect(Math.abs(tdee - DIET.burn)).toBeLessThan(100);
});

test('little data leave most to the formula, and none everything', () => {
  const whole = live({ burn: 2900, eats: 2900 }, 5);
  const lately = <Day extends { date: string }>(days: Day[], count: number) =>
    days.filter(({ date }) => date >= addDays(TODAY, -count));
  const after = (days: number, formula: number | null = 2350) =>
    estimateBurn({ ...whole, formula, eaten: lately(whole.eaten, days), weights: lately(whole.weights, days) }, TODAY);
  expect(after(0)).toMatchObject({ tdee: 2350, tdeeConfidence: 0 });
  expect(Math.abs(after(4)!.tdee - 2350)).toBeLessThan(20);
  expect(after(10)!.tdeeConfidence).toBeLessThan(0.5);
  expect(after(28)!.tdeeConfidence).toBeGreaterThan(0.6);
  expect(after(10, null)).toBeNull();
  expect(after(28, null)!.tdee).toBeGreaterThan(2600);
});

test('whoever writes down half their meals is not starved', () => {
  const { eaten, ...known } = live({ burn: 2400, eats: 2400 }, 6);
  const halves = eaten.map((day) => ({ ...day, calories: day.calories / 3 }));
  expect(estimateBurn({ ...known, formula: 2400, eaten: halves }, TODAY)!.tdee).toBeGreaterThan(1650);
});
