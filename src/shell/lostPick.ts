import { useEffect, useEffectEvent } from 'react';

import { logFailure } from '@/core/logFailure';
import { untilChecked } from '@/core/session/untilChecked';
import { getActiveViewerScope } from '@/core/session/viewer';
import * as picker from '@/native/mediaPicker/lostPick';
import type { PickedMedia } from '@/native/mediaPicker/types';

const nameOf = (place: string) => `${getActiveViewerScope()} ${place}`;

/** Opens a picker for a place that brings back with `useLostPick` what would otherwise get lost. */
export const pickFor = <Picked>(place: string, pick: () => Promise<Picked>): Promise<Picked> =>
  picker.pickFor(nameOf(place), pick);

/**
 * Android may end the app's window while somebody chooses a photo, and then nobody waits for it any more. The place for
 * which it was chosen gets it when it opens again.
 */
export function useLostPick(place: string, take: (picked: PickedMedia[]) => void): void {
  const hand = useEffectEvent(take);
  useEffect(() => {
    const look = async () => {
      await untilChecked();
      const picked = await picker.takeLostPick(nameOf(place));
      if (picked.length > 0) hand(picked);
    };
    look().catch((error: unknown) => logFailure('What was picked before the app was closed could not be read', error));
  }, [place]);
}
