import { useCallback, useMemo } from 'react';
import { StyleSheet } from 'react-native';

import { GrowingList } from '@/shell/lists/GrowingList';
import { space } from '@/shell/theme';
import { useToday } from '@/shell/useToday';
import { useLoadWhenShown } from '@/shell/useLoadWhenShown';
import { AppText } from '@/shell/widgets/AppText';
import { EmptyState } from '@/shell/widgets/EmptyState';
import { ActionsSheet } from '@/shell/widgets/layers/ActionsSheet';
import { listRows } from '@/workouts/list/listRows';

import { usePublicProfileStore, useShownProfile } from '../store';
import { usePublicWorkoutActions } from '../usePublicWorkoutActions';
import { NotLoaded } from '@/shell/widgets/waiting/NotLoaded';
import { WorkoutCardsSkeleton } from './ProfileSkeleton';
import { PublicWorkoutItem } from './PublicWorkoutItem';

export interface ProfileTabProps {
  username: string;
  /** Tells something in passing. */
  say(text: string): void;
}

/** What somebody trains, by day. */
export function PublicWorkoutsTab({ username, say }: ProfileTabProps) {
  const workouts = useShownProfile(username, (profile) => profile.workouts);
  const isLoadingMore = useShownProfile(username, (profile) => profile.isLoadingMoreWorkouts);
  const hasFailedMore = useShownProfile(username, (profile) => profile.hasFailedMoreWorkouts);
  const { loadUser, loadWorkouts, loadMoreWorkouts } = usePublicProfileStore.getState();
  const load = useCallback(() => loadWorkouts(username), [loadWorkouts, username]);
  useLoadWhenShown(load);

  const { actions, menuOf, closeMenu, copyingId, selected } = usePublicWorkoutActions(username, say);
  const today = useToday();
  const rows = useMemo(() => listRows(workouts, today), [workouts, today]);
  const isCopying = menuOf !== null && menuOf.id === copyingId;
  return (
    <>
      <GrowingList
        data={rows}
        keyExtractor={({ key }) => key}
        getItemType={({ kind }) => kind}
        renderItem={({ item: row }) =>
          row.kind === 'heading' ? (
            <AppText type="over" color="muted" role="heading" style={styles.heading}>
              {row.title}
            </AppText>
          ) : (
            <PublicWorkoutItem
              workout={row.workout}
              username={username}
              isCopying={row.workout.id === copyingId}
              selectedId={selected[row.workout.id]}
              actions={actions}
            />
          )
        }
        onRefresh={() => Promise.all([loadUser(username), load()])}
        onEndReached={() => void loadMoreWorkouts(username)}
        onEndReachedThreshold={0.5}
        isLoadingMore={isLoadingMore}
        hasFailedMore={hasFailedMore}
        ListEmptyComponent={<NoWorkouts username={username} onRetry={load} />}
      />
      {menuOf && (
        <ActionsSheet
          title="Workout"
          onClose={closeMenu}
          actions={[
            { label: 'Share Workout', icon: 'share-variant', onPress: () => void actions.share(menuOf) },
            {
              label: isCopying ? 'Copying Workout...' : 'Copy Workout',
              icon: 'repeat',
              disabled: isCopying,
              onPress: () => void actions.copy(menuOf),
            },
          ]}
        />
      )}
    </>
  );
}

function NoWorkouts({ username, onRetry }: { username: string; onRetry(): Promise<void> }) {
  const answer = useShownProfile(username, (profile) => profile.workoutsAnswer);
  const isLoading = useShownProfile(username, (profile) => profile.isLoadingWorkouts);
  if (answer === 'known') {
    return <EmptyState icon="dumbbell" title="No workouts yet" message={`@${username} hasn't shared any workouts.`} />;
  }
  if (answer === 'none' || isLoading) return <WorkoutCardsSkeleton />;
  return <NotLoaded what="This list" onRetry={() => void onRetry()} />;
}

const styles = StyleSheet.create({
  heading: { paddingTop: space.m, paddingBottom: space.s, paddingHorizontal: space.l },
});
