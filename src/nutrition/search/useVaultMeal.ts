/*
 * Keeps the form of a saved meal, opens and closes its sheet, and writes the result to the store.
 * Setting the edited meal swaps the form between that meal's values and those of a new one. Saving
 * checks the form first, then stores it, lets the typed text go, closes the sheet and, on request,
 * hands the meal on to be logged.
 */
import { useState } from 'react';

import { appAlert } from '@/shell/dialog/appAlert';
import { readNumber, useForm } from '@/shell/form';
import { useWork } from '@/shell/useWork';

import { GRAMS } from '../amountKinds';
import type { SavedMeal } from '../foodRecords';
import { useNutritionStore } from '../store';
import { emptyVaultMeal, fieldsOf, formOf, type GivenVaultMeal, goesOnWith, labelProblem } from './vault';

/** The sheet for a saved meal. What was typed stays until it is saved, also while the sheet is closed. */
export function useVaultMeal(handleLogSaved: (meal: SavedMeal) => void) {
  /** The one that is changed; none for a new one. */
  const [edited, setEdited] = useState<SavedMeal | null>(null);
  const kept = useForm('vaultMeal', edited ? formOf(edited) : emptyVaultMeal, edited?.id);
  const { form, change, letGo } = kept;
  const [isShown, setIsShown] = useState(false);
  const { isBusy: isSaving, run } = useWork({ alert: 'Error' });

  const open = (meal: SavedMeal | null) => {
    setEdited(meal);
    setIsShown(true);
  };
  const close = () => {
    setIsShown(false);
    setEdited(null);
  };
  const begin = (given: GivenVaultMeal = {}) => {
    // Letting go comes first, or the given values would be dropped with the old text. With barcode
    // 111 left in the form, a meal begun with 222 starts afresh; with no barcode left, the text
    // stays.
    if (!goesOnWith(form, given)) letGo();
    if (Object.keys(given).length > 0) change(given);
    open(null);
  };

  const save = async (): Promise<SavedMeal> => {
    const { createSavedMeal, updateSavedMeal, savedMeals } = useNutritionStore.getState();
    const fields = fieldsOf(form);
    if (form.id === null) return createSavedMeal(fields);
    await updateSavedMeal(form.id, fields);
    // Comes from the list as it was before the update, so the typed fields are laid over it; what
    // the form does not return as a field, such as the id, is kept from the old record.
    const known = savedMeals.find(({ id }) => id === form.id);
    return { ...known!, ...fields, serving_grams: fields.serving_grams ?? null };
  };
  const handleCreateSaved = (next?: 'log') => {
    if (!form.name.trim()) return appAlert('Missing name', 'Give your meal a name.');
    // The fields say it themselves.
    if (labelProblem(form) || readNumber(form.servingSize, GRAMS).problem) return;
    void run(
      async () => {
        // A failed save throws here, so the steps below are skipped: the text stays and the sheet
        // remains open for another try.
        const meal = await save();
        letGo();
        close();
        if (next === 'log') handleLogSaved(meal);
      },
      () => 'Could not save meal.',
    );
  };

  return {
    form,
    kept,
    isShown,
    isSaving,
    onChange: change,
    begin,
    openEditSaved: open,
    /** What is being saved has to end first. */
    onClose: () => isSaving || close(),
    onSave: handleCreateSaved,
  };
}
