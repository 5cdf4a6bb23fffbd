import { useCallback } from 'react';
import { useRouter } from 'expo-router';

import type { Exercise } from '@/exercises/records';
import { ExerciseCard } from '@/exercises/widgets/ExerciseCard';
import { ExerciseGridSkeleton } from '@/exercises/widgets/ExerciseGridSkeleton';
import { PosterGrid } from '@/exercises/widgets/PosterGrid';
import { useLoadWhenShown } from '@/shell/useLoadWhenShown';
import { EmptyState } from '@/shell/widgets/EmptyState';

import { usePublicProfileStore, useShownProfile } from '../store';
import { NotLoaded } from '@/shell/widgets/waiting/NotLoaded';

/** The exercises that somebody has made. A tap plays one. */
export function PublicExercisesTab({ username }: { username: string }) {
  const router = useRouter();
  const exercises = useShownProfile(username, (profile) => profile.exercises);
  const isLoadingMore = useShownProfile(username, (profile) => profile.isLoadingMoreExercises);
  const hasFailedMore = useShownProfile(username, (profile) => profile.hasFailedMoreExercises);
  const { loadUser, loadExercises, loadMoreExercises } = usePublicProfileStore.getState();
  const load = useCallback(() => loadExercises(username), [loadExercises, username]);
  useLoadWhenShown(load);

  const play = useCallback(
    ({ id }: Exercise) =>
      router.push({ pathname: '/player/single', params: { exerciseId: id, source: 'public', username } }),
    [router, username],
  );
  return (
    <PosterGrid
      data={exercises}
      keyExtractor={({ id }) => id}
      renderPoster={(exercise) => <ExerciseCard exercise={exercise} onPress={play} />}
      onRefresh={() => Promise.all([loadUser(username), load()])}
      onEndReached={() => void loadMoreExercises(username)}
      isLoadingMore={isLoadingMore}
      hasFailedMore={hasFailedMore}
      ListEmptyComponent={<NoExercises username={username} onRetry={load} />}
    />
  );
}

function NoExercises({ username, onRetry }: { username: string; onRetry(): Promise<void> }) {
  const answer = useShownProfile(username, (profile) => profile.exercisesAnswer);
  const isLoading = useShownProfile(username, (profile) => profile.isLoadingExercises);
  if (answer === 'known') {
    return (
      <EmptyState icon="dumbbell" title="No exercises yet" message={`@${username} hasn't uploaded any exercises.`} />
    );
  }
  if (answer === 'none' || isLoading) return <ExerciseGridSkeleton />;
  return <NotLoaded what="This list" onRetry={() => void onRetry()} />;
}
