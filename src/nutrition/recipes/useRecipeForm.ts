import { useEffect, useState } from 'react';

import { appAlert } from '@/shell/dialog/appAlert';
import { useForm } from '@/shell/form';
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
  /** What was put into a recipe that hadn't arrived by then. */
  added: readonly RecipeIngredient[];
}

const emptyRecipe: RecipeForm = { name: '', servings: '4', ingredients: [], added: [] };

const formOf = ({ name, servings, ingredients }: Recipe): RecipeForm => ({
  name,
  servings: String(servings),
  ingredients,
  added: [],
});

/** A new recipe, or the one with that id. `onSaved` follows once the server has it. */
export function useRecipeForm(id: string | undefined, onSaved: () => void) {
  const { fetchRecipes, saveRecipe } = useNutritionStore.getState();
  const known = useNutritionStore((store) => store.recipes.find((recipe) => id && String(recipe.id) === id));
  const [isLoading, setIsLoading] = useState(Boolean(id && !known));
  const { isBusy, run } = useWork({ alert: 'Error' });
  const [isSaved, setIsSaved] = useState(false);
  const [recipe, setRecipe] = useState<Recipe>();
  const kept = useForm('recipe', recipe ? formOf(recipe) : emptyRecipe, id);
  const { form, change } = kept;
  const ingredients = [...form.ingredients, ...form.added];
  /** Also those that were changed on an earlier visit. */
  const isListKnown = !id || recipe !== undefined || kept.typed.ingredients !== undefined;
  const setIngredients = (next: readonly RecipeIngredient[]) =>
    change(isListKnown ? { ingredients: next, added: [] } : { added: next });

  // Once: what the server says later changes nothing under somebody's hands.
  if (known && !recipe) setRecipe(known);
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
    if (ingredients.length === 0) return appAlert('No ingredients', 'Add at least one ingredient.');
    const saved = { id: recipe?.id, name, servings: servingsIn(form.servings), ingredients };
    // A tap while the screen closes would make a second one.
    if (isSaved) return;
    const isDone = await run(
      () => saveRecipe(saved),
      () => 'Could not save the recipe. Try again.',
    );
    setIsSaved(isDone);
    if (!isDone) return;
    kept.finish();
    onSaved();
  };

  return {
    kept,
    form: { ...form, ingredients },
    isNew: !recipe,
    /** Saved before it is there, it would become a second recipe. */
    isLoading: isLoading && !recipe,
    isSaving: isBusy || isSaved,
    change,
    add: (ingredient: RecipeIngredient) => setIngredients([...ingredients, ingredient]),
    remove: (position: number) => setIngredients(ingredients.filter((_, index) => index !== position)),
    weigh: (position: number, grams: number) =>
      setIngredients(ingredients.map((one, index) => (index === position ? { ...one, grams } : one))),
    save,
  };
}
