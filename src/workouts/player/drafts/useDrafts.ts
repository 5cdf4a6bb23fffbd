import { useEffect, useMemo } from 'react';

import { lifecycle } from '@/native/lifecycle';

import { isStartedDraft } from '../entries';
import { openPlayers } from '../openPlayers';
import type { MetricField } from '../records';
import { keepOnDevice, saveSoon } from '../saving';
import { usePlayerStore, type Player } from '../state';
import { ensureMaterialized, isBecomingExercise, isDraft } from './creation';
import { leaveTitle } from './titles';

export interface Drafts {
  /** The panel's inline edit of an entry. */
  updateField(key: string, field: MetricField, text: string): void;
}

const SAVE_DELAY_MS = 1000;

/** The value stays in its entry whatever comes of the draft, so that nothing is lost while somebody types on. */
async function updateField(player: Player, key: string, field: MetricField, text: string): Promise<void> {
  const { canEdit, editValues } = player.getState();
  if (!canEdit) return;
  editValues(key, { [field]: text || '-' });
  if (isDraft(player, key) && !isBecomingExercise(player, key)) await ensureMaterialized(player, key);
  saveSoon(player, SAVE_DELAY_MS);
}

/** What the viewer does with exercises that have yet to be created. */
export function useDrafts(): Drafts {
  const player = usePlayerStore();
  useEffect(() => {
    openPlayers.add(player);
    return () => {
      openPlayers.delete(player);
      // However the player is left.
      void leaveTitle(player);
    };
  }, [player]);
  useEffect(
    () =>
      lifecycle.subscribe((state) => {
        // A title that is being typed is kept nowhere else.
        if (state !== 'active' && player.getState().entries.some(isStartedDraft)) keepOnDevice(player);
      }),
    [player],
  );
  return useMemo(() => ({ updateField: (...edit) => void updateField(player, ...edit) }), [player]);
}
