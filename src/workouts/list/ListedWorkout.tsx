import { memo, useEffect, useMemo, type ComponentProps } from 'react';

import { InlineWorkoutExerciseLogger } from '../logging/InlineWorkoutExerciseLogger';
import { doneSetsOf, itemToday, useTraining } from '../logging/todaysSets';
import type { Workout } from '../records';
import { useStore } from '../store';
import { WorkoutCard, type WorkoutCardProps } from './WorkoutCard';

type CardProps = Pick<WorkoutCardProps, 'ref' | 'isCopying' | 'actions' | 'selectedWorkoutExerciseId'>;

export interface ListedWorkoutProps extends CardProps {
  workout: Workout;
  /** The card is drawn in full, so that the workout's exercises are needed. */
  onDrawn(id: string): void;
  /** For the sets of the selected exercise. */
  loggerProps?: Omit<
    ComponentProps<typeof InlineWorkoutExerciseLogger>,
    'workoutId' | 'item' | 'readOnly' | 'completedSetNumbers'
  >;
}

/** A card that knows its exercises, so that the list isn't drawn again when those of one workout arrive. */
export const ListedWorkout = memo(function ListedWorkout({
  workout,
  onDrawn,
  loggerProps,
  ...card
}: ListedWorkoutProps) {
  const { id, isOwner, exerciseCount } = workout;
  useEffect(() => onDrawn(id), [onDrawn, id]);
  const items = useStore((store) => store.workoutExercisesById[id]);
  // Where there are none, nothing is to come. Those that nobody has asked for yet will be asked for in a moment.
  const isLoading = useStore((store) => exerciseCount !== 0 && (store.workoutLoadingById[id] ?? !items));
  const training = useTraining(id);
  const selected = loggerProps && items?.find((item) => item.workoutExerciseId === card.selectedWorkoutExerciseId);
  const trained = useMemo(
    () => selected && { item: itemToday(selected, training), completedSetNumbers: doneSetsOf(selected, training) },
    [selected, training],
  );
  return (
    <WorkoutCard {...card} workout={workout} items={items} isLoading={isLoading} training={training}>
      {loggerProps && trained && (
        <InlineWorkoutExerciseLogger {...loggerProps} workoutId={id} {...trained} readOnly={isOwner === false} />
      )}
    </WorkoutCard>
  );
});
