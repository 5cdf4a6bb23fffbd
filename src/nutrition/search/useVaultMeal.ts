import { useState } from 'react';

import { appAlert } from '@/shell/dialog/appAlert';
import { readNumber } from '@/shell/form/typedNumber';
import { useWork } from '@/shell/useWork';

import { GRAMS } from '../amountKinds';
import type { SavedMeal } from '../foodRecords';
import { useNutritionStore } from '../store';
import { beginVaultMeal, emptyVaultMeal, fieldsOf, formOf, labelProblem } from './vault';

/** The sheet for a saved meal. What was typed stays until it is saved, also while the sheet is closed. */
export function useVaultMeal(handleLogSaved: (meal: SavedMeal) => void) {
  const [form, setForm] = useState(emptyVaultMeal);
  const [isShown, setIsShown] = useState(false);
  const { isBusy: isSaving, run } = useWork({ alert: 'Error' });

  const openWith = (next: typeof form) => {
    setForm(next);
    setIsShown(true);
  };
  const resetCreateForm = () => {
    setIsShown(false);
    setForm(emptyVaultMeal);
  };

  const save = async (): Promise<SavedMeal> => {
    const { createSavedMeal, updateSavedMeal, savedMeals } = useNutritionStore.getState();
    const fields = fieldsOf(form);
    if (form.id === null) return createSavedMeal(fields);
    await updateSavedMeal(form.id, fields);
    const known = savedMeals.find(({ id }) => id === form.id);
    return { ...known!, ...fields, serving_grams: fields.serving_grams ?? null };
  };
  const handleCreateSaved = (next?: 'log') => {
    if (!form.name.trim()) return appAlert('Missing name', 'Give your meal a name.');
    // The fields say it themselves.
    if (labelProblem(form) || readNumber(form.servingSize, GRAMS).problem) return;
    void run(
      async () => {
        const meal = await save();
        resetCreateForm();
        if (next === 'log') handleLogSaved(meal);
      },
      () => 'Could not save meal.',
    );
  };

  return {
    form,
    isShown,
    isSaving,
    onChange: (fields: Partial<typeof form>) => setForm((before) => ({ ...before, ...fields })),
    begin: (given?: Parameters<typeof beginVaultMeal>[1]) => openWith(beginVaultMeal(form, given)),
    openEditSaved: (meal: SavedMeal) => openWith(formOf(meal)),
    /** What is being saved has to end first. */
    onClose: () => isSaving || setIsShown(false),
    onSave: handleCreateSaved,
  };
}
