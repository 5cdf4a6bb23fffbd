/*
 * Fills the screen while the player has no exercise to show, and picks its view by the player's
 * `answer`: a spinner while that is awaited, an empty state once the server has been heard, and
 * after a failure either a login or another try. Each view has a way back, so nobody is stuck
 * here.
 */
import { router } from 'expo-router';
import { StyleSheet, View } from 'react-native';

import { useAuthStore } from '@/core/session/store';
import { goBack, SIGN_IN_PATH } from '@/shell/navigation';
import { color, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Button } from '@/shell/widgets/Button';
import { EmptyState } from '@/shell/widgets/EmptyState';
import { Spinner } from '@/shell/widgets/Spinner';

import { usePlayer } from '../state';

const leave = () => goBack('/workouts');
/**
 * Shared by the views that have ended; the waiting one calls `leave` from a button of its own.
 */
const back = { label: 'Go Back', onPress: leave };
const logIn = { label: 'Log in', onPress: () => router.push(SIGN_IN_PATH) };

/** Until the workout or the exercise is there, and where it never comes. */
export function NothingToPlay({ onLoadAgain }: { onLoadAgain(): void }) {
  // Splits the failure in two. Who logs in while `answer` is still `failed` sees "Try again"
  // instead, as nothing here loads by itself.
  const isLoggedIn = useAuthStore((store) => store.isLoggedIn);
  const answer = usePlayer((player) => player.answer);
  // Only chooses the waiting text. Entries can be there already while the exercise that was asked
  // for is missing from them: `hasExercise` then still waits, and the text says "Loading
  // exercise…".
  const isWorkoutKnown = usePlayer((player) => player.entries.length > 0 || player.workoutTitle !== null);
  return (
    <View style={styles.screen}>
      {answer === 'here' && <EmptyState icon="dumbbell" title="There is nothing to play here" actions={[back]} />}
      {answer === 'failed' && !isLoggedIn && (
        <EmptyState icon="dumbbell" title="Log in to see this workout" actions={[logIn, back]} />
      )}
      {answer === 'failed' && isLoggedIn && (
        <EmptyState
          icon="alert-outline"
          title="This workout can't be loaded"
          actions={[{ label: 'Try again', icon: 'refresh', onPress: onLoadAgain }, back]}
        />
      )}
      {answer === 'awaited' && (
        <>
          <Spinner size={44} color="soft" />
          <AppText color="soft">{isWorkoutKnown ? 'Loading exercise…' : 'Loading workout…'}</AppText>
          <Button label="Go Back" kind="line" onPress={leave} />
        </>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1, alignItems: 'center', justifyContent: 'center', gap: space.l, backgroundColor: color.ground },
});
