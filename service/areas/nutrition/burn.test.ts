/** @jest-environment node */
import { addDays, weekdayOf } from '../../clock';
import { randomFrom } from '../../random';
import { estimateBurn, KCAL_PER_KG } from './burn';

const TODAY = '2027-03-10';
const NO_FAST_DAYS = new Set<number>();

/** Eats as people do, weighs themselves on a scale that shows water as well, and forgets to write down every fifth day. */
function live({
  burn,
  eats,
  fastDays = NO_FAST_DAYS,
  seed,
}: {
  burn: number;
  eats: number;
  fastDays?: Set<number>;
  seed: number;
}) {
  const random = randomFrom(seed);
  const around = (middle: number, spread: number) => middle + spread * (random() + random() + random() - 1.5);
  const eaten = [];
  const weights = [];
  let bodyKg = 82;
  for (let date = addDays(TODAY, -56); date < TODAY; date = addDays(date, 1)) {
    if (random() > 0.15) weights.push({ date, weightKg: around(bodyKg, 0.9) });
    const calories = fastDays.has(weekdayOf(date)) ? 550 : around(eats, 500);
    if (random() > 0.2) eaten.push({ date, calories: random() > 0.05 ? calories : calories / 4 });
    bodyKg += (calories - burn) / KCAL_PER_KG;
  }
  return { eaten, weights, fastDays };
}

test.each([
  [{ burn: 2600, eats: 2100, seed: 1 }],
  [{ burn: 2600, eats: 2100, seed: 2 }],
  [{ burn: 2150, eats: 2400, seed: 3 }],
  [{ burn: 2500, eats: 2500, fastDays: new Set([1, 3]), seed: 4 }],
])('eight weeks tell what %j burns, within 5 %%', (eater) => {
  const formula = 2350;
  const { tdee, tdeeConfidence } = estimateBurn({ formula, ...live(eater) }, TODAY)!;
  expect(Math.abs(tdee / eater.burn - 1)).toBeLessThan(0.05);
  expect(tdeeConfidence).toBeGreaterThan(0.9);
});

test('little data leave most to the formula, and none everything', () => {
  const whole = live({ burn: 2900, eats: 2900, seed: 5 });
  const lately = <Day extends { date: string }>(days: Day[], count: number) =>
    days.filter(({ date }) => date >= addDays(TODAY, -count));
  const after = (days: number) =>
    estimateBurn(
      { ...whole, formula: 2350, eaten: lately(whole.eaten, days), weights: lately(whole.weights, days) },
      TODAY,
    )!;
  expect(after(4)).toMatchObject({ tdee: 2350, tdeeConfidence: 0 });
  expect(after(10).tdeeConfidence).toBeLessThan(0.5);
  expect(after(28).tdeeConfidence).toBeGreaterThan(0.7);
  expect(estimateBurn({ ...whole, formula: null, eaten: [] }, TODAY)).toBeNull();
});

test('whoever writes down half their meals is not starved', () => {
  const { eaten, weights } = live({ burn: 2400, eats: 2400, seed: 6 });
  const halves = eaten.map(({ calories, date }) => ({ date, calories: calories / 3 }));
  const { tdee } = estimateBurn({ formula: 2400, eaten: halves, weights, fastDays: NO_FAST_DAYS }, TODAY)!;
  expect(tdee).toBeGreaterThan(1650);
});
