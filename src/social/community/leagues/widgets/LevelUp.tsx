/*
 * Asks whether a level still has to be celebrated and, if so, holds it in state until the overlay
 * is done.
 */
import { useEffect, useState } from 'react';
import { useIsFocused } from 'expo-router';

import { useProfileStore } from '@/core/profile/store';
import { CelebrationOverlay } from '@/shell/celebration/CelebrationOverlay';
import { levelUpToCelebrate } from '@/shell/celebration/marks';

/** Celebrates the viewer's new level once on this device, on whichever screen learns of it first. */
export function LevelUp({ level }: { level: number | null | undefined }) {
  const username = useProfileStore((store) => store.username) ?? '';
  const isFocused = useIsFocused();
  const [reached, setReached] = useState<number | null>(null);
  useEffect(() => {
    // A missing level or 0 asks nothing. Nor does a screen out of focus, which could otherwise use
    // up the celebration unseen; the effect runs again when focus comes.
    if (!level || !isFocused) return;
    // Null means there is nothing to celebrate.
    void levelUpToCelebrate(level, username).then((next) => next !== null && setReached(next));
  }, [level, username, isFocused]);

  return (
    <CelebrationOverlay
      visible={isFocused && reached !== null}
      icon="shield-star"
      title={`Level ${reached}!`}
      subtitle="Lifetime XP only ever goes up — this one's yours for good"
      ctaLabel="Keep climbing"
      onDone={() => setReached(null)}
    />
  );
}
