/*
 * Answers for whole days of the viewer's diary: one day's sums beside its goal, water and target,
 * the history of calories and protein, and the count of glasses. Each route reads its input first,
 * so a bad date or number is refused before the diary is touched.
 */
import type { Area } from '../../area';
import { addDays, dayOf, now } from '../../clock';
import type { Data } from '../../data';
import { day, number, optional, record } from '../../input';
import type { Person } from '../people/records';
import { eatenDays, targetOn } from './days';
import { goalOf } from './goals';
import { mealsOf } from './meals';
import { sumOf } from './nutrients';
import { glassesOn, setGlasses } from './water';

const readDay = record({ date: day });
const readWater = record({ date: day, glasses: number({ min: 0, max: 100, whole: true }) });
const readPeriod = record({ days: optional(number({ min: 1, max: 10_000, whole: true }), 90) });

function summaryOf(data: Data, person: Person, date: string) {
  // The period includes both of its ends, so the same date twice means that one day.
  const meals = mealsOf(data, person.id, date, date);
  return {
    date,
    ...sumOf(meals),
    mealCount: meals.length,
    waterGlasses: glassesOn(data, person.id, date),
    goal: goalOf(data, person.id),
    dayTarget: targetOn(data, person, date),
  };
}

/** What the diary says of whole days. */
export const area: Area = {
  routes(app, { data }) {
    app.get('/api/nutrition/meals/summary/', ({ query, viewer }) => summaryOf(data, viewer, readDay(query).date));

    app.get('/api/nutrition/meals/history/', ({ query, viewer }) => {
      const today = dayOf(now());
      // Today is one of the days: 1 begins today, and 90 begins 89 days ago.
      const since = addDays(today, 1 - readPeriod(query).days);
      return {
        results: eatenDays(data, viewer.id, since, today).map(({ calories, date, proteinG }) => ({
          date,
          calories,
          proteinG,
        })),
      };
    });

    app.post('/api/nutrition/meals/water/', ({ body, viewer }) => {
      const { date, glasses } = readWater(body);
      setGlasses(data, viewer.id, date, glasses);
      return { date, glasses };
    });
  },
};
