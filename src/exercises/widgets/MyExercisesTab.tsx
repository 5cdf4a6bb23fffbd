import { useCallback, useEffect, useState } from 'react';
import { useRouter } from 'expo-router';

import { useAuthStore } from '@/core/session/store';
import { runWhenIdle } from '@/native/idle';
import { prepareVideoView } from '@/native/videoView';
import { useLoadWhenShown } from '@/shell/useLoadWhenShown';
import { AppText } from '@/shell/widgets/AppText';

import { isAwaited } from '../library';
import type { Exercise } from '../records';
import { useExerciseStore } from '../store';
import { OpenUploads } from '../uploads/widgets/OpenUploads';
import { DeleteExerciseDialog } from './DeleteExerciseDialog';
import { ExerciseCard } from './ExerciseCard';
import { LoginToSeeExercises, NoExercises } from './NoExercises';
import { PosterGrid } from './PosterGrid';
import { useProcessingUpdates } from './useProcessingUpdates';

/** The viewer's exercise library: a tap plays an exercise, a long press deletes it. */
export function MyExercisesTab() {
  const isLoggedIn = useAuthStore((store) => store.isLoggedIn);
  return isLoggedIn ? <OwnExercises /> : <LoginToSeeExercises />;
}

function OwnExercises() {
  const router = useRouter();
  const exercises = useExerciseStore((store) => store.myExercises);
  const isLoadingMore = useExerciseStore((store) => store.isLoadingMoreMyExercises);
  const hasFailedMore = useExerciseStore((store) => store.hasFailedMoreMyExercises);
  const fetchExercises = useExerciseStore((store) => store.fetchMyExercises);
  const fetchMore = useExerciseStore((store) => store.fetchMoreMyExercises);
  const [toDelete, setToDelete] = useState<Exercise | null>(null);

  useLoadWhenShown(fetchExercises);
  useProcessingUpdates();
  useEffect(() => runWhenIdle(prepareVideoView), []);

  const play = useCallback(
    ({ id }: Exercise) => router.push({ pathname: '/player/single', params: { exerciseId: id } }),
    [router],
  );

  return (
    <>
      <PosterGrid
        data={exercises}
        keyExtractor={({ id }) => id}
        renderPoster={(exercise) => <ExerciseCard exercise={exercise} onPress={play} onLongPress={setToDelete} />}
        onRefresh={() => fetchExercises({ afresh: true })}
        onEndReached={() => void fetchMore()}
        isLoadingMore={isLoadingMore}
        hasFailedMore={hasFailedMore}
        ListHeaderComponent={<OpenUploads />}
        ListEmptyComponent={<NoOwnExercises />}
        ListFooterComponent={
          isLoadingMore ? (
            <AppText type="caption" color="muted" align="center">
              Loading more…
            </AppText>
          ) : null
        }
      />
      {toDelete && <DeleteExerciseDialog exercise={toDelete} onClose={() => setToDelete(null)} />}
    </>
  );
}

function NoOwnExercises() {
  const router = useRouter();
  const answer = useExerciseStore((store) => store.myExercisesAnswer);
  const isLoading = useExerciseStore((store) => store.isLoadingMyExercises);
  const fetchExercises = useExerciseStore((store) => store.fetchMyExercises);
  return (
    <NoExercises
      isLoading={isAwaited(answer, isLoading)}
      hasFailed={answer === 'failed'}
      what="Your exercises"
      onRetry={() => void fetchExercises()}
      message="You haven't added any exercises yet."
      onAddPress={() => router.push('/exercises/add')}
    />
  );
}
