/*
 * Edits the name and amounts of a logged meal as texts and turns them into `MealChanges` only on
 * saving. The texts live in `kept`, which belongs to the caller, and `textsOf` gives their
 * starting values. `kept.finish()` runs only once `onSave` has resolved to true, so a failed save
 * doesn't end the draft.
 */
import { StyleSheet, View } from 'react-native';

import { appAlert } from '@/shell/dialog/appAlert';
import type { Form } from '@/shell/form';
import { space } from '@/shell/theme';
import { Button } from '@/shell/widgets/Button';
import { Field } from '@/shell/widgets/Field';

import type { Meal, MealChanges } from '../../records';
import { AmountFields, type AmountTexts, amountTexts, readAmounts } from '../../widgets/AmountFields';

export interface MealTexts {
  name: string;
  amounts: AmountTexts;
}

export const textsOf = (meal: Meal): MealTexts => ({ name: meal.name, amounts: amountTexts(meal) });

export interface AmountsFormProps {
  kept: Form<MealTexts>;
  /** Resolves to whether it went through. */
  onSave(changes: MealChanges): Promise<boolean>;
}

export function AmountsForm({ kept, onSave }: AmountsFormProps) {
  const { form, change } = kept;
  // A name of spaces alone counts as missing, and the trimmed one is sent. When `readAmounts`
  // gives nothing, the save ends there without calling `onSave`.
  const save = async () => {
    const name = form.name.trim();
    if (!name) return appAlert('Missing name', 'The meal needs a name.');
    const read = readAmounts(form.amounts);
    if (read && (await onSave({ name, ...read }))) kept.finish();
  };
  return (
    <View style={styles.form}>
      <Field label="Name" value={form.name} onChangeText={(name) => change({ name })} maxLength={500} />
      <AmountFields
        labels={['kcal', 'protein', 'carbs', 'fat']}
        value={form.amounts}
        onChange={(amounts) => change({ amounts })}
      />
      <Button label="Save changes" size="large" stretch onPress={() => void save()} />
    </View>
  );
}

const styles = StyleSheet.create({ form: { gap: space.l, paddingTop: space.xs } });
