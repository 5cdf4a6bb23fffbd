/*
 * Offers the actions on one logged meal in a sheet and swaps the list for a form where an action
 * needs input. `mode` picks what the sheet shows. Form changes go through `change` and the copying
 * and saving actions through `run`, and both close the sheet only after success. Deleting differs:
 * it closes the sheet first and then asks.
 */
import { useState } from 'react';

import { addDaysIso } from '@/core/localDate';
import { appAlert } from '@/shell/dialog/appAlert';
import { DraftNote, useForm } from '@/shell/form';
import { useWork } from '@/shell/useWork';
import { ActionRow } from '@/shell/widgets/rows/ActionRow';
import { Sheet } from '@/shell/widgets/layers/Sheet';

import type { Meal, MealChanges } from '../../records';
import { useNutritionStore } from '../../store';
import { reloadDay } from '../load';
import { AmountsForm, textsOf } from './AmountsForm';
import { DayForm } from './DayForm';
import { TimeForm } from './TimeForm';

export type MealMenuMode = 'root' | 'edit' | 'time' | 'day';

export interface MealMenuProps {
  meal: Meal;
  /**
   * Read on the first render only; changing it later doesn't move an open menu.
   */
  initialMode?: MealMenuMode;
  onClose(): void;
}

/** What can be done with a logged meal. */
export function MealMenu({ meal, initialMode = 'root', onClose }: MealMenuProps) {
  const [mode, setMode] = useState(initialMode);
  const { run: work } = useWork({ alert: 'Error' });
  const { id, name, date } = meal;
  // The two other forms hold one value each, which closing them cancels.
  const kept = useForm('loggedMeal', textsOf(meal), id);
  // After a failure the sheet stays open. The result goes back to `AmountsForm`, which needs it to
  // decide whether its draft is finished.
  const run = async (action: () => Promise<unknown>) => {
    const isDone = await work(action, () => 'Action failed. Try again.');
    if (isDone) onClose();
    return isDone;
  };
  // Taken without subscribing, since only the actions are used here.
  const store = useNutritionStore.getState();
  const change = (changes: MealChanges) => run(() => store.updateMeal(id, changes));

  // The reload isn't awaited, so the sheet can close as soon as the copy is made.
  const duplicate = async () => {
    await store.copyMeal(id);
    void reloadDay(date);
  };
  // The date counts from the meal's own: one logged on 2025-03-04 is copied to 2025-03-05.
  const copyToTomorrow = async () => {
    await store.copyMeal(id, { date: addDaysIso(date, 1) });
    appAlert('Copied', 'Meal copied to tomorrow.');
  };
  // Only the name, calories and three macros are carried over; the time and the other nutrients
  // stay behind.
  const saveToVault = async () => {
    const { calories, protein_g, carbs_g, fat_g } = meal;
    await store.createSavedMeal({ name, icon: 'food', barcode: '', calories, protein_g, carbs_g, fat_g });
    appAlert('Saved', 'Meal added to your vault.');
  };
  // The alert outlives the closed sheet, and only its "Delete" button removes the meal.
  const askToDelete = () => {
    onClose();
    appAlert('Delete meal', `Remove "${name}"?`, [
      { text: 'Cancel', style: 'cancel' },
      { text: 'Delete', style: 'destructive', onPress: () => void store.deleteMeal(id) },
    ]);
  };

  return (
    <Sheet title={name} beside={mode === 'edit' && <DraftNote of={kept} />} onClose={onClose}>
      {mode === 'root' && (
        <>
          <ActionRow icon="pencil-outline" label="Edit name & amounts" onPress={() => setMode('edit')} />
          <ActionRow icon="clock-outline" label="Change time" onPress={() => setMode('time')} />
          <ActionRow icon="calendar-arrow-right" label="Move to another day" onPress={() => setMode('day')} />
          <ActionRow icon="content-copy" label="Duplicate (same day)" onPress={() => void run(duplicate)} />
          <ActionRow icon="calendar-plus" label="Copy to tomorrow" onPress={() => void run(copyToTomorrow)} />
          <ActionRow icon="bookmark-outline" label="Save to my vault" onPress={() => void run(saveToVault)} />
          <ActionRow icon="trash-can-outline" label="Delete" isDangerous onPress={askToDelete} />
        </>
      )}
      {mode === 'edit' && <AmountsForm kept={kept} onSave={change} />}
      {mode === 'time' && <TimeForm time={meal.time} onSave={(changes) => void change(changes)} />}
      {mode === 'day' && <DayForm date={date} onSave={(changes) => void change(changes)} />}
    </Sheet>
  );
}
