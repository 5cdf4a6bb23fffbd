import { StyleSheet, View } from 'react-native';

import { shortDay } from '@/core/format';
import type { OutboxEntry } from '@/core/queue/records';
import { useFailedActions } from '@/core/queue/state';
import { space } from '@/shell/theme';
import { FailedNotice } from '@/shell/widgets/waiting/FailedNotice';

import { WORKOUT_COMPLETE, type WorkoutCompleteAction } from '../logging/completeAction';
import { changeWorkout, type WorkoutChanges } from '../player/changeWorkout';
import { useStore } from '../store';
import { inferredWorkoutTitle } from './titles';

/** What the server didn't take of the workouts: that they were trained to their end, and what was changed in them. */
export function UnfinishedWorkouts() {
  const ends = useFailedActions(WORKOUT_COMPLETE) as readonly OutboxEntry<WorkoutCompleteAction>[];
  const changes = useFailedActions(changeWorkout.kind) as readonly OutboxEntry<WorkoutChanges>[];
  if (ends.length + changes.length === 0) return null;
  return (
    <View style={styles.notices}>
      {ends.map((entry) => (
        <Refused key={entry.id} entry={entry} workoutId={entry.payload.workoutId}>
          {(name) => `${name ?? 'A workout'} of ${shortDay(entry.payload.date)} is not in your history yet.`}
        </Refused>
      ))}
      {changes.map((entry) => (
        <Refused key={entry.id} entry={entry} workoutId={entry.payload.id}>
          {(name) => `Your changes to ${name ?? 'a workout'} are not saved yet.`}
        </Refused>
      ))}
    </View>
  );
}

interface RefusedProps {
  entry: OutboxEntry;
  workoutId: string;
  /** Says it with the workout's name, as far as that is known. */
  children(name: string | undefined): string;
}

function Refused({ entry, workoutId, children }: RefusedProps) {
  const workout = useStore((store) => store.workouts.find(({ id }) => id === workoutId));
  const items = useStore((store) => store.workoutExercisesById[workoutId]);
  return <FailedNotice text={children(workout && `“${inferredWorkoutTitle(workout, items)}”`)} entry={entry} />;
}

const styles = StyleSheet.create({ notices: { gap: space.s, marginHorizontal: space.l, marginBottom: space.s } });
