import { StyleSheet, View } from 'react-native';

import { useIsOnline } from '@/core/connectivity';
import { radius, space } from '@/shell/theme';
import { EmptyState } from '@/shell/widgets/EmptyState';
import { SkeletonBlock } from '@/shell/widgets/waiting/SkeletonBlock';
import { SkeletonPulse } from '@/shell/widgets/waiting/SkeletonPulse';

import { useStore } from '../store';

export interface NoWorkoutsProps {
  onCreateWorkout(): void;
  onRetry(): Promise<void>;
}

const CARD_HEIGHT = 236;

/** Stands where the cards would be. */
export function NoWorkouts({ onCreateWorkout, onRetry }: NoWorkoutsProps) {
  const isOnline = useIsOnline();
  const isLoading = useStore((store) => store.isLoadingWorkouts);
  const isListKnown = useStore((store) => store.isListKnown);
  if (isLoading && !isListKnown) {
    return (
      <View role="progressbar" aria-label="Loading workouts" style={styles.cards}>
        {[0, 1, 2].map((index) => (
          <SkeletonPulse key={index} index={index}>
            <SkeletonBlock width="100%" height={CARD_HEIGHT} radius={radius.card} />
          </SkeletonPulse>
        ))}
      </View>
    );
  }
  if (!isListKnown) {
    return (
      <EmptyState
        icon="cloud-off-outline"
        title="Your workouts can't be loaded"
        message={isOnline ? undefined : 'They show up here as soon as you are online again.'}
        actions={[{ label: 'Try again', onPress: () => void onRetry() }]}
      />
    );
  }
  return (
    <EmptyState
      icon="dumbbell"
      title="No workouts yet"
      message="Create your first workout and add exercises as you go — it'll show up here."
      actions={[{ label: 'Create a workout', icon: 'plus', onPress: onCreateWorkout }]}
    />
  );
}

const styles = StyleSheet.create({
  cards: { flex: 1, gap: space.s, paddingHorizontal: space.l },
});
