import { StyleSheet, View } from 'react-native';

import { space } from '@/shell/theme';
import { Button } from '@/shell/widgets/Button';

interface SaveButtonsProps {
  onCancel(): void;
  onSave(): void;
  label?: string;
  disabled?: boolean;
  busy?: boolean;
  /** False where what is being saved can't be left. */
  canCancel?: boolean;
}

/** At the bottom of a sheet that changes something. */
export const SaveButtons = ({
  onCancel,
  onSave,
  label = 'Save',
  disabled,
  busy,
  canCancel = true,
}: SaveButtonsProps) => (
  <View style={styles.buttons}>
    <View style={styles.button}>
      <Button label="Cancel" kind="quiet" size="large" stretch disabled={!canCancel} onPress={onCancel} />
    </View>
    <View style={styles.button}>
      <Button label={label} size="large" stretch disabled={disabled} busy={busy} onPress={onSave} />
    </View>
  </View>
);

const styles = StyleSheet.create({
  buttons: { flexDirection: 'row', gap: space.s },
  button: { flex: 1 },
});
