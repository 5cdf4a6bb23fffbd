import type { TemplateFields } from '../../foodRecords';
import { normalizeMicros, type Meal, type MealSlot } from '../../records';

/** What was eaten in a section, to log it again in one go. */
export const templateOf = ({ name, icon }: MealSlot, meals: readonly Meal[]): TemplateFields => ({
  name: `${name} template`,
  icon,
  items: meals.map((meal) => ({
    name: meal.name,
    calories: meal.calories,
    protein_g: meal.protein_g,
    carbs_g: meal.carbs_g,
    fat_g: meal.fat_g,
    ...normalizeMicros(meal),
  })),
});
