import { getActiveViewerScope } from '@/core/viewer';

import { isServerId } from '../sync/requests';
import { useWorkoutLoggingStore } from './store';
import { useTrainingDay } from './trainingDay';

/** Brings in what is done today, here and on other devices, above all of the workout that is open. Never rejects. */
export async function loadTraining(openId?: string): Promise<void> {
  await useTrainingDay.getState().load();
  if (getActiveViewerScope() === 'anonymous') return;
  const { loadSession, loadDay, clearError } = useWorkoutLoggingStore.getState();
  const ids = new Set([...(openId ? [openId] : []), ...useTrainingDay.getState().workoutIds]);
  await Promise.all([
    // Its failure needs no words: the sets are there, and what is ticked off waits in the queue.
    ...[...ids].filter(isServerId).map((id) => loadSession(id, { force: true }).catch(clearError)),
    loadDay(),
  ]);
}
