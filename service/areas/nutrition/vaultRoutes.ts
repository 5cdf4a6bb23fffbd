/*
 * Keeps three lists for each person, of saved meals, templates and recipes, behind the same four
 * routes. addShelf registers these for one path, and a Shelf brings the table and the two readers
 * that differ. Bodies are put into camelCase before a reader gets them, and rows go out through
 * recordOf, without their owner. Changes and deletions first pass find, which lets nobody reach
 * the rows of others.
 */
import type { FastifyInstance } from 'fastify';

import type { Area } from '../../area';
import type { Data } from '../../data';
import {
  changes,
  inCamelCase,
  listOf,
  nullable,
  number,
  optional,
  record,
  text,
  title,
  type Reader,
} from '../../input';
import { Refusal } from '../../refusal';
import { defineTable, type TableKey } from '../../table';
import { amount, NUTRIENT_FIELDS, type Nutrients } from './nutrients';

/** What somebody keeps to log it again. */
interface Kept {
  id: string;
  personId: number;
  name: string;
  icon: string;
}

interface SavedMeal extends Kept, Nutrients {
  /** A scan of it finds this meal before any product. */
  barcode: string;
  /** What the nutrients are for; null for one portion. */
  servingGrams: number | null;
}

interface Template extends Kept {
  items: ({ name: string } & Nutrients)[];
}

interface Recipe extends Kept {
  servings: number;
  ingredients: { name: string; grams: number; per100g: Nutrients }[];
}

export const savedMeals = defineTable<SavedMeal>('savedMeals', String);
export const templates = defineTable<Template>('mealTemplates', String);
export const recipes = defineTable<Recipe>('recipes', String);

const icon = text({ max: 100 });
const barcode = text({ max: 100 });
const servingGrams = nullable(number({ min: 0.1, max: 100_000 }), null);

const readSavedMeal = record({
  ...NUTRIENT_FIELDS,
  name: title,
  icon: optional(icon, ''),
  barcode: optional(barcode, ''),
  servingGrams: optional(servingGrams, null),
});
/**
 * The readers stand here without the defaults of readSavedMeal: a default in a change would
 * overwrite what is kept.
 */
const readSavedMealChanges = changes({
  name: title,
  icon,
  barcode,
  servingGrams,
  calories: amount,
  proteinG: amount,
  carbsG: amount,
  fatG: amount,
});

// It is called what the meal was called in the diary.
const readItem = record({ name: text(), ...NUTRIENT_FIELDS });
/**
 * Each item is converted by itself, so that a protein_g within the list is read as proteinG.
 */
const items = listOf((value) => readItem(inCamelCase(value)));
const readTemplate = record({ name: title, icon: optional(icon, ''), items });
const readTemplateChanges = changes({ name: title, icon, items });

const ingredient = record({ name: title, grams: amount, per100g: record(NUTRIENT_FIELDS) });
const ingredients = listOf(ingredient);
const servings = number({ min: 0.1, max: 1000 });
const readRecipe = record({ name: title, icon: optional(icon, ''), servings, ingredients });
const readRecipeChanges = changes({ name: title, icon, servings, ingredients });

type ById = { Params: { id: string } };

interface Shelf<Row extends Kept> {
  /**
   * It has to end with a slash, since the routes for a single row append ":id/" to it.
   */
  path: string;
  key: TableKey<Row>;
  read: Reader<Omit<Row, 'id' | 'personId'>>;
  readChanges(body: unknown): Partial<Omit<Row, 'id'>>;
}

/** A list of one's own, by name. */
function addShelf<Row extends Kept>(app: FastifyInstance, data: Data, { key, path, read, readChanges }: Shelf<Row>) {
  const table = data.table(key);
  const recordOf = ({ personId, ...row }: Readonly<Row>) => row;
  const find = (personId: number, id: string) => {
    const row = table.get(id);
    // A missing row has no personId either, so this one comparison refuses both unknown ids and
    // those of other people, with the same answer.
    if (row?.personId !== personId) throw new Refusal(404, 'This does not exist any more.');
    return row;
  };

  app.get(path, ({ viewer }) =>
    table
      .filter((row) => row.personId === viewer.id)
      .sort((a, b) => a.name.localeCompare(b.name))
      .map(recordOf),
  );
  app.post(path, ({ body, viewer }, reply) => {
    reply.code(201);
    const content = read(inCamelCase(body), 'body');
    // The owner comes after the content, so nothing in a body can put a row on somebody else's
    // list.
    return recordOf(table.insert({ ...content, personId: viewer.id } as Omit<Row, 'id'>));
  });
  // find runs before the body is read: a wrong id is answered with 404 even if the change is
  // invalid too.
  app.patch<ById>(`${path}:id/`, ({ body, params, viewer }) =>
    recordOf(table.update(find(viewer.id, params.id).id, readChanges(inCamelCase(body)))),
  );
  app.delete<ById>(`${path}:id/`, ({ params, viewer }, reply) => {
    // find throws for a row that isn't the viewer's, before anything is removed.
    table.remove(find(viewer.id, params.id).id);
    return reply.code(204).send();
  });
}

/**
 * The kind of row follows from the key, so the compiler checks that both readers fit the table.
 */
export const area: Area = {
  routes(app, { data }) {
    addShelf(app, data, {
      path: '/api/nutrition/saved-meals/',
      key: savedMeals,
      read: readSavedMeal,
      readChanges: readSavedMealChanges,
    });
    addShelf(app, data, {
      path: '/api/nutrition/templates/',
      key: templates,
      read: readTemplate,
      readChanges: readTemplateChanges,
    });
    addShelf(app, data, {
      path: '/api/nutrition/recipes/',
      key: recipes,
      read: readRecipe,
      readChanges: readRecipeChanges,
    });
  },
};
