import { NoFilm } from '@/exercises/player/widgets/NoFilm';
import { getExerciseProcessingMessage } from '@/exercises/processing';
import { Button } from '@/shell/widgets/Button';

import { useCurrentExercise } from '../currentExercise';
import { usePlayer, usePlayerStore } from '../state';

/** Offers to add what is missing, in a workout of the viewer's own. */
export function MissingVideo() {
  const { openDialog } = usePlayerStore().getState();
  const canEdit = usePlayer((player) => player.canEdit);
  const { entry, meta, isRemoved } = useCurrentExercise();
  return (
    <NoFilm message={getExerciseProcessingMessage(meta)}>
      {canEdit && entry && !isRemoved && (
        <Button
          label="Upload exercise video"
          kind="tonal"
          icon="upload"
          onPress={() => openDialog({ name: 'noVideo', key: entry.key })}
        />
      )}
    </NoFilm>
  );
}
