import { memo, useCallback, useMemo } from 'react';
import { StyleSheet, View } from 'react-native';

import { color, space, surface } from '@/shell/theme';
import { useLoadWhenShown } from '@/shell/useLoadWhenShown';
import { isSameUser } from '@/social/follow';
import { ExerciseThumbCarousel } from '@/workouts/list/ExerciseThumbCarousel';
import { WorkoutHead } from '@/workouts/list/WorkoutHead';
import { InlineWorkoutExerciseLogger } from '@/workouts/logging/InlineWorkoutExerciseLogger';
import type { Workout, WorkoutExerciseItem } from '@/workouts/records';

import { exercisesOf, usePublicProfileStore, useShownProfile } from '../store';

/** The same functions for all cards. */
export interface PublicWorkoutActions {
  play(workout: Workout): void;
  copy(workout: Workout): void;
  openMenu(workout: Workout): void;
  openUser(username: string): void;
  /** Opens the sets of one exercise; undefined closes them. */
  select(workout: Workout, workoutExerciseId: string | undefined): void;
}

export interface PublicWorkoutItemProps {
  workout: Workout;
  /** On whose page it stands. */
  username: string;
  isCopying: boolean;
  /** The exercise whose sets are open. */
  selectedId: string | undefined;
  actions: PublicWorkoutActions;
}

const noItems: readonly WorkoutExerciseItem[] = [];

/** Somebody's workout, which the viewer can look through, play and copy. */
export const PublicWorkoutItem = memo(function PublicWorkoutItem(props: PublicWorkoutItemProps) {
  const { workout, username, isCopying, selectedId, actions } = props;
  const { id, ownerUsername, exerciseCount } = workout;
  const detail = useShownProfile(username, ({ workoutDetails }) => workoutDetails[id]);
  const items = useMemo(() => (detail ? exercisesOf(detail) : noItems), [detail]);
  const isMissing = !detail;
  useLoadWhenShown(
    useCallback(() => {
      if (isMissing) void usePublicProfileStore.getState().loadWorkoutDetail(username, id);
    }, [isMissing, username, id]),
  );

  const selected = selectedId && items.find(({ workoutExerciseId }) => workoutExerciseId === selectedId);
  const pressExercise = useCallback(
    ({ workoutExerciseId }: WorkoutExerciseItem) =>
      actions.select(workout, workoutExerciseId === selectedId ? undefined : workoutExerciseId),
    [actions, workout, selectedId],
  );
  return (
    <View style={[styles.card, selected && styles.open]}>
      <WorkoutHead
        workout={workout}
        items={items}
        mentionedBy={ownerUsername && !isSameUser(ownerUsername, username) ? ownerUsername : null}
        isCopying={isCopying}
        copyLabel="Copy workout to my profile"
        onPlay={() => actions.play(workout)}
        onCopy={() => actions.copy(workout)}
        onOpenMenu={() => actions.openMenu(workout)}
        onOpenUser={actions.openUser}
      />
      <ExerciseThumbCarousel
        workoutId={id}
        items={items}
        loading={isMissing && exerciseCount !== 0}
        selectedWorkoutExerciseId={selectedId}
        onExercisePress={pressExercise}
      />
      {selected && (
        <View style={styles.sets}>
          <InlineWorkoutExerciseLogger
            readOnly
            workoutId={id}
            item={selected}
            onCollapse={() => actions.select(workout, undefined)}
          />
        </View>
      )}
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
  sets: { paddingHorizontal: space.l, paddingBottom: space.s },
});
