/*
 * Opens a dialog for a saved meal, a template or a recipe, with Cancel, one way to change it, and
 * Delete. The hook returns a single handler that branches on the kind and fills in the shared
 * dialog. The caller supplies the editing of meals and the renaming of templates, while a recipe
 * goes to its own route.
 */
import { router } from 'expo-router';

import { appAlert } from '@/shell/dialog/appAlert';

import type { MealTemplate, SavedMeal } from '../foodRecords';
import { useNutritionStore } from '../store';
import type { Choice } from './choices';

interface VaultMenuOptions {
  openEditSaved(meal: SavedMeal): void;
  rename(template: MealTemplate): void;
}

interface MenuAction {
  text: string;
  onPress(): void;
}

/** What one may do with something of the vault beside eating it. */
export function useVaultMenu({ openEditSaved, rename }: VaultMenuOptions) {
  // Read without subscribing: these are actions, and the menu need not render again when the lists
  // change.
  const { deleteSavedMeal, deleteTemplate, deleteRecipe } = useNutritionStore.getState();

  const ask = (name: string, change: MenuAction, remove: () => Promise<void>) =>
    appAlert(name, 'What do you want to do?', [
      { text: 'Cancel', style: 'cancel' },
      change,
      {
        text: 'Delete',
        style: 'destructive',
        // Nothing waits for the deletion; if it is rejected, a second alert names what is still
        // there.
        onPress: () => void remove().catch(() => appAlert('Error', `Could not delete “${name}”.`)),
      },
    ]);

  return (choice: Choice) => {
    // Foods of the database and recent ones match no case, so nothing opens for them.
    switch (choice.kind) {
      case 'saved': {
        const meal = choice.record;
        // A pending meal gets neither Edit nor Delete, just this notice.
        if (meal.pending) return appAlert(meal.name, 'You can change it once it has reached the server.');
        return ask(meal.name, { text: 'Edit', onPress: () => openEditSaved(meal) }, () => deleteSavedMeal(meal.id));
      }
      case 'template': {
        const template = choice.record;
        return ask(template.name, { text: 'Rename', onPress: () => rename(template) }, () =>
          deleteTemplate(template.id),
        );
      }
      case 'recipe': {
        const { id, name } = choice.record;
        const edit = () => router.push({ pathname: '/nutrition/recipe-editor', params: { id } });
        return ask(name, { text: 'Edit recipe', onPress: edit }, () => deleteRecipe(id));
      }
    }
  };
}
