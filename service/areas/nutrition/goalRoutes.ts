import type { Area } from '../../area';
import { changes, inCamelCase, oneOf } from '../../input';
import { defineTable } from '../../table';

/** One for each person who has chosen something. */
interface NutritionGoal {
  id: string;
  personId: number;
  dietStyle: 'balanced' | 'low_fat' | 'low_carb' | 'keto' | 'high_protein';
}

export const nutritionGoals = defineTable<NutritionGoal>('nutritionGoals', String);

const readChanges = changes({ dietStyle: oneOf('balanced', 'low_fat', 'low_carb', 'keto', 'high_protein') });

export const area: Area = {
  routes(app, { data }) {
    const table = data.table(nutritionGoals);
    const goalOf = (personId: number) => table.find((goal) => goal.personId === personId);
    const goalRecord = ({ id, personId, ...goal }: Readonly<NutritionGoal>) => goal;

    app.get('/api/nutrition/goals/', ({ viewer }) => {
      const goal = goalOf(viewer.id);
      return goal ? goalRecord(goal) : [];
    });

    app.post('/api/nutrition/goals/', ({ body, viewer }) => {
      const wanted = readChanges(inCamelCase(body));
      const known = goalOf(viewer.id) ?? table.insert({ personId: viewer.id, dietStyle: 'balanced' });
      return goalRecord(table.update(known.id, wanted));
    });
  },
};
