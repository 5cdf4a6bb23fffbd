/*
 * Checks the plain functions behind food search, with no hook or screen: weighing and portions,
 * matching barcodes, sharing out recipes, reading the label form and narrowing by words. The
 * expected numbers show where rounding happens, which is at the end and not in the amounts per 100
 * g.
 */
import { normalizeFood, normalizeRecipe, normalizeSavedMeal, type RecentFood } from '../foodRecords';
import { foodOf, macrosForGrams } from './amounts';
import { findByBarcode } from './barcodes';
import { basketTitle, portionedItem, weighedItem } from './basket';
import { askForRecent, askForSaved, narrow } from './choices';
import { emptyVaultMeal, fieldsOf, goesOnWith, labelProblem, recipePerServing } from './vault';

const oats = normalizeFood({
  name: 'Oats',
  brand: 'Millbrook',
  per100g: { calories: 389, proteinG: 16.9, carbsG: 66.3, fatG: 6.9, sodiumMg: 2 },
});

test('weighs a food out', () => {
  // 40 g of 389 kcal per 100 g are 155.6, so 156, and 16.9 g of protein give 6.76, so 6.8. Sodium
  // has no decimals: 0.8 mg becomes 1. Nutrients that the record lacks come out as 0.
  expect(weighedItem(oats, 40)).toEqual({
    name: 'Oats (Millbrook)',
    notes: '40g',
    ...{ calories: 156, protein_g: 6.8, carbs_g: 26.5, fat_g: 2.8, fiber_g: 0, sugar_g: 0 },
    ...{ sodium_mg: 1, sat_fat_g: 0, potassium_mg: 0, calcium_mg: 0, iron_mg: 0 },
  });
});

test('names portions, and rounds what they come to', () => {
  const porridge = { name: 'Porridge', calories: 315, protein_g: 9.25, carbs_g: 40, fat_g: 1 };
  expect(portionedItem(porridge, 1).name).toBe('Porridge');
  // Half of 315 is 157.5 and goes up to 158. Half of 9.25 is 4.625, which one decimal makes 4.6.
  expect(portionedItem(porridge, 0.5)).toMatchObject({ name: 'Porridge ×0.5', calories: 158, protein_g: 4.6 });
  expect(basketTitle([portionedItem(porridge, 1)])).toBe('1 food · 315 kcal');
  expect(basketTitle([portionedItem(porridge, 1), portionedItem(porridge, 2)])).toBe('2 foods · 945 kcal');
});

test('weighs a recent food again, and counts any other in portions', () => {
  const rice: RecentFood = { name: 'Rice', notes: '120g', calories: 300, protein_g: 6, carbs_g: 60, fat_g: 1 };
  const question = askForRecent(rice);
  // Tells TypeScript which form of the question this is, so that question.food can be used below.
  if (!('food' in question)) throw new Error('It was weighed');
  // 300 kcal in 120 g make 250 in 100 g, and weighing 120 g again leads back to 300.
  expect(question).toMatchObject({ grams: '120', food: { per100g: { calories: 250 } } });
  expect(macrosForGrams(question.food, 120).calories).toBe(300);
  // A blank before the g, or another unit, doesn't fit the pattern. "0g" does fit, but dividing by
  // no grams gives no amount per 100 g, so it is counted in portions too.
  for (const notes of ['120 g', '1 bowl', '', '0g']) expect(askForRecent({ ...rice, notes })).toHaveProperty('item');
});

test('weighs a saved meal that has a serving weight', () => {
  const meal = normalizeSavedMeal({ name: 'Crackers', servingGrams: 30, calories: 120, proteinG: 3, sodiumMg: 50 });
  expect(askForSaved(meal)).toMatchObject({ grams: '30', food: { per100g: { calories: 400, proteinG: 10 } } });
  expect(askForSaved({ ...meal, serving_grams: null })).toHaveProperty('item');
});

// Holds only while foodOf doesn't round: 517 kcal in 1500 g are 34.47 per 100 g, and a rounded 34
// would come back as 510.
test.each([30, 150, 450, 1500])('a portion of %d g has in it what its label says', (grams) => {
  const label = { calories: 517, protein_g: 40, carbs_g: 23.9, fat_g: 7.1, sodium_mg: 55 };
  expect(macrosForGrams(foodOf({ name: 'Stew', ...label }, grams), grams)).toMatchObject(label);
});

test('shares a dish out', () => {
  const milk = { calories: 64, proteinG: 3.4, carbsG: 4.8, fatG: 3.6 };
  const recipe = normalizeRecipe({
    name: 'Porridge',
    servings: 2,
    ingredients: [
      { name: 'Oats', grams: 80, per100g: oats.per100g },
      { name: 'Milk', grams: 500, per100g: milk },
    ],
  });
  // 80 g of oats have 311.2 kcal and 500 g of milk 320, together 631.2. Half of that is 315.6, so
  // 316.
  const serving = { calories: 316, protein_g: 15.3, carbs_g: 38.5, fat_g: 11.8 };
  expect(recipePerServing(recipe)).toEqual({ name: 'Porridge', ...serving, whole: 2 });
  // With 0 servings the whole dish counts as one, instead of being divided by zero.
  expect(recipePerServing({ ...recipe, servings: 0 }).calories).toBe(631);
});

describe('a saved meal', () => {
  const yogurt = normalizeSavedMeal({ id: '7', name: 'Yogurt', barcode: '012345678905', calories: 97 });

  test('is found by either form of its barcode', () => {
    const meals = [normalizeSavedMeal({ id: '1', name: 'Without a barcode' }), yogurt];
    for (const code of ['012345678905', '0012345678905', '12345678905 ']) {
      expect(findByBarcode(meals, code)).toBe(yogurt);
    }
    expect(findByBarcode(meals, '2000147110004')).toBeUndefined();
    // A blank code is turned away before the comparison, so it can't match the meal that has no
    // barcode.
    expect(findByBarcode(meals, ' ')).toBeUndefined();
  });

  test('takes a comma for the decimal point', () => {
    // The comma in "1,200" is taken as one between thousands, that in "3,4" as the decimal point.
    const form = { ...emptyVaultMeal, name: ' Skyr ', calories: '1,200', fat: '3,4' };
    expect(fieldsOf(form)).toMatchObject({ name: 'Skyr', calories: 1200, fat_g: 3.4, carbs_g: 0, serving_grams: null });
    expect([form, { ...form, carbs: 'some' }].map(labelProblem)).toEqual(['', expect.stringMatching(/^Carbs: /)]);
  });

  // The columns are the barcode in the form already begun, the one now given, and whether that
  // form is kept. A form without a barcode goes on for any; one with a barcode only for the same.
  test.each([
    ['', undefined, true],
    ['', '55', true],
    ['44', '44', true],
    ['44', undefined, false],
    ['44', '55', false],
  ])('begun for the barcode "%s", it goes on for %s: %s', (barcode, given, expected) =>
    expect(goesOnWith({ ...emptyVaultMeal, barcode }, { barcode: given })).toBe(expected),
  );
});

test('narrows by the beginnings of words, without accents', () => {
  const names = ['Crème fraîche', 'Ice cream', 'Chicken soup', 'Scream'];
  // "Scream" has the letters too, but no word in it begins with them.
  expect(narrow(names, 'cre', String)).toEqual(['Crème fraîche', 'Ice cream']);
  // The order of the words in the query doesn't matter.
  expect(narrow(names, 'soup chick', String)).toEqual(['Chicken soup']);
});
