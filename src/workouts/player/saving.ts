import { logFailure } from '@/core/logFailure';
import { waitingActions } from '@/core/queue/state';
import { enqueueAction, tryCancelUnsentCreate } from '@/core/queue/store';
import { useUnkept } from '@/core/unkept';
import { saveWorkout, tellHowToLayOver, type LocalWorkoutRecord } from '@/exercises/localWorkouts';
import { lifecycle } from '@/native/lifecycle';

import {
  workoutExercisePayload,
  type WorkoutDetailPayload,
  type WorkoutExercisePayload,
  type WorkoutItemPayload,
} from '../records';
import { useStore } from '../store';
import { hasUnsaved, hasUnsent, withLoaded, withUnsavedOf } from './entries';
import { numericWorkoutMetric } from './panel/metrics';
import { entryOfItem, type EntryValues, type PlayerExerciseEntry } from './records';
import type { Player } from './state';

const SAVE_FAILED = 'Could not save your changes. They are kept on this phone.';
const SAVE_FAILED_ON_FULL_PHONE = 'Could not save your changes. Keep the app open until they are sent.';

const noNumbers = { sets: 0, reps: 0, weight_kg: 0, rest_sec: 0 };
const numbersOf = ({
  sets,
  reps,
  weightKg,
  restSec,
  notes,
}: Partial<EntryValues>): Partial<WorkoutExercisePayload> => ({
  ...(sets !== undefined && { sets: numericWorkoutMetric(sets, 'sets') }),
  ...(reps !== undefined && { reps: numericWorkoutMetric(reps, 'reps') }),
  ...(weightKg !== undefined && { weight_kg: numericWorkoutMetric(weightKg, 'weightKg') }),
  ...(restSec !== undefined && { rest_sec: numericWorkoutMetric(restSec, 'restSec') }),
  ...(notes !== undefined && { notes }),
});

/** The server's list with the viewer's changes laid over it. Whatever wasn't changed here stays as the server has it. */
const savedList = (
  items: readonly WorkoutItemPayload[],
  entries: readonly PlayerExerciseEntry[],
): WorkoutExercisePayload[] =>
  withLoaded(entries, items.map(entryOfItem))
    .filter(({ isDraft }) => !isDraft)
    .map((entry, order) => {
      const item = items[order];
      if (item) return { ...workoutExercisePayload(item, order), ...numbersOf(entry.unsaved ?? {}) };
      return { exercise_id: entry.exerciseId, order, ...noNumbers, ...numbersOf(entry) };
    });

export const entriesOfDetail = ({ exercises }: WorkoutDetailPayload): PlayerExerciseEntry[] =>
  // Some servers say null for none.
  [...(exercises ?? [])].sort((a, b) => (a.order ?? 0) - (b.order ?? 0)).map(entryOfItem);

tellHowToLayOver((kept, changed) => withUnsavedOf(kept as PlayerExerciseEntry[], changed as PlayerExerciseEntry[]));

const restoring = new WeakMap<Player, Promise<void>>();

/** Resolves when the player has what an earlier one has left on the device. */
export const whenRestored = async (player: Player): Promise<void> => restoring.get(player);

/**
 * Until `restored` the device keeps what an earlier player has left. The list doesn't have that yet, and would take its
 * place.
 */
export function keepAfter(player: Player, restored: Promise<void>): Promise<void> {
  const end = () => void restoring.delete(player);
  restoring.set(player, restored.then(end, end));
  return restored;
}

/** For the time without reception: the list as it is, with what has yet to be saved. */
export function keepOnDevice(player: Player): void {
  const isRestored = restoring.get(player);
  if (!isRestored) return write(player);
  // The app may be closed before a slow phone has answered.
  const writeIfLeft = () => lifecycle.current() !== 'active' && write(player, true);
  writeIfLeft();
  const stopWatching = lifecycle.subscribe(writeIfLeft);
  void isRestored.then(() => {
    stopWatching();
    keepOnDevice(player);
  });
}

function write(player: Player, isLaidOver = false): void {
  const { workoutId: id, workoutTitle, entries, isCurrent } = player.getState();
  if (!isCurrent()) return;
  const record = { id, title: workoutTitle ?? '', exercises: entries };
  void saveWorkout(record, { isOnlyCopy: hasUnsent(entries), isLaidOver });
}

/** `keptChanges.ts` sends them. */
export const CHANGES = 'workout.changes';

/**
 * The queue sends what isn't saved, before everything that joins it later, and tries it again by itself, whatever becomes
 * of this player, this tab and the room on the device.
 */
export async function queueChanges(player: Player): Promise<void> {
  const { workoutId: id, workoutTitle: title, entries, isCurrent } = player.getState();
  if (isCurrent() && hasUnsaved(entries)) await enqueueAction(CHANGES, { id, title: title ?? '', exercises: entries });
}

/** What waits is older than what the server has just taken. */
async function dropQueued(workoutId: string): Promise<void> {
  const waiting = waitingActions().filter(
    ({ kind, payload }) => kind === CHANGES && (payload as LocalWorkoutRecord).id === workoutId,
  );
  for (const { id } of waiting) await tryCancelUnsentCreate(id);
}

const planned = new WeakMap<Player, ReturnType<typeof setTimeout>>();

/** Rejects when the server doesn't take the changes. They stay in the list then, and go with the next try. */
export async function sendChanges(player: Player): Promise<void> {
  clearTimeout(planned.get(player));
  const { workoutId, canEdit, entries, install, set, isCurrent } = player.getState();
  if (!canEdit || !isCurrent() || !hasUnsaved(entries)) return;
  keepOnDevice(player);
  let sent: readonly PlayerExerciseEntry[] = [];
  const detail = await useStore.getState().changeWorkoutExercises(workoutId, (items) => {
    sent = player.getState().entries;
    return savedList(items, sent);
  });
  install(entriesOfDetail(detail), sent);
  set({ saveError: null });
  keepOnDevice(player);
  void dropQueued(workoutId);
}

/** Saves what the viewer has changed in the workout. Resolves with whether the server has it; the player says if not. */
export async function save(player: Player): Promise<boolean> {
  try {
    await sendChanges(player);
    return true;
  } catch {
    queueChanges(player).catch((error: unknown) => logFailure('The changes wait for the next start', error));
    const isKept = !useUnkept.getState().subjects.includes('workouts');
    player.getState().set({ saveError: isKept ? SAVE_FAILED : SAVE_FAILED_ON_FULL_PHONE });
    return false;
  }
}

/** As above, once the viewer has stopped changing things. It also happens when the player has been left meanwhile. */
export function saveSoon(player: Player, delayMs: number): void {
  keepOnDevice(player);
  clearTimeout(planned.get(player));
  planned.set(
    player,
    setTimeout(() => void save(player), delayMs),
  );
}
