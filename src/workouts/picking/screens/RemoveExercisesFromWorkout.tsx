/*
 * Shows the exercises of one workout as a grid in which any number can be ticked, and removes the
 * ticked ones with a single store call. The workout's id comes from the route and goes to
 * `useWorkoutItems`, which supplies the list. Taps change `picks`, while the ticks, the count on
 * the button and the removal all work from `picked`, the part of `picks` that is still in the
 * list.
 */
import { useCallback, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { NoExercises } from '@/exercises/widgets/NoExercises';
import { PosterGrid } from '@/exercises/widgets/PosterGrid';
import { color, space } from '@/shell/theme';
import { PinnedAction } from '@/shell/widgets/buttons/PinnedAction';

import { useStore } from '../../store';
import { openStrength } from '../exits';
import { useTextParams } from '../useTextParams';
import { useWorkoutItems } from '../useWorkoutItems';
import { PickCard } from '../widgets/PickCard';
import { PickerHeader } from '../widgets/PickerHeader';

/** Removes any number of a workout's exercises in one step. */
export function RemoveExercisesFromWorkout() {
  const workoutId = useTextParams()('id');
  const { items, hasFailed, reload } = useWorkoutItems(workoutId);
  // Holds ids of entries in the workout, not of exercises, so an exercise that is in the workout
  // twice can be ticked once.
  const [picks, setPicks] = useState<readonly string[]>([]);
  const [isRemoving, setIsRemoving] = useState(false);
  // Others may have left the workout since they were picked.
  const picked = picks.filter((id) => items?.some((item) => item.workoutExerciseId === id));

  // Working from `before` spares it any dependency, so the memoized cards get the same function at
  // each render. With ['70'] picked, '71' gives ['70', '71'], and '70' after that gives ['71'].
  const toggle = useCallback(
    (id: string) =>
      setPicks((before) => (before.includes(id) ? before.filter((pick) => pick !== id) : [...before, id])),
    [],
  );
  const remove = async () => {
    setIsRemoving(true);
    try {
      await useStore.getState().removeExercisesFromWorkout(workoutId, picked);
      // Only reached once the removal has resolved. A rejection skips it, and the screen stays
      // with its picks while `finally` frees the button.
      openStrength('workouts');
    } finally {
      setIsRemoving(false);
    }
  };

  return (
    <View style={styles.screen}>
      <PickerHeader title="Remove from Workout" />
      <View style={styles.grid}>
        <PosterGrid
          data={items}
          extraData={picked}
          keyExtractor={({ workoutExerciseId, id, order }) => workoutExerciseId ?? `${id} ${order}`}
          renderPoster={({ workoutExerciseId, name, thumbnailMediumUrl, order }) => (
            <PickCard
              id={workoutExerciseId}
              name={name}
              picture={thumbnailMediumUrl}
              note={`#${order + 1} in workout`}
              isPicked={picked.includes(workoutExerciseId ?? '')}
              onToggle={toggle}
              purpose="remove"
            />
          )}
          ListEmptyComponent={
            <NoExercises
              isLoading={!items && !hasFailed}
              hasFailed={hasFailed}
              what="The exercises"
              onRetry={reload}
              message="No exercises in this workout."
            />
          }
          bottomSpace={space.xl}
        />
      </View>
      <PinnedAction
        kind="danger"
        label={`Remove ${picked.length} Exercises`}
        busy={isRemoving}
        disabled={picked.length === 0}
        onPress={() => void remove()}
      />
    </View>
  );
}

const styles = StyleSheet.create({ screen: { flex: 1, backgroundColor: color.ground }, grid: { flex: 1 } });
