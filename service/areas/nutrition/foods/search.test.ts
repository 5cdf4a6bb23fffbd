/** @jest-environment node */
import { productWith } from './foods';
import { searchFoods } from './search';

const namesFor = (query: string) => searchFoods(query).map(({ name }) => name);

// The search folds case and accents and turns "yogh" into "yog", so "YOGHURT" looks for " yogurt".
// "nordvik skim" needs the brand too, since no word of "Skimmed milk" begins with "nordvik".
test.each([
  ['egg', 'Egg, raw'],
  ['eggs', 'Egg, raw'],
  ['boiled egg', 'Egg, boiled'],
  ['YOGHURT', 'Yogurt, plain'],
  ['greek yoghurt', 'Greek yogurt'],
  ['blueberry', 'Blueberries'],
  ['tomatoes', 'Tomato'],
  ['rice', 'White rice, raw'],
  ['  oat ', 'Rolled oats'],
  ['jalapeno', 'Peppers, jalapeno, raw'],
  ['Jalapeño', 'Peppers, jalapeno, raw'],
  ['ham', 'Ham, sliced'],
  ['aubergine', 'Eggplant, raw'],
  ['nordvik skim', 'Skimmed milk'],
])('"%s" finds %s first', (query, name) => {
  expect(namesFor(query)[0]).toBe(name);
});

test('the eggnog comes after everything that is an egg', () => {
  const names = namesFor('egg');
  // Both names begin with "egg", but only "Egg, boiled" has it as a whole word: distance 0 against
  // 1 for "Eggnog".
  expect(names.indexOf('Egg, boiled')).toBeLessThan(names.indexOf('Eggnog'));
});

test('finds nothing for nothing, and for what nobody eats', () => {
  // A comma between blanks leaves no word to look for, which must give an empty list and not the
  // whole database.
  expect(namesFor(' , ')).toEqual([]);
  expect(namesFor('xylophone')).toEqual([]);
});

// A leading zero or blanks around the code must still lead to the same product.
test.each(['2000147110004', '02000147110004', ' 2000147110004 '])('knows the oats by %j', (code) => {
  expect(productWith(code)).toMatchObject({ brand: 'Millbrook', per100g: { calories: 379, ironMg: 4.25 } });
});
test.each(['0000', '', '4006381333931'])('knows nothing by %j', (code) => expect(productWith(code)).toBeUndefined());
