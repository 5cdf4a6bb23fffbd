import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { useNutritionStore } from '@/nutrition/store';
import { space } from '@/shell/theme';
import { useSaving } from '@/shell/useSaving';
import { Button } from '@/shell/widgets/Button';
import { Field } from '@/shell/widgets/Field';

import { useProgressStore } from '../store';
import { weightFrom } from '../weighIn';

/** Takes today's weight. What wasn't saved stays in the field. */
export function WeighIn() {
  const [text, setText] = useState('');
  const { isSaving, save } = useSaving();
  const weightKg = weightFrom(text);
  const log = () => {
    if (weightKg === null || isSaving) return;
    void save(async () => {
      await useNutritionStore.getState().logWeight(weightKg);
      setText('');
      void useProgressStore.getState().loadPart('weight');
    }, 'Could not save your weight.');
  };
  return (
    <View style={styles.row}>
      <View style={styles.field}>
        <Field
          label="Today's weight"
          placeholder="kg"
          value={text}
          onChangeText={setText}
          onSubmitEditing={log}
          keyboardType="decimal-pad"
          returnKeyType="done"
          autoComplete="off"
        />
      </View>
      <Button label="LOG" kind="tonal" size="large" busy={isSaving} disabled={weightKg === null} onPress={log} />
    </View>
  );
}

const styles = StyleSheet.create({
  // The field's label stands on its outline, which the header would cover.
  row: { flexDirection: 'row', alignItems: 'center', gap: space.s, marginVertical: space.s },
  field: { flex: 1 },
});
