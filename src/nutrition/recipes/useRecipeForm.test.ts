/*
 * Checks how typed servings are read, and how the form joins a recipe that comes late with what
 * was entered before it. The store's fetch is replaced, so each test decides when the recipe
 * comes, or that it never does.
 */
import { act, renderHook } from '@testing-library/react';

import { startOver } from '@/testing/startOver';

import { normalizeRecipe } from '../foodRecords';
import { useNutritionStore } from '../store';
import { servingsIn } from './servings';
import { useRecipeForm } from './useRecipeForm';

/**
 * Without any nutrients; `normalizeRecipe` makes full records of these.
 */
const ingredient = (name: string) => ({ name, grams: 80, per100g: {} });
const chili = normalizeRecipe({ id: 3, name: 'Chili', servings: 2, ingredients: [ingredient('Beans')] });

beforeEach(() => startOver());

// A comma is read like a point, and an empty field makes one serving.
test.each([
  ['4', 4],
  ['2,5', 2.5],
  ['0.5', 0.5],
  ['', 1],
])('"%s" makes %s servings', (text, servings) => expect(servingsIn(text)).toBe(servings));

test('a recipe that comes late fills only what nobody has touched', async () => {
  // Becomes the promise's `resolve` once the hook has called `fetchRecipes`; until then it does
  // nothing.
  let arrive = () => {};
  const saveRecipe = jest.fn(async () => {});
  useNutritionStore.setState({ fetchRecipes: () => new Promise<void>((resolve) => (arrive = resolve)), saveRecipe });
  const { result } = renderHook(() => useRecipeForm('3', () => {}));
  const { ingredients } = normalizeRecipe({ ingredients: [ingredient('Corn')] });
  act(() => result.current.change({ name: 'Sunday chili' }));
  // The recipe's own list isn't known yet, so the form keeps Corn apart from it.
  act(() => result.current.add(ingredients[0]!));
  expect(result.current.isLoading).toBe(true);

  await act(async () => {
    useNutritionStore.setState({ recipes: [chili] });
    arrive();
  });
  expect(result.current).toMatchObject({ isLoading: false, isNew: false });
  await act(() => result.current.save());
  // The name is the typed one, the servings are the recipe's since nobody touched them, and Beans
  // stand before Corn although Corn was there first.
  expect(saveRecipe).toHaveBeenCalledWith({
    id: '3',
    name: 'Sunday chili',
    servings: 2,
    ingredients: [...chili.ingredients, ...ingredients],
  });
});

test('what was changed on an earlier visit is there once, also when more is added before the recipe comes', async () => {
  useNutritionStore.setState({ recipes: [chili], fetchRecipes: async () => {} });
  const [corn, rice] = normalizeRecipe({ ingredients: [ingredient('Corn'), ingredient('Rice')] }).ingredients;
  const first = renderHook(() => useRecipeForm('3', () => {}));
  act(() => first.result.current.add(corn!));
  first.unmount();

  // This fetch never settles, so the second visit has only what the form kept from the first.
  act(() => useNutritionStore.setState({ recipes: [], fetchRecipes: () => new Promise(() => {}) }));
  const { result } = renderHook(() => useRecipeForm('3', () => {}));
  act(() => result.current.add(rice!));
  // The kept list already holds Beans and Corn, so Rice is put behind them and Beans don't appear
  // twice.
  expect(result.current.form.ingredients.map(({ name }) => name)).toEqual(['Beans', 'Corn', 'Rice']);
});
