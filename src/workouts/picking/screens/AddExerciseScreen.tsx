import { useCallback, useEffect, useEffectEvent, useRef, useState } from 'react';
import { router, useFocusEffect } from 'expo-router';
import { StyleSheet, View } from 'react-native';

import { reasonOf } from '@/core/api/apiError';
import { pickVideo } from '@/native/mediaPicker';
import { DraftNote, ErrorBox, FormInput, FormScroller, PrimaryButton, useForm } from '@/shell/form';
import { color, space } from '@/shell/theme';
import { appAlert } from '@/shell/dialog/appAlert';
import { useHandler } from '@/shell/useHandler';
import { useWork } from '@/shell/useWork';
import { AppText } from '@/shell/widgets/AppText';
import { Card } from '@/shell/widgets/Card';
import { ProgressBar } from '@/shell/widgets/waiting/ProgressBar';
import { ScreenHeader } from '@/shell/widgets/ScreenHeader';
import { useInsets } from '@/shell/widgets/look/useInsets';

import { goBack, openPlayer, openStrength } from '../exits';
import { createExerciseSaver, type ExerciseToSave } from '../exerciseSaver';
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

type ExerciseToSend = Omit<ExerciseToSave, 'onStatus' | 'onProgress'>;

const withoutVideo = (name: string) =>
  `“${name}” is among your exercises, but without its video. Open it there to upload that again.`;

/**
 * Saves an exercise while the screen shows how far it is, and calls `onSaved` once the screen is in front. Whoever leaves
 * the screen meanwhile stays where they went. `forget` drops what was typed, or as much of it as was sent: who has left
 * can't go on with the exercise, and would make it a second time.
 */
function useSavedExercise(onSaved: (exerciseId: string) => void, forget: (sent?: ExerciseToSend) => void) {
  const { isBusy, problem, run } = useWork();
  const [saveExercise] = useState(createExerciseSaver);
  const [progress, setProgress] = useState(0);
  const [status, setStatus] = useState('');
  const [savedId, setSavedId] = useState<string>();
  useFocusEffect(
    useCallback(() => {
      if (savedId !== undefined) onSaved(savedId);
    }, [savedId, onSaved]),
  );
  const hasLeft = useRef(false);
  /** What the server has an exercise of, if without its video. */
  const madeName = useRef<string>(undefined);
  const leave = useEffectEvent(() => {
    if (madeName.current === undefined) return;
    forget();
    if (problem) appAlert('Not saved', withoutVideo(madeName.current));
  });
  useEffect(() => {
    hasLeft.current = false;
    return () => {
      hasLeft.current = true;
      leave();
    };
  }, []);
  const save = (exercise: ExerciseToSend) => {
    setProgress(0);
    setStatus('');
    const onStatus = (text: string) => {
      // By now there may be another one in the form.
      if (hasLeft.current && madeName.current === undefined) forget(exercise);
      madeName.current = exercise.name;
      setStatus(text);
    };
    const work = async () => setSavedId(await saveExercise({ ...exercise, onStatus, onProgress: setProgress }));
    const wordsFor = (error: unknown) =>
      hasLeft.current && madeName.current !== undefined
        ? withoutVideo(exercise.name)
        : reasonOf(error, 'Failed to save exercise');
    void run(work, wordsFor);
  };
  return { save, isSaving: isBusy || savedId !== undefined, progress, status, problem };
}

const fileNameOf = (uri: string) => uri.slice(uri.lastIndexOf('/') + 1);

/** Makes an exercise of a title and a video of the phone's library. */
export function AddExerciseScreen() {
  const param = useTextParams();
  const workoutId = param('returnToWorkoutId');
  const givenVideo = param('videoUri');
  const draftTitle = param('draftTitle');
  const kept = useForm('newExercise', { title: draftTitle, comments: '' }, draftTitle);
  const { title, comments } = kept.form;
  const letGo = useHandler((sent?: ExerciseToSend) =>
    sent ? kept.letGo({ title: sent.name, comments: sent.muscleGroup }) : kept.finish(),
  );
  const [video, setVideo] = useState({ uri: givenVideo, name: fileNameOf(givenVideo) });
  const finish = useCallback(
    (exerciseId: string) => {
      letGo();
      if (workoutId) openPlayer(workoutId, exerciseId);
      else openExercise(exerciseId);
    },
    [workoutId, letGo],
  );
  const { save, isSaving, progress, status, problem } = useSavedExercise(finish, letGo);
  // A given video may be gone, as it is once a browser has loaded the page again.
  const [canPick, setCanPick] = useState(!givenVideo);
  if (problem && !canPick) setCanPick(true);

  const pick = async () => {
    const picked = await pickVideo({ editing: true });
    if (picked) setVideo({ uri: picked.uri, name: picked.fileName ?? fileNameOf(picked.uri) });
  };
  return (
    <View style={styles.screen}>
      <ScreenHeader title="Add Exercise" onBack={goBack} actions={!isSaving && <DraftNote of={kept} />} />
      <FormScroller contentContainerStyle={[styles.form, { paddingBottom: useInsets().bottom + space.xl }]}>
        <Card title="Details">
          <View style={styles.fields}>
            <FormInput
              label="Exercise title *"
              value={title}
              onChangeText={(typed) => kept.change({ title: typed })}
              editable={!isSaving}
            />
            <FormInput
              label="Comments"
              value={comments}
              onChangeText={(typed) => kept.change({ comments: typed })}
              editable={!isSaving}
              multiline
              numberOfLines={3}
            />
          </View>
        </Card>
        {canPick && (
          <Card title="Video" hint="A short clip demonstrating the movement.">
            <VideoRow name={video.name} disabled={isSaving} onPress={() => void pick()} />
          </Card>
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
              save({ name: title, muscleGroup: comments, videoUri: video.uri, workoutId: workoutId || undefined })
            }
          />
        </View>
      </FormScroller>
    </View>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: color.ground },
  form: { gap: space.s, paddingTop: space.s, paddingHorizontal: space.l },
  fields: { gap: space.l },
  end: { gap: space.m },
  progress: { gap: space.s },
});
