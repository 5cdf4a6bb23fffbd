import { ApiRequestError } from '@/core/client';
import { inTurn } from '@/core/inTurn';
import { logFailure } from '@/core/logFailure';
import { leadsOutbox } from '@/core/queue/store';
import { getActiveViewerScope, rememberViewer } from '@/core/viewer';
import { forgetWorkout, getWorkouts } from '@/exercises/localWorkouts';

import { hasUnsaved } from './entries';
import { openPlayers } from './openPlayers';
import type { PlayerExerciseEntry } from './records';
import { sendChanges } from './saving';
import { createPlayer } from './state';

const isOpen = (workoutId: string) => [...openPlayers].some((player) => player.getState().workoutId === workoutId);

/** The workout was deleted, or the viewer may not change it any more. */
const isGone = (error: unknown) => error instanceof ApiRequestError && [403, 404].includes(error.response?.status ?? 0);

/**
 * Sends what earlier players couldn't save and the device has kept for the viewer. Those that are open do it themselves,
 * and of several tabs one does it for all.
 */
export const sendKeptChanges = (): Promise<void> =>
  inTurn('kept workouts', async () => {
    if (getActiveViewerScope() === 'anonymous' || !leadsOutbox()) return;
    const isSameViewer = rememberViewer();
    for (const { id, title, exercises } of await getWorkouts()) {
      if (!isSameViewer()) return;
      const entries = exercises as PlayerExerciseEntry[];
      if (isOpen(id) || !hasUnsaved(entries)) continue;
      const player = createPlayer(id);
      player.getState().set({ workoutTitle: title });
      player.getState().install(entries);
      try {
        await sendChanges(player);
      } catch (error) {
        logFailure(`The changes of workout ${id} stay on the device`, error);
        if (isGone(error) && isSameViewer()) await forgetWorkout(id);
      }
    }
  });
