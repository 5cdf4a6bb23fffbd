import { Button } from '@/shell/widgets/Button';

import { getExerciseProcessingMessage, isExercisePending } from '../processing';
import type { Exercise } from '../records';
import { useVideoUpload } from '../camera/useVideoUpload';
import { NoFilm } from './NoFilm';
import { UploadDialog } from '../widgets/UploadDialog';

/** Stands where an exercise has neither film nor picture; its owner can add them. */
export function MissingFilm({ exercise }: { exercise: Exercise }) {
  const { progress, upload } = useVideoUpload(exercise);
  return (
    <>
      <NoFilm message={exercise.processingError || getExerciseProcessingMessage(exercise)}>
        {exercise.isOwner && !isExercisePending(exercise) && (
          <Button
            label="Upload exercise video"
            kind="tonal"
            icon="upload"
            busy={progress !== null}
            onPress={() => void upload()}
          />
        )}
      </NoFilm>
      {progress !== null && <UploadDialog progress={progress} />}
    </>
  );
}
