import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { appAlert } from '@/shell/dialog/appAlert';
import { space } from '@/shell/theme';
import { Button } from '@/shell/widgets/Button';
import { Field } from '@/shell/widgets/Field';

import type { Meal, MealChanges } from '../../records';
import { AmountFields, amountTexts, readAmounts } from '../../widgets/AmountFields';

export interface AmountsFormProps {
  meal: Meal;
  onSave(changes: MealChanges): void;
}

export function AmountsForm({ meal, onSave }: AmountsFormProps) {
  const [name, setName] = useState(meal.name);
  const [amounts, setAmounts] = useState(() => amountTexts(meal));
  const save = () => {
    if (!name.trim()) return appAlert('Missing name', 'The meal needs a name.');
    const read = readAmounts(amounts);
    if (read) onSave({ name: name.trim(), ...read });
  };
  return (
    <View style={styles.form}>
      <Field label="Name" value={name} onChangeText={setName} maxLength={500} />
      <AmountFields labels={['kcal', 'protein', 'carbs', 'fat']} value={amounts} onChange={setAmounts} />
      <Button label="Save changes" size="large" stretch onPress={save} />
    </View>
  );
}

const styles = StyleSheet.create({ form: { gap: space.l, paddingTop: space.xs } });
