import type { Area } from '../../area';
import { changes, inCamelCase, number, oneOf, optional, record, type Reader } from '../../input';
import { Refusal } from '../../refusal';
import { formulaBurnOf, goalOf, hasGoal, saveGoal, targetsFor } from './goals';
import { caloriesFor, DIET_STYLES, PROTEIN_LEVELS } from './targets';
import { DAY_MODES, type WeekdayPlan } from './week';

const calories = number({ min: 0, max: 20_000 });
const grams = number({ min: 0, max: 5000 });

const dayPlan = record({ mode: oneOf(...DAY_MODES), calories: optional(calories, undefined) });
const weekdayPlan: Reader<WeekdayPlan> = changes(
  Object.fromEntries(['0', '1', '2', '3', '4', '5', '6'].map((weekday) => [weekday, dayPlan])),
);

export const dietStyle = oneOf(...DIET_STYLES);
export const proteinLevel = oneOf(...PROTEIN_LEVELS);
const readChanges = changes({
  calories,
  proteinG: grams,
  carbsG: grams,
  fatG: grams,
  dietStyle,
  proteinLevel,
  fiberGoalG: grams,
  sugarCapG: grams,
  sodiumCapMg: number({ min: 0, max: 100_000 }),
  weekdayPlan,
  fastDayCalories: calories,
  trainingDayBoost: number({ min: 0, max: 2000 }),
});

export const area: Area = {
  routes(app, { data }) {
    app.get('/api/nutrition/goals/', ({ viewer }) => (hasGoal(data, viewer.id) ? goalOf(data, viewer.id) : []));

    app.post('/api/nutrition/goals/', ({ body, viewer }) => {
      const wanted = readChanges(inCamelCase(body));
      const goal = { ...goalOf(data, viewer.id), ...wanted };
      // Another style divides the same calories anew, unless somebody names the grams themselves.
      const isDivided = (wanted.dietStyle ?? wanted.proteinLevel) !== undefined && goal.calories > 0;
      const macros = isDivided ? targetsFor(data, viewer, goal.calories, goal) : {};
      return saveGoal(data, viewer.id, { ...macros, ...wanted });
    });

    app.post('/api/nutrition/goals/recalculate/', ({ viewer }) => {
      const burn = formulaBurnOf(data, viewer);
      if (burn === null) {
        const detail = 'Add your weight and height to your profile first.';
        throw new Refusal(400, detail, { error: detail });
      }
      const target = caloriesFor(burn, viewer.fitnessGoal);
      return saveGoal(data, viewer.id, targetsFor(data, viewer, target, goalOf(data, viewer.id)));
    });
  },
};
