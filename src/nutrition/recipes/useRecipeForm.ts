import { useEffect, useState } from 'react';

import { appAlert } from '@/shell/dialog/appAlert';
import { readNumber } from '@/shell/form/typedNumber';
import { useWork } from '@/shell/useWork';

import { SERVINGS } from '../amountKinds';
import type { Recipe, RecipeIngredient } from '../foodRecords';
import { useNutritionStore } from '../store';
import { servingsIn } from './servings';

interface RecipeForm {
  name: string;
  /** As it was typed. */
  servings: string;
  ingredients: readonly RecipeIngredient[];
}

const emptyRecipe: RecipeForm = { name: '', servings: '4', ingredients: [] };

const formOf = ({ name, servings, ingredients }: Recipe): RecipeForm => ({
  name,
  servings: String(servings),
  ingredients,
});

/** A new recipe, or the one with that id. `onSaved` follows once the server has it. */
export function useRecipeForm(id: string | undefined, onSaved: () => void) {
  const { fetchRecipes, saveRecipe } = useNutritionStore.getState();
  const known = useNutritionStore((store) => store.recipes.find((recipe) => id && String(recipe.id) === id));
  const [isLoading, setIsLoading] = useState(Boolean(id && !known));
  const { isBusy, run } = useWork({ alert: 'Error' });
  const [isSaved, setIsSaved] = useState(false);
  const [recipe, setRecipe] = useState<Recipe>();
  const [typed, setTyped] = useState<Partial<RecipeForm>>({});
  const form: RecipeForm = { ...emptyRecipe, ...(recipe && formOf(recipe)), ...typed };

  // Once, and only what nobody has touched. What was added to the dish meanwhile joins what is in it.
  if (known && !recipe) {
    setRecipe(known);
    if (typed.ingredients) setTyped({ ...typed, ingredients: [...known.ingredients, ...typed.ingredients] });
  }
  useEffect(() => {
    if (!isLoading) return;
    const end = () => setIsLoading(false);
    fetchRecipes().then(end, end);
  }, [isLoading, fetchRecipes]);

  const save = async () => {
    const name = form.name.trim();
    if (!name) return appAlert('Missing name', 'Give your recipe a name.');
    const { problem } = readNumber(form.servings, SERVINGS);
    // The field may be out of sight.
    if (problem) return appAlert('Servings', problem);
    if (form.ingredients.length === 0) return appAlert('No ingredients', 'Add at least one ingredient.');
    const { servings, ingredients } = form;
    const saved = { id: recipe?.id, name, servings: servingsIn(servings), ingredients: [...ingredients] };
    // A tap while the screen closes would make a second one.
    if (isSaved) return;
    const isDone = await run(
      () => saveRecipe(saved),
      () => 'Could not save the recipe. Try again.',
    );
    setIsSaved(isDone);
    if (isDone) onSaved();
  };

  const change = (fields: Partial<RecipeForm>) => setTyped((before) => ({ ...before, ...fields }));
  return {
    form,
    isNew: !recipe,
    /** Saved before it is there, it would become a second recipe. */
    isLoading: isLoading && !recipe,
    isSaving: isBusy || isSaved,
    change,
    add: (ingredient: RecipeIngredient) => change({ ingredients: [...form.ingredients, ingredient] }),
    remove: (position: number) => change({ ingredients: form.ingredients.filter((_, index) => index !== position) }),
    weigh: (position: number, grams: number) =>
      change({
        ingredients: form.ingredients.map((one, index) => (index === position ? { ...one, grams } : one)),
      }),
    save,
  };
}
