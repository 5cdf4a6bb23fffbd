/*
 * Lets somebody pick exercises on three pages and adds them to the workout named by the route's
 * id. The lists and this screen share the selection in the store: the screen empties it on focus,
 * shows its size on the button and reads it again when the button is pressed. Once the server call
 * has succeeded, refreshAdded goes on in the background while the app moves to the player or back
 * to the workouts.
 */
import { useState } from 'react';
import { useFocusEffect } from 'expo-router';
import { StyleSheet, View } from 'react-native';

import { exerciseThumbnailMediumUrl } from '@/exercises/media';
import { color } from '@/shell/theme';
import { useWork } from '@/shell/useWork';
import { PinnedAction } from '@/shell/widgets/buttons/PinnedAction';

import { useStore } from '../../store';
import { openPlayer, openStrength } from '../exits';
import { refreshAdded } from '../refreshAdded';
import { useTextParams } from '../useTextParams';
import { OwnExercises, PublicExercises, useExerciseLists } from '../widgets/ExerciseLists';
import { PickerHeader } from '../widgets/PickerHeader';
import { StripPages } from '../widgets/StripPages';
import { SuggestedExercises } from '../widgets/SuggestedExercises';

/** The place of the page with everybody's exercises. */
const PUBLIC = 2;

/** What is suggested for a blank workout has yet to be searched for. */
const hasExercises = (workoutId: string): boolean => {
  const { workouts, workoutExercisesById } = useStore.getState();
  // The loaded exercises count before the number in the list of workouts: an empty loaded list
  // means none, even if that number is 3. If neither is known, undefined !== 0 holds and the
  // workout passes for one with exercises.
  const count = workouts.find(({ id }) => id === workoutId)?.exerciseCount;
  return (workoutExercisesById[workoutId]?.length ?? count) !== 0;
};

/** Adds exercises to a workout, or puts them in the place of one that was only a title. */
export function AddExercisesToWorkout() {
  const param = useTextParams();
  const count = useStore((store) => store.selectedExerciseIds.length);
  const clearSelection = useStore((store) => store.clearSelection);
  // Decided once, on the first render. A title to search for or a workout with exercises opens the
  // suggestions; a blank workout opens page 2.
  const [page, setPage] = useState(() => (param('suggestedTitle') || hasExercises(param('id')) ? 0 : PUBLIC));
  const { isBusy: isAdding, run } = useWork();
  useExerciseLists();
  // Other screens pick into the same selection, and what was left there would be added here. The
  // function comes from the store as it is, because a new one on each render would run the effect
  // again and wipe the picks.
  useFocusEffect(clearSelection);

  const add = async () => {
    const workoutId = param('id');
    // Read at the press and held in ids, so the steps after the call work with these picks
    // whatever the selection is by then.
    const { selectedExerciseIds: ids, addExercisesToWorkout } = useStore.getState();
    const [first] = ids;
    if (!workoutId || !first) return;
    // A parameter that is missing or empty is passed on as null, meaning nothing to replace.
    const replace = {
      replaceWorkoutExerciseId: param('replaceWorkoutExerciseId') || null,
      replaceExerciseId: param('replaceExerciseId') || null,
      replaceTitle: param('replaceTitle') || null,
    };
    // After a failure the screen stays open and neither refreshes nor leaves.
    if (!(await run(() => addExercisesToWorkout(workoutId, replace)))) return;
    // Not awaited, as it may poll for minutes until the videos are ready.
    void refreshAdded(workoutId, ids);
    if (param('returnTo') === 'player') openPlayer(workoutId, first);
    else openStrength('workouts');
  };

  // Shared by the two lists below. PUBLIC is an index into the pages, so their order has to agree
  // with it.
  const list = { message: 'No exercises found.', pictureOf: exerciseThumbnailMediumUrl };
  return (
    <View style={styles.screen}>
      <PickerHeader title="Add to Workout" />
      <StripPages
        label="Exercises"
        shown={page}
        onShow={setPage}
        pages={[
          { title: 'Suggested', content: <SuggestedExercises suggestedTitle={param('suggestedTitle')} /> },
          { title: 'My Exercises', content: <OwnExercises {...list} onBrowsePublic={() => setPage(PUBLIC)} /> },
          { title: 'Public Exercises', content: <PublicExercises {...list} /> },
        ]}
      />
      <PinnedAction
        label={isAdding ? 'Adding...' : `Add ${count} Exercises`}
        busy={isAdding}
        disabled={count === 0}
        onPress={() => void add()}
      />
    </View>
  );
}

const styles = StyleSheet.create({ screen: { flex: 1, backgroundColor: color.ground } });
