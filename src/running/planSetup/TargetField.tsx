/*
 * Shows either a button to set a target time or the wheels to turn it, depending on whether there
 * is a value. It keeps no state: both the switch and the time come from the parent.
 */
import { StyleSheet, View } from 'react-native';

import { FieldLabel, PickerField } from '@/shell/form';
import { space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Button } from '@/shell/widgets/Button';

import { TimeWheel } from './TimeWheel';

interface TargetFieldProps {
  /**
   * In seconds. Null means no target, which differs from a target of 0.
   */
  valueS: number | null;
  onChange(valueS: number | null): void;
  /** Chooses a time to start from. */
  onSet(): void;
}

/**
 * `onSet` takes no time because the starting value depends on the distance, which only the parent
 * knows. "Remove target" reports null, and that brings the button back.
 */
export const TargetField = ({ valueS, onChange, onSet }: TargetFieldProps) => (
  <View>
    <FieldLabel>TARGET TIME (OPTIONAL)</FieldLabel>
    {valueS === null ? (
      <View style={styles.none}>
        <PickerField label="Set a target time" icon="timer-outline" endIcon="plus" onPress={onSet} />
        <AppText type="small" color="muted">
          No target? The plan trains you from your current fitness and predicts your finish.
        </AppText>
      </View>
    ) : (
      <>
        <TimeWheel valueS={valueS} ground="ground" onChange={onChange} />
        <View style={styles.remove}>
          <Button label="Remove target" kind="text" size="small" onPress={() => onChange(null)} />
        </View>
      </>
    )}
  </View>
);

const styles = StyleSheet.create({
  none: { gap: space.s },
  remove: { alignItems: 'center', marginTop: space.s },
});
