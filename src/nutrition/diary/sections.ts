import type { Meal, MealSlot } from '../records';

export interface DiarySection {
  /** What its meals name as their `meal_type`. */
  key: string;
  name: string;
  icon: string;
  /** None where meals name a section that doesn't exist, or not any more. */
  slot?: MealSlot;
  /** By their time; those without one come last. */
  meals: Meal[];
}

const timeOf = ({ time }: Meal) => time ?? '99';

// Texts such as "07:30" stand in the order of their times.
const inOrder = (meals: Meal[]) => meals.sort((a, b) => Number(timeOf(a) > timeOf(b)) - Number(timeOf(a) < timeOf(b)));

/** What a deleted section was called, or else what its key says of that: "before_the_run" is "Before the run". */
function formerName(key: string, meals: readonly Meal[]): string {
  const known = meals.find((meal) => meal.meal_type === key && meal.section_name)?.section_name;
  const words = key.replaceAll('_', ' ');
  return known ?? words.charAt(0).toUpperCase() + words.slice(1);
}

/** The sections that somebody has made, in their order, then what else the day's meals name. */
export function diarySections(slots: readonly MealSlot[], meals: readonly Meal[]): DiarySection[] {
  const known = new Set(slots.map(({ key }) => key));
  const others = new Set(meals.map((meal) => meal.meal_type).filter((key) => !known.has(key)));
  const sections: Omit<DiarySection, 'meals'>[] = [
    ...slots.map((slot) => ({ key: slot.key, name: slot.name, icon: slot.icon, slot })),
    ...[...others].map((key) => ({ key, name: formerName(key, meals), icon: 'food' })),
  ];
  return sections.map((section) => ({
    ...section,
    meals: inOrder(meals.filter((meal) => meal.meal_type === section.key)),
  }));
}
