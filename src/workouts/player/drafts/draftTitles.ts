import { openPlayers } from '../openPlayers';
import type { Player } from '../state';
import { applyExistingExercise, draftTitle, isTyping, materializeDraftExercise } from './creation';
import { findDuplicateExerciseForTitle } from './matches';

/**
 * Makes an exercise of a draft with a title, unless there is one with that title: then the viewer is asked. False when the
 * draft stays one for now.
 */
export async function persistDraftFromTitle(
  player: Player,
  key: string,
  { skipDuplicateCheck = false } = {},
): Promise<boolean> {
  const title = draftTitle(player, key);
  if (!title) return true;
  const { existing, set } = player.getState();
  // It was about an earlier title.
  if (existing?.key === key) set({ existing: null });
  set({ isTitleChecked: true });
  const exercise = skipDuplicateCheck ? undefined : await findDuplicateExerciseForTitle(title);
  set({ isTitleChecked: false });

  const newest = draftTitle(player, key);
  // It has become an exercise meanwhile, or has no title any more.
  if (!newest) return true;
  if (newest !== title) return isTyping(player, key) ? false : persistDraftFromTitle(player, key);
  if (!exercise) materializeDraftExercise(player, key);
  else if (!openPlayers.has(player)) applyExistingExercise(player, key, exercise);
  else {
    set({ existing: { key, title, exercise } });
    return false;
  }
  return true;
}
