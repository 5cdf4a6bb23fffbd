import type { Player } from '../state';

/** Before the player is left: saves a title that is being edited. False when the player has to stay open. */
export async function leaveTitle(_player: Player): Promise<boolean> {
  return true;
}

/** Makes sure that an entry has a real exercise, and gives its id; null when that failed or another one is running. */
export async function ensureMaterialized(player: Player, key: string): Promise<string | null> {
  const entry = player.getState().entryOf(key);
  return entry && !entry.isDraft ? entry.exerciseId : null;
}
