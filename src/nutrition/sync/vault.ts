import type { AccountStoreAccess } from '@/core/accountStore';

import { normalizeRecipe, normalizeSavedMeal, normalizeTemplate } from '../records';
import type { AnswersSync } from './answers';
import { createList } from './lists';
import type { NutritionStore, VaultActions } from './types';

/** What somebody keeps to log it again. */
export function createVault(access: AccountStoreAccess<NutritionStore>, answers: AnswersSync): VaultActions {
  const savedMeals = createList(access, answers, 'savedMeals', {
    path: '/api/nutrition/saved-meals/',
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
    createSavedMeal: savedMeals.create,
    updateSavedMeal: async (id, changes) => void (await savedMeals.update(id, changes)),
    deleteSavedMeal: savedMeals.remove,

    fetchTemplates: templates.fetch,
    createTemplate: async (fields) => void (await templates.create(fields)),
    updateTemplate: async (id, changes) => void (await templates.update(id, changes)),
    deleteTemplate: templates.remove,

    fetchRecipes: recipes.fetch,
    saveRecipe: async ({ id, ...recipe }) => void (await (id ? recipes.update(id, recipe) : recipes.create(recipe))),
    deleteRecipe: recipes.remove,
  };
}
