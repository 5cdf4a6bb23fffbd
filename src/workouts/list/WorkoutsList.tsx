/*
 * Shows the signed-in viewer's workouts as one scrolling list, with the plan above it and the
 * sheets, the completion view and the feedback over it; without a session it offers the login
 * instead. The store's workouts become heading and card rows through listRows, and renderRow draws
 * them. At most one exercise is expanded at a time, and only the card that holds it gets the props
 * for logging. The hooks feed one another, so their order counts: showRest goes into
 * useListLogging, whose toggle and finish go into useCardActions.
 */
import { useCallback, useMemo, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useRouter } from 'expo-router';

import { useCoachingStore } from '@/coaching/store';
import { useAuthStore } from '@/core/session/store';
import { SIGN_IN_PATH } from '@/shell/navigation';
import { CardList } from '@/shell/lists/CardList';
import type { CardListHandle } from '@/shell/lists/CardList.types';
import { useBottomSpace } from '@/shell/useBottomSpace';
import { space } from '@/shell/theme';
import { useToday } from '@/shell/useToday';
import { AppText } from '@/shell/widgets/AppText';
import { EmptyState } from '@/shell/widgets/EmptyState';

import { useListLogging } from '../logging/listLogging';
import { WorkoutComplete } from '../logging/WorkoutComplete';
import { useStore } from '../store';
import { Feedback, type FeedbackNote } from './Feedback';
import { ListedWorkout } from './ListedWorkout';
import { listRows, type ListRow } from './listRows';
import { NoWorkouts } from './NoWorkouts';
import { PlanStrip } from './PlanStrip';
import { UnfinishedWorkouts } from './UnfinishedWorkouts';
import { useCardActions } from './useCardActions';
import { useRestInSight } from './useRestInSight';
import { useReveal } from './useReveal';
import { useRevealMade } from './useRevealMade';
import { useWorkoutLoads } from './useWorkoutLoads';
import { WorkoutCount } from './WorkoutCount';
import { WorkoutSheets } from './WorkoutSheets';
import { WorkoutSketch } from './WorkoutSketch';

export interface WorkoutsListProps {
  /** For "＋ New" and the empty list's button. */
  onCreateWorkout(): void;
}

/** The viewer's workouts by day, where the sets of one exercise at a time can be logged. */
export function WorkoutsList(props: WorkoutsListProps) {
  const router = useRouter();
  const isLoggedIn = useAuthStore((store) => store.isLoggedIn);
  // A component of its own, so that the hooks for loading and logging run only while somebody is
  // logged in.
  if (isLoggedIn) return <OwnWorkouts {...props} />;
  return (
    <View style={styles.message}>
      <EmptyState
        icon="dumbbell"
        title="Login to see your workouts"
        actions={[{ label: 'Login', onPress: () => router.push(SIGN_IN_PATH) }]}
      />
    </View>
  );
}

/** Below the last card, and more of it while sets are open: their last row shall get up to the thumb. */
const AIR = 13;
/**
 * That is 85 in place of 13.
 */
const AIR_WITH_SETS = AIR + 72;

/**
 * Kept outside the component, like kindOf and sketchRow, so that the list gets the same functions
 * on every render.
 */
const keyOf = ({ key }: ListRow) => key;
const kindOf = ({ kind }: ListRow) => kind;

function OwnWorkouts({ onCreateWorkout }: WorkoutsListProps) {
  // One handle for three hooks: useRestInSight, useReveal and useRevealMade all get this list.
  const list = useRef<CardListHandle>(null);
  const workouts = useStore((store) => store.workouts);
  // The first workout opens by itself. The exercises of the others are for their cards to know.
  const firstId = workouts[0]?.id ?? '';
  // Selecting only this entry keeps the whole list from rendering again whenever the exercises of
  // another workout arrive.
  const firstItems = useStore((store) => store.workoutExercisesById[firstId]);
  const isLoadingMore = useStore((store) => store.isLoadingMoreWorkouts);
  const hasFailedMore = useStore((store) => store.hasFailedMoreWorkouts);
  const loadMoreWorkouts = useStore((store) => store.loadMoreWorkouts);
  const plan = useCoachingStore((store) => store.activePlan);
  const { needDetails, refresh, expectWorkout } = useWorkoutLoads();
  const { frame, openCard, showRest, isMoving } = useRestInSight(list, useBottomSpace(AIR));
  // The map passed in holds the first workout alone; for any other id it has no entry.
  const { expanded, toggle, finish, finished, closeFinished, loggerProps } = useListLogging({
    isLoggedIn: true,
    workouts,
    workoutExercisesById: { [firstId]: firstItems },
    onRest: showRest,
  });
  const [note, setNote] = useState<FeedbackNote | null>(null);
  // The time makes each note a new one, so saying the same text twice still changes the state. The
  // empty dependencies keep the function the same for useCardActions.
  const say = useCallback((text: string) => setNote({ text, saidAt: Date.now() }), []);
  const { actions, copyingId, sheet, closeSheet } = useCardActions({ toggle, finish, say });

  // The app often stays open over night.
  const today = useToday();
  // Grouped again only when the workouts or the day change. When today moves on from 10 to 11
  // March, a workout of the 10th goes from "Today" to "This week" without any loading.
  const rows = useMemo(() => listRows(workouts, today), [workouts, today]);
  useReveal(list, expanded, firstId);
  useRevealMade(list);
  // Depends on whether sets are open, unlike the space given to useRestInSight above, which is
  // worked out from AIR alone.
  const bottom = useBottomSpace(expanded ? AIR_WITH_SETS : AIR);

  // Undefined while nothing is expanded, so that new loggerProps don't change renderRow's
  // dependencies then.
  const loggerOfOpen = expanded ? loggerProps : undefined;
  // The same function while no sets are open, so that the next page doesn't draw the cards above it anew.
  const renderRow = useCallback(
    ({ item: row }: { item: ListRow }) => {
      // Headings have no workout; the check also narrows the type, so that row.workout can be read
      // below.
      if (row.kind === 'heading') return <Heading title={row.title} />;
      const { workout } = row;
      // With nothing expanded, the comparison is with undefined and false for each card. The card
      // for which it is true gets the ref, the selected exercise and the logger's props together.
      const isExpanded = expanded?.workoutId === workout.id;
      return (
        <ListedWorkout
          ref={isExpanded ? openCard : undefined}
          workout={workout}
          onDrawn={needDetails}
          isCopying={workout.id === copyingId}
          selectedWorkoutExerciseId={isExpanded ? expanded.workoutExerciseId : null}
          actions={actions}
          loggerProps={isExpanded ? loggerOfOpen : undefined}
        />
      );
    },
    [actions, copyingId, expanded, loggerOfOpen, needDetails, openCard],
  );

  // Whatever comes later in here lies over what comes before. While isMoving is set, the shield
  // covers the frame and keeps touches from the cards; the count and the unfinished workouts stand
  // outside the frame and can still be pressed.
  return (
    <View style={styles.page}>
      <WorkoutCount planTitle={plan?.planDetail.title} onCreateWorkout={onCreateWorkout} />
      <UnfinishedWorkouts />
      <View ref={frame} style={styles.page}>
        <CardList
          ref={list}
          data={rows}
          keyExtractor={keyOf}
          getItemType={kindOf}
          renderItem={renderRow}
          renderSketch={sketchRow}
          onRefresh={refresh}
          onEndReached={() => void loadMoreWorkouts()}
          isLoadingMore={isLoadingMore}
          hasFailedMore={hasFailedMore}
          ListHeaderComponent={plan && <PlanStrip {...plan} onLogged={expectWorkout} />}
          ListEmptyComponent={<NoWorkouts onCreateWorkout={onCreateWorkout} onRetry={refresh} />}
          contentContainerStyle={{ paddingBottom: bottom }}
        />
        {isMoving && <View style={styles.shield} />}
      </View>
      {sheet && <WorkoutSheets {...sheet} actions={actions} copyingId={copyingId} onClose={closeSheet} />}
      {finished && <WorkoutComplete {...finished} onDone={closeFinished} />}
      <Feedback note={note} onNoteEnd={() => setNote(null)} />
    </View>
  );
}

const Heading = ({ title }: { title: string }) => (
  <AppText type="over" color="muted" role="heading" style={styles.heading}>
    {title}
  </AppText>
);

/**
 * Draws from the row alone, with no logging state or actions, so it never has to change with them.
 * Headings look the same here as in renderRow.
 */
const sketchRow = ({ item: row }: { item: ListRow }) =>
  row.kind === 'heading' ? <Heading title={row.title} /> : <WorkoutSketch workout={row.workout} />;

const styles = StyleSheet.create({
  page: { flex: 1 },
  shield: { position: 'absolute', inset: 0 },
  message: { flex: 1, justifyContent: 'center' },
  heading: { paddingTop: space.m, paddingBottom: space.s, paddingHorizontal: space.l },
});
