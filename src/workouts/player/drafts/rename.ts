import { renameExercise } from '@/exercises/exerciseActions';

import { useStore } from '../../store';
import { describeExercise, exerciseMetaOf, UNKNOWN_TITLE } from '../currentExercise';
import { isServerExercise } from '../records';
import { save } from '../saving';
import type { Player } from '../state';

/** The title that an entry shows; empty when its exercise has none. */
export function shownTitle(player: Player, key: string): string {
  const { entryOf, workoutId } = player.getState();
  const entry = entryOf(key);
  const { title } = describeExercise(entry, entry && exerciseMetaOf(workoutId, entry));
  return title === UNKNOWN_TITLE ? '' : title;
}

/** Wherever the workout shows the exercise, also if it does so twice. */
function applyExerciseTitleLocally(player: Player, exerciseId: string, name: string): void {
  player.getState().updateExercise(exerciseId, { name });
  useStore.getState().renameExercise(exerciseId, name);
}

/** Gives the exercise of an entry another name, unless that is empty or the old one. A refused name goes back. */
export function persistExistingTitle(player: Player, key: string, text: string): void {
  const id = player.getState().entryOf(key)?.exerciseId;
  const before = shownTitle(player, key);
  const name = text.trim();
  if (!id || !name || name === before) return;
  if (!isServerExercise(id)) {
    player.getState().updateExercise(id, { name });
    void save(player);
    return;
  }
  void renameExercise({ id, name: before }, name, (shown) =>
    applyExerciseTitleLocally(player, id, shown.name ?? before),
  );
}
