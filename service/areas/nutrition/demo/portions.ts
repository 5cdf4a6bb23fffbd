/*
 * Works out the nutrients of a dish by looking up each food by its exact name and adding up the
 * shares by weight.
 */
import { everydayFoods } from '../foods/foods';
import { nutrientsFrom, type Nutrients } from '../nutrients';
import type { Dish } from './dishes';

const WHOLE: (keyof Nutrients)[] = ['calories', 'sodiumMg', 'potassiumMg', 'calciumMg'];

export function per100g(food: string): Nutrients {
  const known = everydayFoods().find(({ name }) => name === food);
  if (!known) throw new Error(`The food database has no "${food}"`);
  return known.per100g;
}

/** What is in a plate of it, rounded as the app does. */
export function portionOf({ grams }: Dish, factor = 1): Nutrients {
  const parts = Object.entries(grams).map(([food, weight]) => ({ weight: weight * factor, food: per100g(food) }));
  return nutrientsFrom((name) => {
    // The sum is rounded, not its parts: three foods with 0.04 g each make 0.1 g, not 0.
    const amount = parts.reduce((sum, { food, weight }) => sum + (food[name] * weight) / 100, 0);
    return WHOLE.includes(name) ? Math.round(amount) : Math.round(amount * 10) / 10;
  });
}
