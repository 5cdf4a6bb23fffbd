import { useState, type ReactNode } from 'react';

import { CelebrationOverlay } from '@/shell/celebration/CelebrationOverlay';

import type { NewPr } from '../records';
import { PrCelebration } from './PrCelebration';
import { runSaveMoment, type SavedRun, type SaveMoment } from './runSaveMoment';

/**
 * For every screen that saves a run: the moment first, then the records, then `onDone`; at once where there is nothing
 * to celebrate. Draw `overlays` anywhere on the screen.
 */
export function useRunCelebrations(onDone: () => void): {
  celebrate(run: SavedRun, newPrs: readonly NewPr[]): void;
  overlays: ReactNode;
} {
  const [moment, setMoment] = useState<SaveMoment | null>(null);
  const [newPrs, setNewPrs] = useState<readonly NewPr[]>([]);
  return {
    celebrate(run, records) {
      const found = runSaveMoment(run);
      setMoment(found);
      setNewPrs(records);
      if (!found && records.length === 0) onDone();
    },
    overlays: moment ? (
      <CelebrationOverlay
        visible
        {...moment}
        onDone={() => {
          setMoment(null);
          if (newPrs.length === 0) onDone();
        }}
      />
    ) : (
      <PrCelebration
        visible
        newPrs={newPrs}
        onDone={() => {
          setNewPrs([]);
          onDone();
        }}
      />
    ),
  };
}
