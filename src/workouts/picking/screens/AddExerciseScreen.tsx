import { useCallback, useState } from 'react';
import { router } from 'expo-router';
import { StyleSheet, View } from 'react-native';

import { pickVideo } from '@/native/mediaPicker';
import { ErrorBox, FormInput, FormScroller, PrimaryButton, SectionCard } from '@/shell/form';
import { color, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { ProgressBar } from '@/shell/widgets/ProgressBar';
import { ScreenHeader } from '@/shell/widgets/ScreenHeader';
import { useInsets } from '@/shell/widgets/useInsets';

import { goBack, openPlayer, openStrength } from '../exits';
import { useSaving } from '../useSaving';
import { useTextParams } from '../useTextParams';
import { VideoRow } from '../widgets/VideoRow';

/** The library comes forward before the new exercise opens over it. */
const OPENING_MS = 500;

function openExercise(exerciseId: string): void {
  openStrength('exercises');
  setTimeout(() => {
    router.push({ pathname: '/player/single', params: { exerciseId, t: String(Date.now()) } });
  }, OPENING_MS);
}

const fileNameOf = (uri: string) => uri.slice(uri.lastIndexOf('/') + 1);

/** Makes an exercise of a title and a video of the phone's library. */
export function AddExerciseScreen() {
  const param = useTextParams();
  const workoutId = param('returnToWorkoutId');
  const givenVideo = param('videoUri');
  const [title, setTitle] = useState(param('draftTitle'));
  const [comments, setComments] = useState('');
  const [video, setVideo] = useState({ uri: givenVideo, name: fileNameOf(givenVideo) });
  const finish = useCallback(
    (exerciseId: string) => (workoutId ? openPlayer(workoutId, exerciseId) : openExercise(exerciseId)),
    [workoutId],
  );
  const { save, isSaving, progress, status, problem } = useSaving(finish);
  // A given video may be gone, as it is once a browser has loaded the page again.
  const [canPick, setCanPick] = useState(!givenVideo);
  if (problem && !canPick) setCanPick(true);

  const pick = async () => {
    const picked = await pickVideo({ editing: true });
    if (picked) setVideo({ uri: picked.uri, name: picked.fileName ?? fileNameOf(picked.uri) });
  };
  return (
    <View style={styles.screen}>
      <ScreenHeader title="Add Exercise" onBack={goBack} />
      <FormScroller contentContainerStyle={[styles.form, { paddingBottom: useInsets().bottom + space.xl }]}>
        <SectionCard title="Details">
          <View style={styles.fields}>
            <FormInput label="Exercise title *" value={title} onChangeText={setTitle} editable={!isSaving} />
            <FormInput
              label="Comments"
              value={comments}
              onChangeText={setComments}
              editable={!isSaving}
              multiline
              numberOfLines={3}
            />
          </View>
        </SectionCard>
        {canPick && (
          <SectionCard title="Video" hint="A short clip demonstrating the movement.">
            <VideoRow name={video.name} disabled={isSaving} onPress={() => void pick()} />
          </SectionCard>
        )}
        <View style={styles.end}>
          <ErrorBox message={problem} />
          {isSaving && (
            <View style={styles.progress}>
              <ProgressBar value={progress > 0 ? progress / 100 : undefined} label="Upload" />
              {progress > 0 && <AppText type="small">{progress}% Uploaded</AppText>}
              {status !== '' && (
                <AppText type="small" color="soft">
                  {status}
                </AppText>
              )}
            </View>
          )}
          <PrimaryButton
            label="Save Exercise"
            loading={isSaving}
            disabled={!title || !video.uri}
            onPress={() =>
              void save({ name: title, muscleGroup: comments, videoUri: video.uri, workoutId: workoutId || undefined })
            }
          />
        </View>
      </FormScroller>
    </View>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: color.ground },
  form: { paddingTop: space.s, paddingHorizontal: space.l },
  fields: { gap: space.l },
  end: { gap: space.m },
  progress: { gap: space.s },
});
