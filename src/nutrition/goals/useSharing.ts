import { useCallback, useState } from 'react';

import { createEditedCopy } from '@/core/edits/editedCopy';

import type { NutritionSharing } from '../coachRecords';
import { useNutritionStore } from '../store';

/** Whether the viewer's coach sees what they eat. Null until the server has said whether there is a coach. */
export function useSharing() {
  const { fetchSharing, setSharing } = useNutritionStore.getState();
  const [sharing, show] = useState<NutritionSharing | null>(null);
  // Two quick taps reach the server one after the other, and no late answer undoes them.
  const [copy] = useState(() => createEditedCopy<NutritionSharing | null>(null, show));

  const load = useCallback(async () => {
    await copy.read({ name: 'sharing', ask: fetchSharing }, (_, answer) => answer);
    copy.show();
  }, [copy, fetchSharing]);

  const withShare = (share: boolean) => (now: NutritionSharing | null) => now && { ...now, share };
  const change = (share: boolean) =>
    copy.edit({
      subject: 'sharing',
      change: withShare(share),
      save: () => setSharing(share),
      accept: withShare(share),
    });

  return { sharing, load, change };
}
