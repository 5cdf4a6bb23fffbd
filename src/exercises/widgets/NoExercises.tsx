import { useRouter } from 'expo-router';
import { StyleSheet, View } from 'react-native';

import { useIsOnline } from '@/core/connectivity';
import { EmptyState } from '@/shell/widgets/EmptyState';

import { ExerciseGridSkeleton } from './ExerciseGridSkeleton';

export interface NoExercisesProps {
  isLoading: boolean;
  hasFailed: boolean;
  /** As the beginning of a sentence: "Your exercises". */
  what: string;
  onRetry(): void;
  /** What to say where there really are none. */
  message: string;
  onAddPress?(): void;
  /** Leads to everybody's exercises, and goes first. */
  onBrowsePublic?(): void;
}

/** Stands where a grid of exercises has nothing to show. */
export function NoExercises(props: NoExercisesProps) {
  const { isLoading, hasFailed, what, onRetry, message, onAddPress, onBrowsePublic } = props;
  const isOnline = useIsOnline();
  if (isLoading) return <ExerciseGridSkeleton />;
  if (hasFailed) {
    return (
      <EmptyState
        icon="cloud-off-outline"
        title={`${what} can't be loaded`}
        message={isOnline ? undefined : 'They show up here as soon as you are online again.'}
        actions={[{ label: 'Try again', onPress: onRetry }]}
      />
    );
  }
  return (
    <EmptyState
      icon="dumbbell"
      title={message}
      actions={[
        ...(onBrowsePublic ? [{ label: 'Browse public exercises', onPress: onBrowsePublic }] : []),
        ...(onAddPress ? [{ label: '+ Add Exercise', onPress: onAddPress }] : []),
      ]}
    />
  );
}

/** For who is signed out. `onBack` is for a screen that has no other way back. */
export function LoginToSeeExercises({ onBack }: { onBack?(): void }) {
  const router = useRouter();
  return (
    <View style={styles.middle}>
      <EmptyState
        icon="dumbbell"
        title="Login to see your exercises"
        actions={[
          { label: 'Login', onPress: () => router.push('/auth/login') },
          ...(onBack ? [{ label: 'Go Back', onPress: onBack }] : []),
        ]}
      />
    </View>
  );
}

const styles = StyleSheet.create({ middle: { flex: 1, justifyContent: 'center' } });
