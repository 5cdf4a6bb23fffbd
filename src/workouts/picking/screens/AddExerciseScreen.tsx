/*
 * Shows the form for a new exercise and saves it in one of two ways. The form's values live in
 * useForm under the key "newExercise", and useVideoPick puts a picked video there. Saving first
 * secures the video with keepVideo. If a workout waits, the exercise is made at once, its upload
 * is started and it joins the workout; otherwise shareVideo takes over title, comments and video.
 * Errors come back through useWork as the problem on show, and the form stays filled for another
 * try.
 */
import { useState } from 'react';
import { router, useNavigation } from 'expo-router';
import { StyleSheet, View } from 'react-native';

import { dropKeptVideo, keepVideo } from '@/exercises/camera/keptVideo';
import { EXERCISE_VIDEO_MAX_SECONDS } from '@/exercises/camera/prepareVideo';
import { useVideoPick } from '@/exercises/camera/useVideoPick';
import { createExerciseCreator } from '@/exercises/createExercise';
import { uploadVideoFor } from '@/exercises/uploads/jobs';
import { shareVideo } from '@/exercises/uploads/shareVideo';
import { DraftNote, ErrorBox, FormInput, FormScroller, PrimaryButton, useForm } from '@/shell/form';
import { color, space } from '@/shell/theme';
import { useWork } from '@/shell/useWork';
import { Card } from '@/shell/widgets/Card';
import { ScreenHeader } from '@/shell/widgets/ScreenHeader';
import { useInsets } from '@/shell/widgets/look/useInsets';

import { useStore } from '../../store';
import { goBack, openPlayer } from '../exits';
import { useTextParams } from '../useTextParams';
import { VideoRow } from '../widgets/VideoRow';

const fileNameOf = (uri: string) => uri.slice(uri.lastIndexOf('/') + 1);

/**
 * Makes an exercise of a title and a video of the phone's library. The upload goes on by itself, and makes the exercise when
 * it has arrived; only a workout that waits for the exercise gets it at once.
 */
export function AddExerciseScreen() {
  const navigation = useNavigation();
  const param = useTextParams();
  const workoutId = param('returnToWorkoutId');
  const givenVideo = param('videoUri');
  const draftTitle = param('draftTitle');
  const opening = { title: draftTitle, comments: '', videoUri: givenVideo, videoName: '' };
  const kept = useForm('newExercise', opening, draftTitle);
  const { title, comments, videoUri, videoName } = kept.form;
  // The video picked before is dropped while videoUri still names it; after the change the form
  // knows just the new one.
  const { isPicking, pick } = useVideoPick('newExercise', (uri, fileName) => {
    dropKeptVideo(videoUri);
    kept.change({ videoUri: uri, videoName: fileName });
  });
  const { isBusy: isSaving, problem, run } = useWork();
  // A given video may be gone, as it is once a browser has loaded the page again.
  const [canPick, setCanPick] = useState(!givenVideo);
  // Setting state while rendering is fine here because canPick ends the condition at once.
  // Whatever the save failed of, the row for the video appears and then stays.
  if (problem && !canPick) setCanPick(true);

  // React calls the function once for the first state, so every try on this screen goes through
  // the same creator. One made per save would know nothing of the try before.
  const [createExercise] = useState(createExerciseCreator);
  const save = async () => {
    const sourceUri = await keepVideo(videoUri);
    let leave: () => void;
    // Joining needs an id, so here the exercise is made before its upload. The comments go in as
    // its muscleGroup.
    if (workoutId) {
      const id = await createExercise({ name: title, muscleGroup: comments });
      await uploadVideoFor({ id, name: title }, sourceUri);
      await useStore.getState().addExerciseToWorkout(workoutId, id);
      leave = () => openPlayer(workoutId, id);
    } else {
      // The end is the longest length allowed, whatever the clip's own; nothing here measures it.
      const clip = { sourceUri, startSec: 0, endSec: EXERCISE_VIDEO_MAX_SECONDS };
      const marked = await shareVideo({ name: title, comments, ...clip });
      leave = () => router.replace({ pathname: '/uploads', params: marked });
    }
    // Whoever has left meanwhile stays where they went, and may be at another exercise in this form.
    if (!navigation.isFocused()) return kept.letGo(kept.form);
    // Reached only when nothing above has thrown, so a failed save keeps what was entered.
    kept.finish();
    leave();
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
            <VideoRow name={videoName || fileNameOf(videoUri)} disabled={isSaving || isPicking} onPress={pick} />
          </Card>
        )}
        <View style={styles.end}>
          <ErrorBox message={problem} />
          <PrimaryButton
            label="Save Exercise"
            loading={isSaving}
            disabled={!title || !videoUri}
            onPress={() => void run(save, 'Failed to save exercise')}
          />
        </View>
      </FormScroller>
    </View>
  );
}

/**
 * The form's bottom padding is set while rendering, as it depends on the insets of the device.
 */
const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: color.ground },
  form: { gap: space.s, paddingTop: space.s, paddingHorizontal: space.l },
  fields: { gap: space.l },
  end: { gap: space.m },
});
