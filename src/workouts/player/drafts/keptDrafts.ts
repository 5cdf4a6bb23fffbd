import { registerAccountReset } from '@/core/session/viewer';
import { registerViewerCache } from '@/core/session/viewerCaches';
import { createKeptDrafts, type Drafts } from '@/shell/keptDrafts';

import { idOf } from '../changeWorkout';
import { isStartedDraft } from '../entries';
import type { PlayerExerciseEntry } from '../records';
import type { Player } from '../state';

type DraftEntries = readonly PlayerExerciseEntry[];

/** Exercises that somebody has begun to name, by their workout: the page may close in the middle of a word. */
const device = createKeptDrafts<DraftEntries>('exerciseDrafts.v1');
let known: Drafts<DraftEntries> = {};

registerViewerCache(device.forget);
registerAccountReset(() => {
  known = {};
});

export async function readDrafts(workoutId: string): Promise<DraftEntries> {
  known = { ...(await device.read()), ...known };
  return known[idOf(workoutId)] ?? [];
}

/** Call it when the entries have changed. */
export function keepDrafts(player: Player): void {
  const { workoutId, entries, isCurrent } = player.getState();
  const id = idOf(workoutId);
  const drafts = entries.filter(isStartedDraft);
  const before = known[id] ?? [];
  const isSame = drafts.length === before.length && drafts.every((draft, index) => draft === before[index]);
  if (isSame || !isCurrent()) return;
  const { [id]: _, ...others } = known;
  known = drafts.length > 0 ? { ...others, [id]: drafts } : others;
  device.keep(known, id);
}
