import { useEffect, useMemo } from 'react';

import { leftPlayers } from '../leftPlayers';
import type { MetricField } from '../records';
import { saveSoon } from '../saving';
import { usePlayerStore, type Player } from '../state';
import { ensureMaterialized, isBecomingExercise } from './creation';
import { leaveTitle } from './titles';

export interface Drafts {
  /** The panel's inline edit. */
  updateField(field: MetricField, text: string): void;
}

const SAVE_DELAY_MS = 1000;

/** The value stays in its entry whatever comes of the draft, so that nothing is lost while somebody types on. */
async function updateField(player: Player, field: MetricField, text: string): Promise<void> {
  const { currentEntry, canEdit, editValues } = player.getState();
  const entry = currentEntry();
  if (!canEdit || !entry) return;
  editValues(entry.key, { [field]: text || '-' });
  if (entry.isDraft && !isBecomingExercise(player, entry.key)) await ensureMaterialized(player, entry.key);
  saveSoon(player, SAVE_DELAY_MS);
}

/** What the viewer does with exercises that have yet to be created. */
export function useDrafts(): Drafts {
  const player = usePlayerStore();
  useEffect(() => {
    leftPlayers.delete(player);
    return () => {
      leftPlayers.add(player);
      // However the player is left.
      void leaveTitle(player);
    };
  }, [player]);
  return useMemo(() => ({ updateField: (field, text) => void updateField(player, field, text) }), [player]);
}
