/** @jest-environment node */
import { reviewDays } from './review';

test('a week is measured by the targets of its days', () => {
  const target = { calories: 2000, proteinG: 150, carbsG: 0, fatG: 0 };
  const eaten = { carbsG: 0, fatG: 0 };
  const days = [
    { ...eaten, calories: 2190, proteinG: 140, target },
    { ...eaten, calories: 2300, proteinG: 130, target },
    { ...eaten, calories: 640, proteinG: 60, target: { ...target, calories: 550, proteinG: 60 } },
  ];
  // Protein averages 110 g of a wanted 120, so 92 percent. The first day is 190 kcal off where 200
  // are allowed, the third 90 off where at least 100 are, and the second misses by 300.
  expect(reviewDays(days)).toEqual({
    daysLogged: 3,
    avgCalories: 1710,
    avgProteinG: 110,
    proteinPct: 92,
    onTargetDays: 2,
  });
  expect(reviewDays([])).toMatchObject({ daysLogged: 0, avgCalories: null, proteinPct: null });
});
