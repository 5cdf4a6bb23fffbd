/*
 * Fills one person's vault with saved meals, templates and recipes. Saved meals and the items of
 * templates are stored with their nutrients already added up by `portionOf`, while recipes keep
 * their ingredients, each with its grams and its values per 100 g. Every food goes through the
 * same lookup, so a misspelled name stops the seeding with an error.
 */
import type { Data } from '../../../data';
import { recipes, savedMeals, templates } from '../vaultRoutes';
import { BREAKFASTS, CHICKEN, LUNCHES, OATS, PANCAKES, type Dish } from './dishes';
import { per100g, portionOf } from './portions';

/**
 * Some dishes are taken from the diary's lists by position, so the icons here depend on the order
 * there. `barcode` and `servingGrams` may be left out.
 */
const SAVED: { icon: string; dish: Dish; barcode?: string; servingGrams?: number }[] = [
  { icon: 'bowl-mix', dish: OATS },
  { icon: 'rice', dish: CHICKEN },
  { icon: 'food', dish: LUNCHES[2]! },
  { icon: 'egg-fried', dish: BREAKFASTS[4]! },
  {
    icon: 'baguette',
    dish: { name: 'Bread from the corner bakery', grams: { 'Rye bread': 100 } },
    barcode: '2000147118000',
    servingGrams: 100,
  },
  { icon: 'coffee', dish: { name: 'Flat white', grams: { 'Whole milk': 160, 'Coffee, black': 60 } } },
  {
    icon: 'blender',
    dish: { name: 'Recovery shake', grams: { 'Whey protein powder': 30, 'Milk, 2% fat': 300, Banana: 118 } },
  },
  { icon: 'cupcake', dish: PANCAKES },
];

/**
 * Each food is a dish of its own, so that the template lists it as a separate item with its own
 * nutrients.
 */
const TEMPLATES: { name: string; icon: string; dishes: Dish[] }[] = [
  {
    name: 'Long run breakfast',
    icon: 'run',
    dishes: [
      { name: 'White bread', grams: { 'White bread': 75 } },
      { name: 'Honey', grams: { Honey: 30 } },
      { name: 'Banana', grams: { Banana: 118 } },
    ],
  },
  { name: 'Office lunch', icon: 'food', dishes: [LUNCHES[1]!, { name: 'Apple', grams: { Apple: 182 } }] },
  {
    name: 'Film night',
    icon: 'pizza',
    dishes: [
      { name: 'Cheese pizza', grams: { 'Cheese pizza': 280 } },
      { name: 'Popcorn', grams: { Popcorn: 30 } },
      { name: 'Cola', grams: { Cola: 330 } },
    ],
  },
];

/**
 * The grams are for the whole pot, not for a serving: 500 g of mince for 4 is 125 g each.
 */
const RECIPES: (Dish & { icon: string; servings: number })[] = [
  {
    name: 'Chili for four',
    icon: 'chef-hat',
    servings: 4,
    grams: {
      'Beef mince, 10% fat, cooked': 500,
      'Kidney beans, canned': 480,
      Tomato: 800,
      Onion: 150,
      'Olive oil': 20,
    },
  },
  {
    name: 'Overnight oats',
    icon: 'bowl-mix',
    servings: 2,
    grams: { 'Rolled oats': 120, 'Milk, 2% fat': 300, 'Greek yogurt, nonfat': 200, 'Chia seeds': 20, Raspberries: 120 },
  },
  {
    name: 'Lentil soup',
    icon: 'chef-hat',
    servings: 6,
    grams: { 'Lentils, cooked': 900, Carrot: 300, Onion: 200, Tomato: 400, 'Olive oil': 30 },
  },
];

/**
 * Doesn't look for what is there already, so a second call for the same person inserts everything
 * again.
 */
export function fillVault(data: Data, personId: number): void {
  // A missing barcode is stored as empty text and a missing serving as null.
  for (const { barcode = '', dish, icon, servingGrams = null } of SAVED) {
    data.table(savedMeals).insert({ personId, name: dish.name, icon, barcode, servingGrams, ...portionOf(dish) });
  }
  for (const { dishes, icon, name } of TEMPLATES) {
    const items = dishes.map((dish) => ({ name: dish.name, ...portionOf(dish) }));
    data.table(templates).insert({ personId, name, icon, items });
  }
  for (const { grams, icon, name, servings } of RECIPES) {
    const ingredients = Object.entries(grams).map(([food, weight]) => ({
      name: food,
      grams: weight,
      per100g: per100g(food),
    }));
    data.table(recipes).insert({ personId, name, icon, servings, ingredients });
  }
}
