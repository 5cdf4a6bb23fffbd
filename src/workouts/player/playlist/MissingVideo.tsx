import { StyleSheet, View } from 'react-native';

import { NoFilm } from '@/exercises/film/NoFilm';
import { getExerciseProcessingMessage } from '@/exercises/processing';
import { color } from '@/shell/theme';
import { Button } from '@/shell/widgets/Button';

import { useCurrentExercise } from '../currentExercise';
import { WORKOUT_PLAYER_CONTROLS_TOKENS } from '../panel/tokens';
import { usePlayer, usePlayerStore } from '../state';

/** Offers the owner to add what is missing. */
export function MissingVideo() {
  const { openDialog } = usePlayerStore().getState();
  const canEdit = usePlayer((player) => player.canEdit);
  const { entry, meta, isOwn } = useCurrentExercise();
  return (
    <View style={styles.screen}>
      <View style={styles.abovePanel}>
        <NoFilm message={getExerciseProcessingMessage(meta)}>
          {canEdit && entry && isOwn && (
            <Button
              label="Upload exercise video"
              kind="tonal"
              icon="upload"
              onPress={() => openDialog({ name: 'noVideo', key: entry.key })}
            />
          )}
        </NoFilm>
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  screen: { position: 'absolute', inset: 0, backgroundColor: color.card },
  // Also while the panel is closed, so that nothing moves with it.
  abovePanel: { position: 'absolute', inset: 0, bottom: WORKOUT_PLAYER_CONTROLS_TOKENS.dimensions.expandedBaseHeight },
});
