import { StyleSheet, View } from 'react-native';

import { shortDay } from '@/core/format';
import type { OutboxEntry } from '@/core/queue/records';
import { useFailedActions } from '@/core/queue/state';
import { space } from '@/shell/theme';
import { FailedNotice } from '@/shell/widgets/waiting/FailedNotice';

import { WORKOUT_COMPLETE, type WorkoutCompleteAction } from '../logging/completeAction';
import { useStore } from '../store';
import { inferredWorkoutTitle } from './titles';

/** Workouts that were trained to their end, and of which the server didn't take that. */
export function UnfinishedWorkouts() {
  const failed = useFailedActions(WORKOUT_COMPLETE) as readonly OutboxEntry<WorkoutCompleteAction>[];
  if (failed.length === 0) return null;
  return (
    <View style={styles.notices}>
      {failed.map((entry) => (
        <UnfinishedWorkout key={entry.id} entry={entry} />
      ))}
    </View>
  );
}

function UnfinishedWorkout({ entry }: { entry: OutboxEntry<WorkoutCompleteAction> }) {
  const { workoutId, date } = entry.payload;
  const workout = useStore((store) => store.workouts.find(({ id }) => id === workoutId));
  const items = useStore((store) => store.workoutExercisesById[workoutId]);
  const name = workout ? `“${inferredWorkoutTitle(workout, items)}”` : 'A workout';
  return <FailedNotice text={`${name} of ${shortDay(date)} is not in your history yet.`} entry={entry} />;
}

const styles = StyleSheet.create({ notices: { gap: space.s, marginHorizontal: space.l, marginBottom: space.s } });
