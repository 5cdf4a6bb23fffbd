/*
 * Turns what the viewer presses in the player into dialogs, navigation and the completion of the
 * workout. The actions read the player's state at the moment of the press, so one set of them
 * serves as long as the player stays the same. Completing runs in awaited steps: started drafts
 * are settled, the workout gets a server id, then its changes and the training are sent.
 */
import { useMemo } from 'react';

import { logFailure } from '@/core/logFailure';
import { appAlert } from '@/shell/dialog/appAlert';

import { finishTraining } from '../../logging/markSets';
import { useWorkoutLoggingStore } from '../../logging/store';
import { useStore } from '../../store';
import { isServerId } from '../../sync/requests';
import { leaveTitle } from '../drafts/titles';
import { isStartedDraft } from '../entries';
import type { MetricField } from '../records';
import { save } from '../saving';
import { newTrainingId, usePlayerStore, type Player } from '../state';
import { leavePlayer } from './leavePlayer';

export interface PlayerEdits {
  pressMetric(field: MetricField): void;
  openNotes(): void;
  openHistory(): void;
  goBack(): void;
  finish(): void;
}

/** The server's id of the workout. One that was just made is waited for; rejects when it never was. */
async function savedWorkoutId({ getState }: Player): Promise<string> {
  const { workoutId, openDialog } = getState();
  if (isServerId(workoutId)) return workoutId;
  openDialog({ name: 'finishing' });
  return String((await useStore.getState().fetchWorkoutDetail(workoutId)).id);
}

/**
 * Players whose completion is still running, so that a second press does nothing. Being weak, the
 * set keeps no closed player in memory.
 */
const finishing = new WeakSet<Player>();

async function finishWorkout(player: Player): Promise<void> {
  const { username, openDialog, closeDialog } = player.getState();
  if (username !== null) return leavePlayer(player);
  if (finishing.has(player)) return;
  finishing.add(player);
  try {
    if (player.getState().entries.some(isStartedDraft)) {
      // What was typed last has yet to become an exercise, and the viewer may have to say which one.
      openDialog({ name: 'finishing' });
      // Closing the dialog also lets DraftDialogs ask about a duplicate, which it holds back while
      // a dialog is open.
      if (!(await leaveTitle(player))) return closeDialog();
    }
    // Read anew, as settling a title may have turned a draft into an exercise. An empty list
    // passes this test too, so it gets the same message.
    if (player.getState().entries.every((entry) => entry.isDraft)) {
      closeDialog();
      return appAlert(
        'Nothing to train yet',
        "Add exercises to this workout first — an empty workout can't be completed.",
      );
    }
    const workoutId = await savedWorkoutId(player);
    // The changes go first: the training gets the sets that the workout has by then.
    await Promise.all([save(player), finishTraining(workoutId)]);
    // Reached only when both requests have succeeded; after a failure the training keeps its id.
    player.getState().set({ trainingId: newTrainingId() });
    openDialog({ name: 'finished' });
  } catch (error) {
    closeDialog();
    logFailure('The workout could not be completed', error);
    appAlert('Workout not completed', 'It could not be created on the server, so there is nothing to complete yet.');
  } finally {
    // Runs after the early returns as well, so the viewer can press again once exercises are
    // added.
    finishing.delete(player);
  }
}

const editsOf = (player: Player) => ({
  pressMetric(field: MetricField) {
    const { username, currentEntry, openDialog } = player.getState();
    const entry = currentEntry();
    // A metric is saved under the entry's workoutExerciseId, so an entry without one has nothing
    // to change.
    if (username !== null || !entry?.workoutExerciseId || entry.isDraft) return;
    useWorkoutLoggingStore.getState().clearError();
    openDialog({ name: 'metric', key: entry.key, field });
  },
  openNotes() {
    const { currentEntry, openDialog } = player.getState();
    const entry = currentEntry();
    if (entry) openDialog({ name: 'notes', key: entry.key });
  },
  openHistory() {
    const { currentEntry, openDialog } = player.getState();
    const entry = currentEntry();
    if (entry) openDialog({ name: 'history', key: entry.key });
  },
  goBack: () => void leavePlayer(player),
  finish: () => void finishWorkout(player),
});

/** What the viewer does in the player besides playing. */
export function usePlayerEdits(): PlayerEdits {
  const player = usePlayerStore();
  return useMemo(() => editsOf(player), [player]);
}
