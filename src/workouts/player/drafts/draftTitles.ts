import type { Exercise } from '@/exercises/records';

import { openPlayers } from '../openPlayers';
import type { Player } from '../state';
import {
  applyExistingExercise,
  draftTitle,
  isTyping,
  makeExercise,
  materializeDraftExercise,
  wasTried,
} from './creation';
import { findDuplicateExerciseForTitle } from './matches';

/** One that an earlier attempt has created, although its answer got lost. */
const isOwnAttempt = (key: string, { isOwner, thumbnailUrl }: Exercise) => wasTried(key) && isOwner && !thumbnailUrl;

/**
 * Creates the exercise that a draft's title names, unless there is one with that title: then the viewer is asked. False
 * when the draft stays one for now.
 */
export async function persistDraftFromTitle(
  player: Player,
  key: string,
  { skipDuplicateCheck = false } = {},
): Promise<boolean> {
  if (!draftTitle(player, key)) return true;
  const { isMaterializing, existing, set } = player.getState();
  if (isMaterializing) return false;
  // It was about an earlier title.
  if (existing?.key === key) set({ existing: null });

  const persist = async (): Promise<boolean> => {
    const title = draftTitle(player, key);
    const exercise = skipDuplicateCheck ? undefined : await findDuplicateExerciseForTitle(title);
    const newest = draftTitle(player, key);
    if (!newest) return true;
    if (newest !== title) return isTyping(player, key) ? false : persist();
    if (!exercise || isOwnAttempt(key, exercise)) return materializeDraftExercise(player, key);
    if (!openPlayers.has(player)) {
      applyExistingExercise(player, key, exercise);
      return true;
    }
    set({ existing: { key, title, exercise } });
    return false;
  };
  return makeExercise(player, key, persist);
}
