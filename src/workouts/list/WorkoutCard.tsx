import { memo, useMemo, type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { color, radius, size, space } from '@/shell/theme';
import { useHandler } from '@/shell/useHandler';
import { AppText } from '@/shell/widgets/AppText';
import { Button } from '@/shell/widgets/Button';
import { IconButton } from '@/shell/widgets/IconButton';
import { Spinner } from '@/shell/widgets/Spinner';
import { Touchable } from '@/shell/widgets/Touchable';

import { setProgressOf } from '../logging/listLogging';
import type { CompletedSets } from '../logging/trainingDay';
import { amountOf, type Workout, type WorkoutExerciseItem } from '../records';
import { counted } from './counted';
import { workoutDateLabel } from './dayGroups';
import { ExerciseThumbCarousel } from './ExerciseThumbCarousel';
import { SwipeRow } from './SwipeRow';
import { inferredWorkoutTitle } from './titles';

/** What can be done with a workout's card. The same functions for all cards. */
export interface WorkoutCardActions {
  play(workout: Workout): void;
  pressExercise(workout: Workout, item: WorkoutExerciseItem): void;
  openUser(username: string): void;
  openMenu(workout: Workout): void;
  copy(workout: Workout): void;
  addExercises(workout: Workout): void;
  rename(workout: Workout): void;
  remove(workout: Workout): void;
  /** The card has been swiped aside. */
  swipe(workout: Workout): void;
}

export interface WorkoutCardProps {
  workout: Workout;
  /** Undefined until they are known. */
  items: readonly WorkoutExerciseItem[] | undefined;
  isLoading: boolean;
  isCopying: boolean;
  /** The exercise of this workout whose sets are open. */
  selectedWorkoutExerciseId: string | null;
  completedSets: CompletedSets;
  actions: WorkoutCardActions;
  /** The sets of that exercise. */
  children?: ReactNode;
}

const noItems: readonly WorkoutExerciseItem[] = [];

export const WorkoutCard = memo(function WorkoutCard(props: WorkoutCardProps) {
  const { workout, items = noItems, isLoading, isCopying, completedSets, actions, children } = props;
  const progress = useMemo(() => setProgressOf(workout, items, completedSets), [workout, items, completedSets]);
  const onExercisePress = useMemo(
    () => (item: WorkoutExerciseItem) => actions.pressExercise(workout, item),
    [workout, actions],
  );
  const copy = useHandler(() => actions.copy(workout));
  const openMenu = useHandler(() => actions.openMenu(workout));
  // Other than for the sets, what isn't known to be the viewer's own counts as somebody else's.
  const isOwn = workout.isOwner === true;
  return (
    <View style={[styles.card, children ? styles.open : null]}>
      <SwipeRow
        itemId={workout.id}
        left={isOwn ? { label: '✏️ Rename', kind: 'good', onPress: () => actions.rename(workout) } : undefined}
        right={{ label: isOwn ? '🗑️ Delete' : '✖ Remove', kind: 'bad', onPress: () => actions.remove(workout) }}
        onSwipe={() => actions.swipe(workout)}
      >
        <View style={styles.head}>
          <View style={styles.texts}>
            <Touchable role="button" onPress={() => actions.play(workout)} style={styles.title}>
              <Title workout={workout} items={items} />
            </Touchable>
            <People workout={workout} onPress={actions.openUser} />
          </View>
          {isCopying ? (
            <View role="progressbar" aria-label="Copying workout" style={styles.disc}>
              <Spinner size={size.iconSmall} />
            </View>
          ) : (
            <IconButton {...round} icon="repeat" label="Repeat workout" color="accent" onPress={copy} />
          )}
          <IconButton {...round} icon="dots-horizontal" label="Workout actions" onPress={openMenu} />
        </View>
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
    </View>
  );
});

function Title({ workout, items }: Required<Pick<WorkoutCardProps, 'workout'>> & { items: typeof noItems }) {
  const { exerciseCount = items.length, createdAt } = workout;
  const setTotal = items.reduce((total, { sets }) => total + amountOf(sets), 0);
  const date = workoutDateLabel(createdAt);
  return (
    <>
      <View style={styles.line}>
        <AppText type="head" numberOfLines={1} style={styles.name}>
          {inferredWorkoutTitle(workout, items)}
        </AppText>
        {date !== '' && (
          <AppText type="caption" color="muted" style={styles.date}>
            {date}
          </AppText>
        )}
      </View>
      <AppText type="small" color="accent">
        {counted(exerciseCount, 'exercise')}
        {setTotal > 0 && (
          <AppText type="small" color="muted">
            {` · ${counted(setTotal, 'set')}`}
          </AppText>
        )}
      </AppText>
    </>
  );
}

/** Who is mentioned in the workout, or who mentioned the viewer in theirs. */
function People({ workout, onPress }: { workout: Workout; onPress(username: string): void }) {
  const { mentionedUsernames = [], isOwner, ownerUsername } = workout;
  const name = (username: string) => (
    <AppText key={username} type="caption" color="soft" role="link" onPress={() => onPress(username)}>
      @{username}
    </AppText>
  );
  return (
    <>
      {mentionedUsernames.length > 0 && (
        <AppText type="caption" color="muted" style={styles.people}>
          {mentionedUsernames.map((username, index) => [index > 0 && ', ', name(username)])}
        </AppText>
      )}
      {isOwner === false && ownerUsername && (
        <AppText type="caption" color="muted" style={styles.people}>
          mentioned by {name(ownerUsername)}
        </AppText>
      )}
    </>
  );
}

const round = { round: true, size: 32, ground: 'control' } as const;

const styles = StyleSheet.create({
  card: {
    marginHorizontal: space.l,
    marginBottom: space.s,
    overflow: 'hidden',
    borderRadius: radius.card,
    backgroundColor: color.card,
  },
  open: { backgroundColor: color.raised },
  head: { flexGrow: 1, flexDirection: 'row', gap: space.s, padding: space.l, paddingBottom: space.m },
  texts: { flex: 1 },
  title: { minHeight: size.touch },
  line: { flexDirection: 'row', alignItems: 'baseline', gap: space.s },
  name: { flexShrink: 1 },
  date: { flexShrink: 0 },
  people: { paddingVertical: space.xs },
  disc: {
    width: round.size,
    height: round.size,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: radius.pill,
    backgroundColor: color.control,
  },
  blank: { paddingHorizontal: space.l, paddingBottom: space.l },
  sets: { paddingHorizontal: space.l, paddingBottom: space.s },
});
