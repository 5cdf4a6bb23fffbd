import { useCallback, useEffect, useEffectEvent, useRef, useState } from 'react';
import { router, useFocusEffect } from 'expo-router';
import { StyleSheet, View } from 'react-native';

import { isEndedBySession } from '@/core/api/client';
import { dropPickedVideo, keepPickedVideo } from '@/exercises/camera/pickedVideo';
import { pickVideo } from '@/native/mediaPicker';
import type { PickedFile } from '@/native/mediaPicker/types';
import { DraftNote, ErrorBox, FormInput, FormScroller, PrimaryButton, useForm } from '@/shell/form';
import { color, space } from '@/shell/theme';
import { appAlert } from '@/shell/dialog/appAlert';
import { pickFor, useLostPick } from '@/shell/lostPick';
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

const PLACE = 'newExercise';
/** The library comes forward before the new exercise opens over it. */
const OPENING_MS = 500;

function openExercise(exerciseId: string): void {
  openStrength('exercises');
  setTimeout(() => {
    router.push({ pathname: '/player/single', params: { exerciseId, t: String(Date.now()) } });
  }, OPENING_MS);
}

type ExerciseToSend = Omit<ExerciseToSave, 'onMade' | 'onStatus' | 'onProgress'>;

/** For who has left the screen, and can't go on there. */
const offerAgain = (name: string, again: () => void) =>
  appAlert('Not saved', `“${name}” is among your exercises, but without its video.`, [
    { text: 'Leave it', style: 'cancel' },
    { text: 'Try again', onPress: again },
  ]);

interface SavedExercise {
  /** The screen is in front, and the exercise is saved. */
  onSaved(exerciseId: string): void;
  /** The server has the exercise, if without its video. */
  onMade(exerciseId: string): void;
  /**
   * Drops what was typed, or as much of it as was sent: who has left can't go on with the exercise, and would make it a
   * second time.
   */
  forget(sent?: ExerciseToSend): void;
}

/**
 * Saves an exercise while the screen shows how far it is. Whoever leaves the screen meanwhile stays where they went, and
 * hears there of a failure.
 */
function useSavedExercise({ onSaved, onMade, forget }: SavedExercise) {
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
  const made = useRef<ExerciseToSend>(undefined);

  const send = async (exercise: ExerciseToSend) => {
    const hasMade = (exerciseId: string) => {
      // By now there may be another one in the form.
      if (hasLeft.current && !made.current) forget(exercise);
      else if (!hasLeft.current) onMade(exerciseId);
      made.current = exercise;
    };
    const id = await saveExercise({ ...exercise, onMade: hasMade, onStatus: setStatus, onProgress: setProgress });
    dropPickedVideo(exercise.videoUri);
    setSavedId(id);
  };
  const save = (exercise: ExerciseToSend): void => {
    setProgress(0);
    setStatus('');
    const work = () =>
      send(exercise).catch((error: unknown) => {
        if (!hasLeft.current || !made.current || isEndedBySession(error)) throw error;
        offerAgain(exercise.name, () => save(exercise));
      });
    void run(work, 'Failed to save exercise');
  };

  const leave = useEffectEvent(() => {
    const exercise = made.current;
    if (!exercise || savedId !== undefined) return;
    forget();
    if (problem) offerAgain(exercise.name, () => save(exercise));
  });
  useEffect(() => {
    hasLeft.current = false;
    return () => {
      hasLeft.current = true;
      leave();
    };
  }, []);
  return { save, isSaving: isBusy || savedId !== undefined, progress, status, problem };
}

const fileNameOf = (uri: string) => uri.slice(uri.lastIndexOf('/') + 1);

/** Makes an exercise of a title and a video of the phone's library. */
export function AddExerciseScreen() {
  const param = useTextParams();
  const workoutId = param('returnToWorkoutId');
  const givenVideo = param('videoUri');
  const draftTitle = param('draftTitle');
  const opening = {
    title: draftTitle,
    comments: '',
    videoUri: givenVideo,
    videoName: '',
    /** Set while its video is on the way: after a reload, the next save goes on with this exercise. */
    madeId: '',
  };
  const kept = useForm('newExercise', opening, draftTitle);
  const { title, comments, videoUri, videoName, madeId } = kept.form;
  const letGo = useHandler((sent?: ExerciseToSend) =>
    sent
      ? kept.letGo({ ...kept.form, title: sent.name, comments: sent.muscleGroup, videoUri: sent.videoUri })
      : kept.finish(),
  );
  const finish = useCallback(
    (exerciseId: string) => {
      letGo();
      if (workoutId) openPlayer(workoutId, exerciseId);
      else openExercise(exerciseId);
    },
    [workoutId, letGo],
  );
  const { save, isSaving, progress, status, problem } = useSavedExercise({
    onSaved: finish,
    onMade: (exerciseId) => kept.change({ madeId: exerciseId }),
    forget: letGo,
  });
  // A given video may be gone, as it is once a browser has loaded the page again.
  const [canPick, setCanPick] = useState(!givenVideo);
  if (problem && !canPick) setCanPick(true);

  const picking = useWork({ alert: 'Not added' });
  const take = async (picked: PickedFile) => {
    const copy = await keepPickedVideo(picked);
    dropPickedVideo(videoUri);
    kept.change({ videoUri: copy, videoName: picked.fileName ?? fileNameOf(picked.uri) });
  };
  const pick = async () => {
    const picked = await pickFor(PLACE, () => pickVideo({ editing: true }));
    if (picked) await take(picked);
  };
  useLostPick(PLACE, ([picked]) => void picking.run(() => take(picked!)));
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
            <VideoRow
              name={videoName || fileNameOf(videoUri)}
              disabled={isSaving || picking.isBusy}
              onPress={() => void picking.run(pick)}
            />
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
            disabled={!title || !videoUri}
            onPress={() =>
              save({
                name: title,
                muscleGroup: comments,
                videoUri,
                workoutId: workoutId || undefined,
                madeId: madeId || undefined,
              })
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
