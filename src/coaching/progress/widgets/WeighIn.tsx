import { StyleSheet, View } from 'react-native';

import { FormInput } from '@/shell/form';
import { space } from '@/shell/theme';
import { Button } from '@/shell/widgets/Button';

import type { WeightProgress } from '../../progressRecords';
import { useWeightField } from './useWeightField';

/** Takes today's weight, with or without reception. */
export function WeighIn({ entries }: Pick<WeightProgress, 'entries'>) {
  const { field, canLog, log } = useWeightField({ entries });
  return (
    <View style={styles.row}>
      <View style={styles.field}>
        <FormInput label="Today's weight (kg)" {...field} />
      </View>
      <Button label="LOG" kind="tonal" size="large" disabled={!canLog} onPress={log} />
    </View>
  );
}

const styles = StyleSheet.create({
  // The field's label stands on its outline, which the header would cover.
  row: { flexDirection: 'row', alignItems: 'center', gap: space.s, marginVertical: space.s },
  field: { flex: 1 },
});
