/*
 * Shows one exercise of a session with its targets, its rest and any coach notes, beside buttons
 * to edit and remove it. It keeps no state and leaves both actions to its parent.
 */
import { StyleSheet, View } from 'react-native';

import { size, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { IconButton } from '@/shell/widgets/IconButton';

import type { SessionExercise } from '../../sessionRecords';
import { targetsOf } from '../exerciseTexts';

export interface ExerciseRowProps {
  ex: SessionExercise;
  onEdit(): void;
  onRemove(): void;
}

/**
 * The double negation turns empty notes into false, which draws nothing; a bare empty string would
 * land in a View, where React Native wants text inside a Text.
 */
export const ExerciseRow = ({ ex, onEdit, onRemove }: ExerciseRowProps) => (
  <View style={styles.row}>
    <View style={styles.texts}>
      <AppText type="bodyStrong" numberOfLines={1}>
        {ex.displayName}
      </AppText>
      <AppText type="caption" color="muted">
        {targetsOf(ex)} · {ex.restSec}s rest
      </AppText>
      {!!ex.coachNotes && (
        <AppText type="caption" color="soft" numberOfLines={1}>
          {ex.coachNotes}
        </AppText>
      )}
    </View>
    <IconButton
      icon="pencil-outline"
      label={`Edit ${ex.displayName}`}
      color="muted"
      size={size.iconMedium}
      onPress={onEdit}
    />
    <IconButton
      icon="close"
      label={`Remove ${ex.displayName}`}
      color="muted"
      size={size.iconMedium}
      onPress={onRemove}
    />
  </View>
);

/**
 * With minWidth 0 the texts can shrink below their natural width, so a long name is cut short
 * instead of pushing the buttons out.
 */
const styles = StyleSheet.create({
  // The last icon stands under the chevron above.
  row: { flexDirection: 'row', alignItems: 'center', minHeight: 56, marginRight: -space.m },
  texts: { flex: 1, minWidth: 0, paddingVertical: space.s },
});
