/*
 * Fills the screen where an exercise has no film: with a message on its processing and, for those
 * who may edit, a way to add a video. The button opens a dialog with two ways on, either to pick a
 * video for this entry or to put another exercise in its place. Both work through the player's
 * store, where a draft is handled differently from an exercise that the server knows.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { read } from '@/core/api/fields';
import { useVideoPick } from '@/exercises/camera/useVideoPick';
import { NoFilm } from '@/exercises/film/NoFilm';
import { getExerciseProcessingMessage, isExercisePending } from '@/exercises/processing';
import { useExerciseStore } from '@/exercises/store';
import { VideoUpload } from '@/exercises/uploads/widgets/VideoUpload';
import { color } from '@/shell/theme';
import { Button } from '@/shell/widgets/Button';

import { ChoiceDialog } from '../../widgets/ChoiceDialog';
import { useCurrentExercise } from '../currentExercise';
import { materializeDraftExercise } from '../drafts/creation';
import { giveVideo } from '../giveVideo';
import { WORKOUT_PLAYER_CONTROLS_TOKENS } from '../panel/tokens';
import { openExercisePicker } from '../picker';
import type { PlayerExerciseEntry } from '../records';
import { usePlayer, usePlayerStore } from '../state';

/** Offers the owner to add what is missing. `processing` says how far the server is with it. */
export function MissingVideo({ processing }: { processing: object | undefined }) {
  const canEdit = usePlayer((player) => player.canEdit);
  const { entry, isOwn } = useCurrentExercise();
  // An error text from processing goes before the general message. The offer appears only when the
  // viewer can edit, the exercise is their own and nothing is pending for it.
  return (
    <View style={styles.screen}>
      <View style={styles.abovePanel}>
        <NoFilm message={read(processing).text('processingError') || getExerciseProcessingMessage(processing)}>
          {canEdit && entry && isOwn && !isExercisePending(processing) && <VideoOffer entry={entry} />}
        </NoFilm>
      </View>
    </View>
  );
}

function VideoOffer({ entry: { key, exerciseId } }: { entry: PlayerExerciseEntry }) {
  // The store itself is needed here, not a selected value: the callback below runs after the pick
  // and must read the state of that moment.
  const player = usePlayerStore();
  const current = useCurrentExercise();
  const [isChoosing, setIsChoosing] = useState(false);
  const { isPicking, pick } = useVideoPick(`exercise:${exerciseId}`, async (uri) => {
    // A draft becomes an exercise by it.
    materializeDraftExercise(player, key);
    // Looked up again by its key, since the entry from the props predates the step above. If it
    // has gone in the meantime, the video is given to nothing.
    const entry = player.getState().entryOf(key);
    if (entry) await giveVideo(entry, uri);
  });
  // After an upload the exercise is fetched again, so that the store learns of its video. The
  // `true` passed to the picker asks for a replacement rather than an addition.
  return (
    <VideoUpload exerciseId={exerciseId} onUploaded={() => useExerciseStore.getState().fetchExerciseById(exerciseId)}>
      <Button
        label="Upload exercise video"
        kind="tonal"
        icon="upload"
        busy={isPicking}
        onPress={() => setIsChoosing(true)}
      />
      {isChoosing && (
        <ChoiceDialog
          title="No video yet"
          text="Choose how to continue for this exercise."
          onClose={() => setIsChoosing(false)}
          choices={[
            { label: 'Upload Video', onPress: pick },
            { label: 'Open Exercise Picker', onPress: () => openExercisePicker(player, current, true) },
          ]}
        />
      )}
    </VideoUpload>
  );
}

/**
 * `bottom` wins over `inset`, so the message's box ends 218 above the lower edge while the
 * background still covers the whole screen.
 */
const styles = StyleSheet.create({
  screen: { position: 'absolute', inset: 0, backgroundColor: color.card },
  // Also while the panel is closed, so that nothing moves with it.
  abovePanel: { position: 'absolute', inset: 0, bottom: WORKOUT_PLAYER_CONTROLS_TOKENS.dimensions.expandedBaseHeight },
});
