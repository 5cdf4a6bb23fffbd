import type { OutboxEntry } from '@/core/queue/records';
import { onActionDone } from '@/core/queue/state';
import { discardFailedAction, ensureOutboxLoaded } from '@/core/queue/store';
import { saveWorkout } from '@/exercises/localWorkouts';

import { isServerId } from '../sync/requests';
import { changeWorkout, idOf, type SavedChanges, type WorkoutChanges } from './changeWorkout';
import { hasUnsaved, pictureOf } from './entries';
import { entriesOfDetail } from './records';
import type { Player } from './state';

const isAbout =
  (player: Player) =>
  ({ payload }: { payload: WorkoutChanges }): boolean =>
    idOf(payload.id) === idOf(player.getState().workoutId);

/** Queues what the viewer has changed in the workout. Call it after each change; it resolves when the device keeps that. */
export async function save(player: Player): Promise<void> {
  const { workoutId, trainingId, canEdit, entries, isCurrent } = player.getState();
  if (!canEdit || !isCurrent() || !hasUnsaved(entries)) return;
  await changeWorkout({ id: idOf(workoutId), trainingId, exercises: entries.filter(({ isDraft }) => !isDraft) });
}

/** Shows what earlier players have changed and the server doesn't have. What it has refused gets another try. */
export async function showWaiting(player: Player): Promise<void> {
  await ensureOutboxLoaded();
  const { entries, install } = player.getState();
  const refused = changeWorkout.refused().filter(isAbout(player));
  const waiting = [...refused, ...changeWorkout.waiting().filter(isAbout(player))];
  if (waiting.length > 0) {
    install(waiting.reduce((shown, entry) => changeWorkout.change(shown, entry.payload, entry), entries));
  }
  if (refused.length === 0) return;
  await save(player);
  for (const { id } of refused) void discardFailedAction(id);
}

/** Shows the workout as the server has it after each save. Gives a function that ends this. */
export const showSaved = (player: Player): (() => void) =>
  onActionDone((entry, result) => {
    if (entry.kind !== changeWorkout.kind || !result || !isAbout(player)(entry as OutboxEntry<WorkoutChanges>)) return;
    const { detail, sent } = result as SavedChanges;
    player.getState().install(entriesOfDetail(detail), sent);
  });

/** A picture of the list for the time without reception. */
export function keepOnDevice(player: Player): void {
  const { workoutId: id, workoutTitle: title, username, entries, isCurrent } = player.getState();
  if (username !== null || title === null || !isServerId(id) || !isCurrent()) return;
  void saveWorkout({ id, title, exercises: pictureOf(entries) });
}
