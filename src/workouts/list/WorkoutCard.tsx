import { memo, useMemo, type ReactNode, type Ref } from 'react';
import { StyleSheet, View } from 'react-native';

import { color, space, surface } from '@/shell/theme';
import { useHandler } from '@/shell/useHandler';
import { Button } from '@/shell/widgets/Button';

import { FinishWorkout } from '../logging/FinishWorkout';
import { setProgressOf, type Training } from '../logging/todaysSets';
import type { Workout, WorkoutExerciseItem } from '../records';
import { ExerciseThumbCarousel } from './ExerciseThumbCarousel';
import { SwipeRow } from './SwipeRow';
import { mentionedByOf, WorkoutHead } from './WorkoutHead';

/** What can be done with a workout's card. The same functions for all cards. */
export interface WorkoutCardActions {
  play(workout: Workout): void;
  pressExercise(workout: Workout, item: WorkoutExerciseItem): void;
  openUser(username: string): void;
  openMenu(workout: Workout): void;
  copy(workout: Workout): void;
  addExercises(workout: Workout): void;
  finish(workout: Workout): void;
  rename(workout: Workout): void;
  remove(workout: Workout): void;
  /** The card has been swiped aside. */
  swipe(workout: Workout): void;
}

export interface WorkoutCardProps {
  ref?: Ref<View>;
  workout: Workout;
  /** The workout's exercises; undefined until they are known. */
  items: readonly WorkoutExerciseItem[] | undefined;
  isLoading: boolean;
  isCopying: boolean;
  /** The exercise of this workout whose sets are open. */
  selectedWorkoutExerciseId: string | null;
  training: Training;
  actions: WorkoutCardActions;
  /** The logger with the sets of the selected exercise. */
  children?: ReactNode;
}

const noItems: readonly WorkoutExerciseItem[] = [];

export const WorkoutCard = memo(function WorkoutCard(props: WorkoutCardProps) {
  const { workout, items = noItems, isLoading, isCopying, training, actions, children } = props;
  const progress = useMemo(() => setProgressOf(workout, items, training), [workout, items, training]);
  const onExercisePress = useMemo(
    () => (item: WorkoutExerciseItem) => actions.pressExercise(workout, item),
    [workout, actions],
  );
  const copy = useHandler(() => actions.copy(workout));
  const openMenu = useHandler(() => actions.openMenu(workout));
  // Sets can be logged where nobody has said whose workout it is. Only its owner renames or deletes it.
  const isOwn = workout.isOwner === true;
  return (
    <View ref={props.ref} style={[styles.card, children ? styles.open : null]}>
      <SwipeRow
        itemId={workout.id}
        left={isOwn ? { label: '✏️ Rename', kind: 'good', onPress: () => actions.rename(workout) } : undefined}
        right={{ label: isOwn ? '🗑️ Delete' : '✖ Remove', kind: 'bad', onPress: () => actions.remove(workout) }}
        onSwipe={() => actions.swipe(workout)}
      >
        <WorkoutHead
          isLit
          workout={workout}
          items={items}
          mentionedBy={mentionedByOf(workout)}
          isCopying={isCopying}
          copyLabel="Repeat workout"
          onPlay={() => actions.play(workout)}
          onCopy={copy}
          onOpenMenu={openMenu}
          onOpenUser={actions.openUser}
        />
      </SwipeRow>
      <ExerciseThumbCarousel
        workoutId={workout.id}
        items={items}
        loading={isLoading}
        selectedWorkoutExerciseId={props.selectedWorkoutExerciseId}
        progressByWorkoutExerciseId={progress}
        onExercisePress={onExercisePress}
      />
      {isOwn && workout.exerciseCount === 0 && items.length === 0 && (
        <View style={styles.blank}>
          <Button
            label="Add exercises"
            icon="plus"
            kind="tonal"
            stretch
            onPress={() => actions.addExercises(workout)}
          />
        </View>
      )}
      {children && <View style={styles.sets}>{children}</View>}
      <FinishWorkout
        workoutId={workout.id}
        items={items}
        training={training}
        onFinish={() => actions.finish(workout)}
      />
    </View>
  );
});

const styles = StyleSheet.create({
  card: {
    marginHorizontal: space.l,
    marginBottom: space.s,
    overflow: 'hidden',
    ...surface.card,
  },
  open: { backgroundColor: color.raised },
  blank: { paddingHorizontal: space.l, paddingBottom: space.l },
  sets: { paddingHorizontal: space.l, paddingBottom: space.s },
});
