import { StyleSheet, View } from 'react-native';

import { space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Button } from '@/shell/widgets/Button';
import { CenterCard } from '@/shell/widgets/CenterCard';
import { IconButton } from '@/shell/widgets/IconButton';

export interface NewWorkoutDialogProps {
  isCreating: boolean;
  onBlank(): void;
  onPicker(): void;
  onClose(): void;
}

/** Mount it only while it is open. */
export const NewWorkoutDialog = ({ isCreating, onBlank, onPicker, onClose }: NewWorkoutDialogProps) => (
  <CenterCard label="New Workout" scrim="scrim" closesOutside onClose={onClose}>
    <View style={styles.title}>
      <AppText type="head" role="heading" style={styles.text}>
        New Workout
      </AppText>
      <IconButton icon="close" label="Close" onPress={onClose} />
    </View>
    <AppText color="soft">How do you want to create the workout?</AppText>
    <View style={styles.choices}>
      <Button label="Blank Workout" size="large" stretch busy={isCreating} onPress={onBlank} />
      <AppText type="small" color="muted">
        or
      </AppText>
      <Button label="Exercise Picker" kind="line" size="large" stretch onPress={onPicker} />
    </View>
  </CenterCard>
);

const styles = StyleSheet.create({
  title: { flexDirection: 'row', alignItems: 'center', marginRight: -space.s },
  text: { flex: 1 },
  choices: { alignSelf: 'center', alignItems: 'center', gap: space.s, minWidth: 220, marginTop: space.l },
});
