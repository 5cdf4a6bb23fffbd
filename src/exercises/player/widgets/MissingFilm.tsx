/*
 * Fills the place of the film with a placeholder, the processing message if there is one, and an
 * upload button for the owner. The upload hook's progress drives both the busy button and the
 * dialog over it. Once the upload has refreshed the record in the store, the message and the
 * button follow from its new status.
 */
import { StyleSheet, View } from 'react-native';

import { space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Button } from '@/shell/widgets/Button';

import { getExerciseProcessingMessage, isExercisePending } from '../../processing';
import type { Exercise } from '../../records';
import { ExercisePlaceholder } from '../../widgets/ExercisePlaceholder';
import { useVideoUpload } from '../useVideoUpload';
import { UploadDialog } from './UploadDialog';

/** Stands where an exercise has neither film nor picture; its owner can add them. */
export function MissingFilm({ exercise }: { exercise: Exercise }) {
  // 0 already means an upload in preparation, so the checks below compare with null; a plain truth
  // test would miss that stage.
  const { progress, upload } = useVideoUpload(exercise);
  const message = getExerciseProcessingMessage(exercise);
  // The button is held back while a video is queued or processing. After a failed one it comes
  // back beside the failure message, so that the owner can try again.
  return (
    <View style={styles.filling}>
      <ExercisePlaceholder iconSize={72} iconColor="high" style={styles.filling} />
      <View style={styles.content}>
        {message && <AppText color="soft">{message}</AppText>}
        {exercise.isOwner && !isExercisePending(exercise) && (
          <Button
            label="Upload exercise video"
            kind="tonal"
            icon="upload"
            busy={progress !== null}
            onPress={() => void upload()}
          />
        )}
      </View>
      {progress !== null && <UploadDialog progress={progress} />}
    </View>
  );
}

const styles = StyleSheet.create({
  filling: { position: 'absolute', inset: 0 },
  // Below the placeholder's sign, which stands in the middle.
  content: { position: 'absolute', top: '50%', left: 0, right: 0, alignItems: 'center', gap: space.m, marginTop: 60 },
});
