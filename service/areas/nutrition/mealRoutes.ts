/*
 * Serves the diary's meals: listing a day, logging, changing, deleting and copying. Bodies that
 * log or change a meal are brought to camel case and then read by field, and the functions in
 * `meals` do the storing and check whose meal an id belongs to. Creating and changing have
 * separate readers, because a field left out means a default for the one and "leave it alone" for
 * the other.
 */
import type { Area } from '../../area';
import { changes, day, inCamelCase, nullable, optional, record, text, type Reader } from '../../input';
import { Refusal } from '../../refusal';
import { seedNutrition } from './demo/seed';
import { changeMeal, copyMeal, deleteMeal, mealsOf, mealWith, saveMeal } from './meals';
import { amount, NUTRIENT_FIELDS } from './nutrients';
import { formerSections } from './slotRoutes';

/**
 * Seconds are accepted and dropped: "08:05:30" becomes "08:05". Hours end at 23, so "24:10" is
 * refused.
 */
const timeOfDay: Reader<string> = (value, name) => {
  const [, hoursAndMinutes] = /^((?:[01]\d|2[0-3]):[0-5]\d)(?::[0-5]\d)?$/.exec(text()(value, name)) ?? [];
  if (hoursAndMinutes === undefined) throw new Refusal(400, `"${name}" must be a time such as "07:30".`);
  return hoursAndMinutes;
};

const words = {
  mealType: text({ min: 1, max: 100 }),
  name: text({ max: 500 }),
  notes: text({ max: 2000 }),
  time: nullable(timeOfDay, null),
};
const readMeal = record({
  ...NUTRIENT_FIELDS,
  date: day,
  mealType: words.mealType,
  name: words.name,
  notes: optional(words.notes, ''),
  time: optional(words.time, null),
});
/**
 * Without a `clientId` it is empty, and `saveMeal` then logs a new meal without looking for an
 * earlier one.
 */
const readClientId = record({ clientId: optional(text({ max: 100 }), '') });
/**
 * Nutrients are read by plain `amount` here: with the default of 0 from `NUTRIENT_FIELDS`, a
 * change of protein alone could wipe out the calories.
 */
const readChanges = changes({
  ...words,
  ...(Object.fromEntries(Object.keys(NUTRIENT_FIELDS).map((name) => [name, amount])) as typeof NUTRIENT_FIELDS),
  date: day,
});
const readDay = record({ date: day });
const readTarget = record({ date: optional(day, undefined) });
const readCopy = record({ from: day, to: day });
/** Nobody eats so often. Days that are copied back and forth would grow without end. */
const MOST_COPIED_TO_A_DAY = 200;

type ById = { Params: { id: string } };

export const area: Area = {
  after: ['demoHealth', 'running'],
  demo: ({ data }) => seedNutrition(data),

  routes(app, { data }) {
    app.get('/api/nutrition/meals/', ({ query, viewer }) => {
      const { date } = readDay(query);
      const former = formerSections(data, viewer.id);
      return mealsOf(data, viewer.id, date, date).map((meal) => {
        // Only a meal whose section was deleted finds a name here; others go out as they are.
        const sectionName = former[meal.mealType];
        return sectionName === undefined ? meal : { ...meal, sectionName };
      });
    });

    app.post('/api/nutrition/meals/', ({ body, viewer }, reply) => {
      const given = inCamelCase(body);
      const { isNew, meal } = saveMeal(data, viewer.id, readClientId(given).clientId, readMeal(given));
      // 200 tells the device that this meal was known already and has been updated.
      reply.code(isNew ? 201 : 200);
      return meal;
    });

    app.patch<ById>('/api/nutrition/meals/:id/', ({ body, params, viewer }) =>
      changeMeal(data, viewer.id, params.id, readChanges(inCamelCase(body))),
    );

    app.delete<ById>('/api/nutrition/meals/:id/', ({ params, viewer }, reply) => {
      deleteMeal(data, viewer.id, params.id);
      return reply.code(204).send();
    });

    app.post<ById>('/api/nutrition/meals/:id/copy/', ({ body, params, viewer }, reply) => {
      // Looked up for the viewer first, so somebody else's meal ends in 404 before anything is
      // copied.
      const meal = mealWith(data, viewer.id, params.id);
      reply.code(201);
      return copyMeal(data, viewer.id, meal, readTarget(body).date ?? meal.date);
    });

    app.post('/api/nutrition/meals/copy-day/', ({ body, viewer }) => {
      const { from, to } = readCopy(body);
      // Copying a day onto itself would double its meals.
      if (from === to) return { copied: 0 };
      const copied = mealsOf(data, viewer.id, from, from);
      // Counted before the first copy, so a refusal leaves the day as it was instead of half
      // filled. Exactly 200 meals still pass.
      if (copied.length + mealsOf(data, viewer.id, to, to).length > MOST_COPIED_TO_A_DAY) {
        throw new Refusal(400, `A day can't get more than ${MOST_COPIED_TO_A_DAY} meals by copying.`);
      }
      for (const meal of copied) copyMeal(data, viewer.id, meal, to);
      return { copied: copied.length };
    });
  },
};
