/*
 * Logs a meal by hand: a name, amounts and notes, for a section chosen with chips. The fields live
 * in a form draft, the chosen section in state of its own. Saving checks the input, passes the
 * meal to the store's addMeal through `run`, and only after success finishes the draft and closes
 * the sheet.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import type { LocalDate } from '@/core/localDate';
import { appAlert } from '@/shell/dialog/appAlert';
import { DraftNote, useForm } from '@/shell/form';
import { space } from '@/shell/theme';
import { useWork } from '@/shell/useWork';
import { Button } from '@/shell/widgets/Button';
import { Field } from '@/shell/widgets/Field';
import { Sheet } from '@/shell/widgets/layers/Sheet';

import { useNutritionStore } from '../../store';
import { AmountFields, noAmounts, readAmounts } from '../../widgets/AmountFields';
import { SlotChips } from '../../widgets/SlotChips';
import { timeNow } from '../mealTimes';
import type { DiarySection } from '../sections';

export interface QuickAddSheetProps {
  day: LocalDate;
  sections: readonly DiarySection[];
  /** The key of the section that is chosen at first. */
  mealType: string;
  onClose(): void;
}

/** For a meal whose amounts somebody knows. */
export function QuickAddSheet({ day, sections, mealType, onClose }: QuickAddSheetProps) {
  // Not kept: who opens the sheet from another section wants that one.
  const [type, setType] = useState(mealType);
  // The name 'meal' carries neither day nor section, so the draft isn't tied to the one the sheet
  // was opened for.
  const kept = useForm('meal', { name: '', amounts: noAmounts, notes: '' });
  const { form, change } = kept;
  // isSaving disables the button while the work runs, so that a second press doesn't add the meal
  // twice.
  const { isBusy: isSaving, run } = useWork({ alert: 'Error' });

  const save = async () => {
    // Trimmed before the check, so that a name of nothing but blanks counts as missing.
    const [name, notes] = [form.name.trim(), form.notes.trim()];
    if (!name) return appAlert('Missing info', 'Please enter a meal name.');
    // Without readable amounts saving ends here, before anything reaches the store, and the sheet
    // stays open.
    const read = readAmounts(form.amounts);
    if (!read) return;
    // The time is taken on saving, not on opening, and goes with whatever day is shown: a meal
    // logged this evening for yesterday gets yesterday's date and this evening's time.
    const meal = { date: day, time: timeNow(), meal_type: type, name, ...read, notes };
    // getState reads the store at this moment without subscribing the sheet to its changes.
    const isSaved = await run(
      () => useNutritionStore.getState().addMeal(meal),
      () => 'Could not save meal. Try again.',
    );
    // After a failure neither of the next two steps runs: the sheet stays open with its input for
    // another try.
    if (!isSaved) return;
    kept.finish();
    onClose();
  };

  return (
    <Sheet
      title="Log a meal"
      beside={<DraftNote of={kept} />}
      onClose={onClose}
      footer={
        <Button
          label={isSaving ? 'Saving...' : 'Log Meal'}
          size="large"
          stretch
          disabled={isSaving}
          onPress={() => void save()}
        />
      }
    >
      <View style={styles.form}>
        <View style={styles.chips}>
          <SlotChips slots={sections} chosen={type} onChoose={setType} />
        </View>
        <Field
          label="Meal name *"
          placeholder="e.g. Chicken & rice"
          value={form.name}
          onChangeText={(name) => change({ name })}
          maxLength={500}
          autoFocus
        />
        <AmountFields
          labels={['Calories', 'Protein (g)', 'Carbs (g)', 'Fat (g)']}
          value={form.amounts}
          onChange={(amounts) => change({ amounts })}
        />
        <Field
          label="Notes (optional)"
          placeholder="Any notes..."
          value={form.notes}
          onChangeText={(notes) => change({ notes })}
          maxLength={2000}
        />
      </View>
    </Sheet>
  );
}

const styles = StyleSheet.create({
  form: { gap: space.l, paddingTop: space.xs },
  // To the edges of the sheet.
  chips: { marginHorizontal: -space.l },
});
