import { useEffect, useMemo } from 'react';

import { openPlayers } from '../openPlayers';
import type { MetricField } from '../records';
import { save } from '../saving';
import { usePlayerStore, type Player } from '../state';
import { draftTitle, materializeDraftExercise } from './creation';
import { leaveTitle } from './titles';

export interface Drafts {
  /** The panel's inline edit of an entry. */
  updateField(key: string, field: MetricField, text: string): void;
}

function updateField(player: Player, key: string, field: MetricField, text: string): void {
  const { canEdit, editValues } = player.getState();
  if (!canEdit) return;
  editValues(key, { [field]: text || '-' });
  // One with a title becomes an exercise when that is saved, which may bring a question.
  if (!draftTitle(player, key)) materializeDraftExercise(player, key);
  void save(player);
}

/** What the viewer does with exercises that have yet to be created. */
export function useDrafts(): Drafts {
  const player = usePlayerStore();
  useEffect(() => {
    openPlayers.add(player);
    return () => {
      openPlayers.delete(player);
      // Also for who leaves by the phone's own way back.
      void leaveTitle(player);
    };
  }, [player]);
  return useMemo(() => ({ updateField: (...edit) => updateField(player, ...edit) }), [player]);
}
