/*
 * Draws exercises as cards that can be ticked for a workout. The caller supplies the list and its
 * pictures, and the ticks come from the workout store, so a tap goes to the store and returns as a
 * new selection. Loading, failure and emptiness are left to `NoExercises`, which takes the place
 * of an empty list.
 */
import type { Exercise } from '@/exercises/records';
import { NoExercises, type NoExercisesProps } from '@/exercises/widgets/NoExercises';
import { PosterGrid } from '@/exercises/widgets/PosterGrid';
import { space } from '@/shell/theme';

import { useStore } from '../../store';
import { PickCard } from './PickCard';

export interface ExerciseGridProps extends NoExercisesProps {
  data: readonly Exercise[];
  /**
   * Chosen by the caller, so that one list can show other pictures than the next.
   */
  pictureOf(exercise: Exercise): string | null;
  /** Shows while a moving picture is on its way. */
  standInOf?(exercise: Exercise): string | null;
  /** Where the list comes in pages. */
  isLoadingMore?: boolean;
  hasFailedMore?: boolean;
  /**
   * Left out for a list without pages, which then never asks for more.
   */
  hasMore?: boolean;
  onLoadMore?(): void;
  bottomSpace?: number;
}

/** Exercises to pick for a workout. */
export function ExerciseGrid(props: ExerciseGridProps) {
  // Whatever isn't named here goes on to `NoExercises` as `whenEmpty`, so a new prop meant for the
  // grid has to be taken out here too.
  const {
    data,
    pictureOf,
    standInOf,
    isLoadingMore,
    hasFailedMore,
    hasMore,
    onLoadMore,
    bottomSpace = space.xl,
    ...whenEmpty
  } = props;
  const selectedExerciseIds = useStore((store) => store.selectedExerciseIds);
  const toggleExerciseSelection = useStore((store) => store.toggleExerciseSelection);
  // Ticking a card leaves `data` the same array, so the selection is passed as `extraData` to tell
  // the grid of the change.
  return (
    <PosterGrid
      data={data}
      extraData={selectedExerciseIds}
      keyExtractor={({ id }) => id}
      renderPoster={(exercise) => (
        <PickCard
          id={exercise.id}
          name={exercise.name}
          picture={pictureOf(exercise)}
          standIn={standInOf?.(exercise)}
          processingStatus={exercise.processingStatus}
          isPicked={selectedExerciseIds.includes(exercise.id)}
          onToggle={toggleExerciseSelection}
        />
      )}
      isLoadingMore={isLoadingMore}
      hasFailedMore={hasFailedMore}
      onEndReached={hasMore ? onLoadMore : undefined}
      ListEmptyComponent={<NoExercises {...whenEmpty} />}
      bottomSpace={bottomSpace}
    />
  );
}
