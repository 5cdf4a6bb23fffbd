import { type ApiRequestError, stopOthers } from '@/core/api/client';
import { inTurn } from '@/core/inTurn';
import { logFailure } from '@/core/logFailure';
import { registerOutboxHandler } from '@/core/queue/handlers';
import type { OutboxEntry } from '@/core/queue/records';
import { isRetryableSendFailure } from '@/core/queue/rules';
import { waitingActions } from '@/core/queue/state';
import { leadsOutbox } from '@/core/queue/store';
import { getActiveViewerScope, rememberViewer } from '@/core/session/viewer';
import { forgetWorkout, getWorkouts, type LocalWorkoutRecord } from '@/exercises/localWorkouts';

import { sendBeforeCompletion } from '../logging/completeAction';
import { isWorkoutClosed } from '../sync/gone';
import { hasUnsaved } from './entries';
import { openPlayers } from './openPlayers';
import type { PlayerExerciseEntry } from './records';
import { CHANGES, sendChanges, whenRestored } from './saving';
import { createPlayer, type Player } from './state';

type Kept = LocalWorkoutRecord<PlayerExerciseEntry>;

const openPlayerOf = (workoutId: string) =>
  [...openPlayers].find((player) => player.getState().workoutId === workoutId);

/** Without a screen, as the device keeps it. */
function playerOf({ id, title, exercises }: Kept): Player {
  const player = createPlayer(id);
  player.getState().set({ workoutTitle: title });
  player.getState().install(exercises);
  return player;
}

const keptWorkouts = async () => (await getWorkouts()) as Kept[];

async function sendQueued(queued: Kept, isCurrent: () => boolean): Promise<void> {
  const kept = openPlayerOf(queued.id) ? undefined : (await keptWorkouts()).find(({ id }) => id === queued.id);
  stopOthers(isCurrent);
  const player = openPlayerOf(queued.id) ?? playerOf(kept ?? queued);
  await whenRestored(player);
  // It may have been changed further since, there or on the device. A draft isn't sent, and may have become an exercise.
  player.getState().restoreUnsaved(queued.exercises.filter(({ isDraft }) => !isDraft));
  await sendChanges(player);
}

registerOutboxHandler<Kept, void>(CHANGES, {
  strategy: 'replace',
  dedupeKey: ({ id }) => `${CHANGES}:${id}`,
  send: sendQueued,
});

sendBeforeCompletion(async (workoutId, isCurrent) => {
  const waiting = waitingActions().find(
    ({ kind, payload }) => kind === CHANGES && (payload as Kept).id === workoutId,
  ) as OutboxEntry<Kept> | undefined;
  if (!waiting) return;
  try {
    await sendQueued(waiting.payload, isCurrent);
  } catch (error) {
    // What the server refuses for good mustn't keep the workout from being finished.
    const { response } = error as Partial<ApiRequestError>;
    if (isRetryableSendFailure(response?.status)) throw error;
  }
});

/**
 * Sends what earlier players had no time to save, and the device has kept for the viewer. Those that are open do it
 * themselves, and of several tabs one does it for all.
 */
export const sendKeptChanges = (): Promise<void> =>
  inTurn('kept workouts', async () => {
    if (getActiveViewerScope() === 'anonymous' || !leadsOutbox()) return;
    const isSameViewer = rememberViewer();
    for (const kept of await keptWorkouts()) {
      const { id, exercises } = kept;
      if (!isSameViewer()) return;
      if (openPlayerOf(id) || !hasUnsaved(exercises)) continue;
      try {
        await sendChanges(playerOf(kept));
      } catch (error) {
        logFailure(`The changes of workout ${id} stay on the device`, error);
        if ((await isWorkoutClosed(error, id).catch(() => false)) && isSameViewer()) await forgetWorkout(id);
      }
    }
  });
