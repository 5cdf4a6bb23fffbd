import { useState } from 'react';

import { appAlert } from '@/shell/dialog/appAlert';

import type { SavedMeal } from '../records';
import { useNutritionStore } from '../store';
import { beginVaultMeal, emptyVaultMeal, fieldsOf, formOf } from './vault';

/** The sheet for a saved meal. What was typed stays until it is saved, also while the sheet is closed. */
export function useVaultMeal(handleLogSaved: (meal: SavedMeal) => void) {
  const [form, setForm] = useState(emptyVaultMeal);
  const [isShown, setIsShown] = useState(false);
  const [isSaving, setIsSaving] = useState(false);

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
  const handleCreateSaved = async (next?: 'log') => {
    if (isSaving) return;
    if (!form.name.trim()) return appAlert('Missing name', 'Give your meal a name.');
    setIsSaving(true);
    try {
      const meal = await save();
      resetCreateForm();
      if (next === 'log') handleLogSaved(meal);
    } catch {
      appAlert('Error', 'Could not save meal.');
    }
    setIsSaving(false);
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
    onSave: (next?: 'log') => void handleCreateSaved(next),
  };
}
