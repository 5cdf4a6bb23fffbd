/*
 * Fills the player of an exercise without a film with a message, and gives its owner a button that
 * leads from picking a video to uploading it. Once the upload is reported done, the exercise is
 * fetched anew by its id.
 */
import { Button } from '@/shell/widgets/Button';

import { useVideoPick } from '../camera/useVideoPick';
import { getExerciseProcessingMessage, isExercisePending } from '../processing';
import type { Exercise } from '../records';
import { useExerciseStore } from '../store';
import { uploadVideoFor } from '../uploads/jobs';
import { VideoUpload } from '../uploads/widgets/VideoUpload';
import { NoFilm } from './NoFilm';

/** Stands where an exercise has neither film nor picture; its owner can add them. */
export function MissingFilm({ exercise }: { exercise: Exercise }) {
  const { id, isOwner, processingError } = exercise;
  const { isPicking, pick } = useVideoPick(`exercise:${id}`, (uri) => uploadVideoFor(exercise, uri));
  // An error from processing goes before the general message, and an empty one falls through to
  // it. While the exercise is pending, even its owner gets no button.
  return (
    <NoFilm message={processingError || getExerciseProcessingMessage(exercise)}>
      {isOwner && !isExercisePending(exercise) && (
        <VideoUpload
          exerciseId={id}
          onUploaded={() => useExerciseStore.getState().fetchExerciseById(id, ['exercises', 'myExercises'])}
        >
          <Button label="Upload exercise video" kind="tonal" icon="upload" busy={isPicking} onPress={pick} />
        </VideoUpload>
      )}
    </NoFilm>
  );
}
