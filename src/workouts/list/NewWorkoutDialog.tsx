import { StyleSheet, View } from 'react-native';

import { space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Button } from '@/shell/widgets/Button';

import { DialogCard } from '@/shell/widgets/DialogCard';

export interface NewWorkoutDialogProps {
  isCreating: boolean;
  onBlank(): void;
  onPicker(): void;
  onClose(): void;
}

/** Mount it only while it is open. */
export const NewWorkoutDialog = ({ isCreating, onBlank, onPicker, onClose }: NewWorkoutDialogProps) => (
  <DialogCard title="New Workout" onClose={onClose}>
    <AppText color="soft">How do you want to create the workout?</AppText>
    <View style={styles.choices}>
      <Button label="Blank Workout" size="large" stretch busy={isCreating} onPress={onBlank} />
      <AppText type="small" color="muted">
        or
      </AppText>
      <Button label="Exercise Picker" kind="line" size="large" stretch onPress={onPicker} />
    </View>
  </DialogCard>
);

const styles = StyleSheet.create({
  choices: { alignSelf: 'center', alignItems: 'center', gap: space.s, minWidth: 220 },
});
