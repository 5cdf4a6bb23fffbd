import type { AccountStoreAccess } from '@/core/accountStore';
import { client } from '@/core/api/client';
import { findMade, saysAll } from '@/core/api/findMade';
import { secureRandomUuid } from '@/core/installation';
import { defineAction } from '@/core/queue/defineAction';
import { rememberViewer } from '@/core/session/viewer';
import { eachOf } from '@/core/api/paging';

import {
  normalizeRecipe,
  normalizeSavedMeal,
  normalizeTemplate,
  type SavedMeal,
  type SavedMealFields,
} from '../foodRecords';
import { changeKept, type AnswersSync } from './answers';
import { createList } from './lists';
import type { Answers, NutritionStore, VaultActions } from './types';

const SAVED_MEALS_PATH = '/api/nutrition/saved-meals/';

export interface NewSavedMeal {
  /** The device's own name for it, by which the server knows a repeated create. */
  clientId: string;
  fields: SavedMealFields;
}

const pendingSavedMeal = ({ clientId, fields }: NewSavedMeal): SavedMeal => ({
  ...normalizeSavedMeal(fields),
  id: clientId,
  pending: true,
});

const withSavedMeal = (answers: Answers, meal: SavedMeal): Answers => {
  const others = answers.savedMeals.filter(({ id }) => id !== meal.id);
  return { ...answers, savedMeals: [...others, meal].sort((a, b) => a.name.localeCompare(b.name)) };
};

/** A food that somebody describes in the aisle is eaten now, and reaches the vault once there is reception. */
export const queueSavedMeal = defineAction<NewSavedMeal, Answers, SavedMeal>('savedMeal.add', {
  strategy: 'replace',
  dedupeKey: ({ clientId }) => `savedMeal.add:${clientId}`,
  keepsRefused: true,
  change: (shown, added) => withSavedMeal(shown, pendingSavedMeal(added)),
  reconcile: withSavedMeal,
  async find({ fields }, since) {
    const found = await findMade(since, { path: SAVED_MEALS_PATH, isIt: saysAll(fields) });
    return found && normalizeSavedMeal(found.data);
  },
  async send({ clientId, fields }) {
    const isSameViewer = rememberViewer();
    const { data } = await client.post(SAVED_MEALS_PATH, fields, { idempotencyKey: clientId });
    const meal = normalizeSavedMeal(data);
    const addTo = (kept: object) => [...eachOf(kept, normalizeSavedMeal), meal];
    if (isSameViewer()) await changeKept(SAVED_MEALS_PATH, addTo);
    return meal;
  },
});

/** What somebody keeps to log it again. */
export function createVault(access: AccountStoreAccess<NutritionStore>, answers: AnswersSync): VaultActions {
  const savedMeals = createList(access, answers, 'savedMeals', {
    path: SAVED_MEALS_PATH,
    toItem: normalizeSavedMeal,
    isByName: true,
  });
  const templates = createList(access, answers, 'templates', {
    path: '/api/nutrition/templates/',
    toItem: normalizeTemplate,
    isByName: true,
  });
  const recipes = createList(access, answers, 'recipes', {
    path: '/api/nutrition/recipes/',
    toItem: normalizeRecipe,
    isByName: true,
  });
  return {
    fetchSavedMeals: savedMeals.fetch,
    async createSavedMeal(fields) {
      const added = { clientId: secureRandomUuid(), fields };
      await queueSavedMeal(added);
      return pendingSavedMeal(added);
    },
    updateSavedMeal: savedMeals.replace,
    deleteSavedMeal: savedMeals.remove,

    fetchTemplates: templates.fetch,
    createTemplate: async (fields) => void (await templates.create(fields)),
    updateTemplate: async (id, changes) => void (await templates.update(id, changes)),
    deleteTemplate: templates.remove,

    fetchRecipes: recipes.fetch,
    saveRecipe: async ({ id, ...recipe }) => void (await (id ? recipes.replace(id, recipe) : recipes.create(recipe))),
    deleteRecipe: recipes.remove,
  };
}
