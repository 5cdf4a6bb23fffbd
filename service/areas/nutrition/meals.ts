import { now } from '../../clock';
import type { Data } from '../../data';
import { Refusal } from '../../refusal';
import { defineTable, once } from '../../table';
import { NUTRIENTS, nutrientsFrom, type Nutrients } from './nutrients';

/** What somebody says of a meal. */
export interface MealContent extends Nutrients {
  /** The person's own day, "YYYY-MM-DD". */
  date: string;
  /** "HH:MM"; null when it doesn't matter. */
  time: string | null;
  /** The key of a section of the diary, or any other text. */
  mealType: string;
  name: string;
  notes: string;
}

export interface Meal extends MealContent {
  id: string;
  createdAt: string;
  /** What the device called the meal before it had an id, so that it knows its own again; empty for a copy. */
  clientId: string;
}

/** There are many of them, so their nutrients are kept without names, in the order of `NUTRIENTS`. */
interface MealRow extends Omit<Meal, keyof Nutrients> {
  personId: number;
  nutrients: number[];
}

interface DeletedMeal {
  id: string;
  personId: number;
  clientId: string;
}

const meals = defineTable<MealRow>('meals', String);
const deletedMeals = defineTable<DeletedMeal>('deletedMeals', String);

/** Field by field, which is much quicker: there are many. */
const toMeal = (row: Readonly<MealRow>): Meal => ({
  id: row.id,
  date: row.date,
  time: row.time,
  mealType: row.mealType,
  name: row.name,
  notes: row.notes,
  clientId: row.clientId,
  createdAt: row.createdAt,
  ...nutrientsFrom((_, index) => row.nutrients[index]!),
});

const toRow = ({ date, mealType, name, notes, time, ...nutrients }: MealContent) => ({
  date,
  time,
  mealType,
  name,
  notes,
  nutrients: NUTRIENTS.map((nutrient) => nutrients[nutrient]),
});

/** By day, and those of a day in the order in which they were logged. */
export const mealsOf = (data: Data, personId: number, since = '', until?: string): Meal[] =>
  data.table(meals).between('personId', personId, 'date', since, until).map(toMeal);

const daysIn = once((rows: readonly MealRow[]) => [...new Set(rows.map(({ date }) => date))]);

/** Every day with a meal, also with one that is only planned. The same list until a meal changes: see `once`. */
export const mealDaysOf = (data: Data, personId: number): readonly string[] =>
  daysIn(data.table(meals).having('personId', personId));

/** The latest logged first. */
export const latestMeals = (data: Data, personId: number, most: number): Meal[] =>
  data.table(meals).having('personId', personId).slice(-most).toReversed().map(toMeal);

export function addMeal(data: Data, personId: number, content: MealContent, createdAt = now()): Meal {
  return toMeal(data.table(meals).insert({ ...toRow(content), personId, clientId: '', createdAt }));
}

/**
 * A device that heard no answer sends its meal again, and perhaps changed by then: the meal takes that over, and stays
 * the one that it was. One that was deleted meanwhile doesn't come back.
 */
export function saveMeal(data: Data, personId: number, clientId: string, content: MealContent) {
  const table = data.table(meals);
  const isThis = (one: { personId: number; clientId: string }) =>
    one.personId === personId && one.clientId === clientId;
  const known = clientId ? table.find(isThis) : undefined;
  if (known) return { isNew: false, meal: toMeal(table.update(known.id, toRow(content))) };
  if (clientId && data.table(deletedMeals).find(isThis)) throw new Refusal(410, 'This meal was deleted.');
  return { isNew: true, meal: toMeal(table.insert({ ...toRow(content), personId, clientId, createdAt: now() })) };
}

export const copyMeal = (data: Data, personId: number, { createdAt, clientId, id, ...content }: Meal, date: string) =>
  addMeal(data, personId, { ...content, date });

export function mealWith(data: Data, personId: number, id: string): Meal {
  const row = data.table(meals).get(id);
  if (row?.personId !== personId) throw new Refusal(404, 'This meal does not exist any more.');
  return toMeal(row);
}

export function changeMeal(data: Data, personId: number, id: string, changes: Partial<MealContent>): Meal {
  const { createdAt, clientId, id: known, ...content } = mealWith(data, personId, id);
  return toMeal(data.table(meals).update(known, toRow({ ...content, ...changes })));
}

export function deleteMeal(data: Data, personId: number, id: string): void {
  const { clientId, id: known } = mealWith(data, personId, id);
  if (clientId) data.table(deletedMeals).insert({ personId, clientId });
  data.table(meals).remove(known);
}
