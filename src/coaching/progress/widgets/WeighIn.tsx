import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { BODY_WEIGHT } from '@/nutrition/amountKinds';
import { useNutritionStore } from '@/nutrition/store';
import { FormInput, readNumber } from '@/shell/form';
import { space } from '@/shell/theme';
import { useWork } from '@/shell/useWork';
import { Button } from '@/shell/widgets/Button';

import { useProgressStore } from '../store';

/** Takes today's weight. What wasn't saved stays in the field, though not until tomorrow, when it would be wrong. */
export function WeighIn() {
  const [text, setText] = useState('');
  const { isBusy, run } = useWork({ alert: 'Error' });
  const { value: weightKg } = readNumber(text, BODY_WEIGHT);
  const log = () => {
    if (weightKg === null || isBusy) return;
    void run(async () => {
      await useNutritionStore.getState().logWeight(weightKg);
      setText('');
      void useProgressStore.getState().loadPart('weight');
    }, 'Could not save your weight.');
  };
  return (
    <View style={styles.row}>
      <View style={styles.field}>
        <FormInput
          label="Today's weight (kg)"
          number={BODY_WEIGHT}
          value={text}
          onChangeText={setText}
          onSubmitEditing={log}
          returnKeyType="done"
        />
      </View>
      <Button label="LOG" kind="tonal" size="large" busy={isBusy} disabled={weightKg === null} onPress={log} />
    </View>
  );
}

const styles = StyleSheet.create({
  // The field's label stands on its outline, which the header would cover.
  row: { flexDirection: 'row', alignItems: 'center', gap: space.s, marginVertical: space.s },
  field: { flex: 1 },
});
