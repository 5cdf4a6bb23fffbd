/*
 * Finds foods for somebody who writes a meal: by words, by barcode, or among what they ate lately.
 * Search and barcode answer with foods per 100 g, but recent foods come from the viewer's own
 * meals and carry the amounts that were eaten.
 */
import type { Area } from '../../area';
import { record, text } from '../../input';
import { Refusal } from '../../refusal';
import { productWith, type Food } from './foods/foods';
import { searchFoods } from './foods/search';
import { latestMeals, type Meal } from './meals';
import { macrosOf } from './nutrients';

const readSearch = record({ q: text({ max: 200 }) });

const MOST_RECENT = 30;
/** What nobody has eaten since so many meals isn't recent. */
const MEALS_LOOKED_AT = 300;

/**
 * `isEveryday` stays inside the service, and the client gets an empty image address instead.
 */
const foodRecord = ({ isEveryday, ...food }: Food) => ({ ...food, imageUrl: '' });

/** Each food once, as it was last eaten. */
function recentFoods(latestMeals: readonly Meal[]) {
  const latest = new Map<string, Meal>();
  for (const meal of latestMeals) {
    const name = meal.name.toLowerCase();
    // The first meal of a name wins, so the meals have to come newest first. "Oats" and "oats" are
    // one food, shown as it was last written.
    if (!latest.has(name)) latest.set(name, meal);
    if (latest.size === MOST_RECENT) break;
  }
  return [...latest.values()].map((meal) => ({ name: meal.name, ...macrosOf(meal), notes: meal.notes }));
}

export const area: Area = {
  routes(app, { data }) {
    app.get('/api/nutrition/foods/search/', ({ query }) => ({
      results: searchFoods(readSearch(query).q).map(foodRecord),
    }));

    app.get<{ Params: { code: string } }>('/api/nutrition/foods/barcode/:code/', ({ params }) => {
      const product = productWith(params.code);
      if (!product) throw new Refusal(404, 'Nobody knows this barcode yet.');
      return foodRecord(product);
    });

    app.get('/api/nutrition/foods/recent/', ({ viewer }) => ({
      results: recentFoods(latestMeals(data, viewer.id, MEALS_LOOKED_AT)),
    }));
  },
};
