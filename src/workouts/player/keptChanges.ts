import { ApiRequestError } from '@/core/api/client';
import { inTurn } from '@/core/inTurn';
import { logFailure } from '@/core/logFailure';
import { registerOutboxHandler } from '@/core/queue/handlers';
import { leadsOutbox } from '@/core/queue/store';
import { getActiveViewerScope, rememberViewer } from '@/core/session/viewer';
import { forgetWorkout, getWorkouts, type LocalWorkoutRecord } from '@/exercises/localWorkouts';

import { hasUnsaved } from './entries';
import { openPlayers } from './openPlayers';
import type { PlayerExerciseEntry } from './records';
import { CHANGES, sendChanges } from './saving';
import { createPlayer } from './state';

type Kept = LocalWorkoutRecord<PlayerExerciseEntry>;

const openPlayerOf = (workoutId: string) =>
  [...openPlayers].find((player) => player.getState().workoutId === workoutId);

async function sendKept({ id, title, exercises }: Kept): Promise<void> {
  const player = createPlayer(id);
  player.getState().set({ workoutTitle: title });
  player.getState().install(exercises);
  await sendChanges(player);
}

registerOutboxHandler<Kept, void>(CHANGES, {
  strategy: 'replace',
  dedupeKey: ({ id }) => `${CHANGES}:${id}`,
  async send(kept) {
    const player = openPlayerOf(kept.id);
    // It may have been changed further there.
    await (player ? sendChanges(player) : sendKept(kept));
  },
});

/** The workout was deleted, or the viewer may not change it any more. */
const isGone = (error: unknown) => error instanceof ApiRequestError && [403, 404].includes(error.response?.status ?? 0);

/**
 * Sends what earlier players had no time to save, and the device has kept for the viewer. Those that are open do it
 * themselves, and of several tabs one does it for all.
 */
export const sendKeptChanges = (): Promise<void> =>
  inTurn('kept workouts', async () => {
    if (getActiveViewerScope() === 'anonymous' || !leadsOutbox()) return;
    const isSameViewer = rememberViewer();
    for (const kept of (await getWorkouts()) as Kept[]) {
      const { id, exercises } = kept;
      if (!isSameViewer()) return;
      if (openPlayerOf(id) || !hasUnsaved(exercises)) continue;
      try {
        await sendKept(kept);
      } catch (error) {
        logFailure(`The changes of workout ${id} stay on the device`, error);
        if (isGone(error) && isSameViewer()) await forgetWorkout(id);
      }
    }
  });
