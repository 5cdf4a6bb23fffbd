/*
 * Serves somebody's nutrition goal: reading it, changing parts of it and calculating it anew from
 * their profile. What is sent passes range checks first, is then laid over the stored goal, and
 * ends in `saveGoal`, which also keeps the former goal for days that are over. A new diet style or
 * protein level divides the calories again by body weight, whereas recalculating replaces the
 * calories themselves.
 */
import type { Area } from '../../area';
import { dayOf, now } from '../../clock';
import { changes, inCamelCase, number, oneOf, optional, record, type Reader } from '../../input';
import { Refusal } from '../../refusal';
import { bodyByProfile, goalOf, hasGoal, saveGoal } from './goals';
import { burnByFormula, caloriesFor, DIET_STYLES, isLight, PROTEIN_LEVELS, splitCalories } from './targets';
import { DAY_MODES, type WeekdayPlan } from './week';

const kcal = number({ min: 0, max: 20_000 });
const grams = number({ min: 0, max: 5000 });

const dayPlan = record({ mode: oneOf(...DAY_MODES), calories: optional(kcal, undefined) });
/**
 * The keys count from Monday as "0" to Sunday as "6".
 */
const weekdayPlan: Reader<WeekdayPlan> = changes(
  Object.fromEntries(['0', '1', '2', '3', '4', '5', '6'].map((weekday) => [weekday, dayPlan])),
);

export const dietStyle = oneOf(...DIET_STYLES);
export const proteinLevel = oneOf(...PROTEIN_LEVELS);
const readChanges = changes({
  calories: kcal,
  proteinG: grams,
  carbsG: grams,
  fatG: grams,
  dietStyle,
  proteinLevel,
  fiberGoalG: grams,
  sugarCapG: grams,
  sodiumCapMg: number({ min: 0, max: 100_000 }),
  weekdayPlan,
  fastDayCalories: kcal,
  trainingDayBoost: number({ min: 0, max: 2000 }),
});

export const area: Area = {
  routes(app, { data }) {
    // `goalOf` fills in defaults for somebody without a row, so `hasGoal` has to tell the two
    // apart; an empty list means that nothing was chosen yet.
    app.get('/api/nutrition/goals/', ({ viewer }) => (hasGoal(data, viewer.id) ? goalOf(data, viewer.id) : []));

    app.post('/api/nutrition/goals/', ({ body, viewer }) => {
      const wanted = readChanges(inCamelCase(body));
      // Merged before dividing, so that calories sent together with a new style are the ones that
      // get divided.
      const goal = { ...goalOf(data, viewer.id), ...wanted };
      // Another style divides the same calories anew, unless somebody names the grams themselves.
      const isDivided = (wanted.dietStyle ?? wanted.proteinLevel) !== undefined && goal.calories > 0;
      const macros = isDivided ? splitCalories(goal.calories, goal, bodyByProfile(data, viewer).weightKg) : {};
      // `wanted` goes last: when "keto" and 120 g of protein come together, the 120 g replaces the
      // calculated protein.
      return saveGoal(data, viewer.id, { ...macros, ...wanted });
    });

    app.post('/api/nutrition/goals/recalculate/', ({ viewer }) => {
      const body = bodyByProfile(data, viewer);
      const burn = burnByFormula(body, dayOf(now()));
      if (burn === null) {
        const detail = 'Add your weight and height to your profile first.';
        throw new Refusal(400, detail, { error: detail });
      }
      // Somebody light who wants to lose fat gets the calories for maintaining. Their profile
      // keeps its goal; only this calculation departs from it.
      const isHarmful = viewer.fitnessGoal === 'lose_fat' && isLight(body);
      const calories = caloriesFor(burn, isHarmful ? 'maintain' : viewer.fitnessGoal);
      // The stored style and protein level decide the split. `saveGoal` merges the result, so the
      // weekday plan and the fibre goal outlast a recalculation.
      return saveGoal(data, viewer.id, splitCalories(calories, goalOf(data, viewer.id), body.weightKg));
    });
  },
};
