import { useCallback, useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useFocusEffect, useRouter } from 'expo-router';

import { subscribeConnectivity, useIsOnline } from '@/core/connectivity';
import { useAuthStore } from '@/core/session/store';
import { runWhenIdle } from '@/native/idle';
import { prepareVideoView } from '@/native/videoView';
import { GrowingList } from '@/shell/scroll/GrowingList';
import { space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { EmptyState } from '@/shell/widgets/EmptyState';

import type { Exercise } from '../records';
import { useExerciseStore } from '../store';
import { DeleteExerciseDialog } from './DeleteExerciseDialog';
import { ExerciseCard } from './ExerciseCard';
import { ExerciseGridSkeleton } from './ExerciseGridSkeleton';
import { useProcessingUpdates } from './useProcessingUpdates';

/** The viewer's exercise library: a tap plays an exercise, a long press deletes it. */
export function MyExercisesTab() {
  const router = useRouter();
  const isLoggedIn = useAuthStore((store) => store.isLoggedIn);
  if (isLoggedIn) return <OwnExercises />;
  return (
    <View style={styles.message}>
      <EmptyState
        icon="dumbbell"
        title="Login to see your exercises"
        actions={[{ label: 'Login', onPress: () => router.push('/auth/login') }]}
      />
    </View>
  );
}

function OwnExercises() {
  const router = useRouter();
  const exercises = useExerciseStore((store) => store.myExercises);
  const isLoadingMore = useExerciseStore((store) => store.isLoadingMoreMyExercises);
  const fetchExercises = useExerciseStore((store) => store.fetchMyExercises);
  const fetchMore = useExerciseStore((store) => store.fetchMoreMyExercises);
  const [toDelete, setToDelete] = useState<Exercise | null>(null);

  useFocusEffect(
    useCallback(() => {
      void fetchExercises();
      return subscribeConnectivity((isOnline) => {
        if (isOnline) void fetchExercises();
      });
    }, [fetchExercises]),
  );
  useProcessingUpdates();
  useEffect(() => runWhenIdle(prepareVideoView), []);

  const play = useCallback(
    ({ id }: Exercise) => router.push({ pathname: '/player/single', params: { exerciseId: id } }),
    [router],
  );

  return (
    <>
      <GrowingList
        data={exercises}
        numColumns={2}
        keyExtractor={({ id }) => id}
        renderItem={({ item }) => (
          <View style={styles.cell}>
            <ExerciseCard exercise={item} onPress={play} onLongPress={setToDelete} />
          </View>
        )}
        onRefresh={() => fetchExercises({ afresh: true })}
        onEndReached={() => void fetchMore()}
        onEndReachedThreshold={0.5}
        isLoadingMore={isLoadingMore}
        ListEmptyComponent={<NoExercises />}
        ListFooterComponent={
          isLoadingMore ? (
            <AppText type="caption" color="muted" align="center">
              Loading more…
            </AppText>
          ) : null
        }
        contentContainerStyle={styles.grid}
      />
      {toDelete && <DeleteExerciseDialog exercise={toDelete} onClose={() => setToDelete(null)} />}
    </>
  );
}

function NoExercises() {
  const router = useRouter();
  const isOnline = useIsOnline();
  const answer = useExerciseStore((store) => store.myExercisesAnswer);
  const isLoading = useExerciseStore((store) => store.isLoadingMyExercises);
  const fetchExercises = useExerciseStore((store) => store.fetchMyExercises);
  if (answer === 'none' || isLoading) return <ExerciseGridSkeleton />;
  if (answer === 'failed') {
    return (
      <EmptyState
        icon="cloud-off-outline"
        title="Your exercises can't be loaded"
        message={isOnline ? undefined : 'They show up here as soon as you are online again.'}
        actions={[{ label: 'Try again', onPress: () => void fetchExercises() }]}
      />
    );
  }
  return (
    <EmptyState
      icon="dumbbell"
      title="You haven't added any exercises yet."
      actions={[{ label: '+ Add Exercise', onPress: () => router.push('/exercises/add') }]}
    />
  );
}

const styles = StyleSheet.create({
  message: { flex: 1, justifyContent: 'center' },
  // Half of the space between two cards belongs to each of them.
  grid: { paddingTop: space.s, paddingHorizontal: space.l - space.s / 2 },
  cell: { padding: space.s / 2 },
});
