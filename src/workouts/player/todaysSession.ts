import { localToday } from '@/core/localDate';

import type { WorkoutLoggingSession } from '../logging/records';
import { useWorkoutLoggingStore } from '../logging/store';

/** What is trained of a workout today. A session that the app still has from another day is over. */
export function loadTodaysSession(workoutId: string): Promise<WorkoutLoggingSession> {
  const { sessionsByWorkoutId, loadSession } = useWorkoutLoggingStore.getState();
  const date = sessionsByWorkoutId[workoutId]?.date;
  return loadSession(workoutId, { force: Boolean(date) && date !== localToday() });
}
