import { StyleSheet, View } from 'react-native';

import { space, surface } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Button } from '@/shell/widgets/Button';
import { Icon } from '@/shell/widgets/Icon';

import { useCurrentExercise } from '../currentExercise';
import { openExercisePicker } from '../picker';
import { usePlayer, usePlayerStore } from '../state';

/** Says that the owner has deleted the current exercise. */
export function RemovedExercise() {
  const current = useCurrentExercise();
  const player = usePlayerStore();
  const canEdit = usePlayer((state) => state.canEdit);
  if (!current.isRemoved) return null;
  return (
    <View style={styles.card}>
      <Icon name="alert-outline" color="warn" />
      <View style={styles.texts}>
        <AppText>Exercise removed by owner</AppText>
        <AppText type="small" color="soft">
          Your sets, reps, weight and notes are still here.
        </AppText>
        {canEdit && (
          <Button
            label="Replace exercise"
            kind="tonal"
            size="medium"
            onPress={() => openExercisePicker(player, current, true)}
          />
        )}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  card: {
    flexDirection: 'row',
    gap: space.m,
    marginHorizontal: space.l,
    marginBottom: space.m,
    padding: space.l,
    ...surface.raised,
  },
  texts: { flex: 1, alignItems: 'flex-start', gap: space.s },
});
