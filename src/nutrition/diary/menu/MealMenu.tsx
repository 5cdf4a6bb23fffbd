import { useState } from 'react';

import { addDaysIso } from '@/core/localDate';
import { appAlert } from '@/shell/dialog/appAlert';
import { useWork } from '@/shell/useWork';
import { ActionRow } from '@/shell/widgets/rows/ActionRow';
import { Sheet } from '@/shell/widgets/layers/Sheet';

import type { Meal, MealChanges } from '../../records';
import { useNutritionStore } from '../../store';
import { reloadDay } from '../load';
import { AmountsForm } from './AmountsForm';
import { DayForm } from './DayForm';
import { TimeForm } from './TimeForm';

export type MealMenuMode = 'root' | 'edit' | 'time' | 'day';

export interface MealMenuProps {
  meal: Meal;
  initialMode?: MealMenuMode;
  onClose(): void;
}

/** What can be done with a logged meal. */
export function MealMenu({ meal, initialMode = 'root', onClose }: MealMenuProps) {
  const [mode, setMode] = useState(initialMode);
  const { run: work } = useWork({ alert: 'Error' });
  const { id, name, date } = meal;
  const run = async (action: () => Promise<unknown>) => {
    if (await work(action, () => 'Action failed. Try again.')) onClose();
  };
  const store = useNutritionStore.getState();
  const change = (changes: MealChanges) => void run(() => store.updateMeal(id, changes));

  const duplicate = async () => {
    await store.copyMeal(id);
    void reloadDay(date);
  };
  const copyToTomorrow = async () => {
    await store.copyMeal(id, { date: addDaysIso(date, 1) });
    appAlert('Copied', 'Meal copied to tomorrow.');
  };
  const saveToVault = async () => {
    const { calories, protein_g, carbs_g, fat_g } = meal;
    await store.createSavedMeal({ name, icon: 'food', barcode: '', calories, protein_g, carbs_g, fat_g });
    appAlert('Saved', 'Meal added to your vault.');
  };
  const askToDelete = () => {
    onClose();
    appAlert('Delete meal', `Remove "${name}"?`, [
      { text: 'Cancel', style: 'cancel' },
      { text: 'Delete', style: 'destructive', onPress: () => void store.deleteMeal(id) },
    ]);
  };

  return (
    <Sheet title={name} onClose={onClose}>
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
      {mode === 'edit' && <AmountsForm meal={meal} onSave={change} />}
      {mode === 'time' && <TimeForm time={meal.time} onSave={change} />}
      {mode === 'day' && <DayForm date={date} onSave={change} />}
    </Sheet>
  );
}
