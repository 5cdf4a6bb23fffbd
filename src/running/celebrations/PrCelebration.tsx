/*
 * Turns the records a run has set into rows for the shared celebration overlay. An empty list
 * keeps the overlay hidden even while `visible` is true, so a caller may leave `visible` on and
 * steer by the list alone.
 */
import { CelebrationOverlay, type CelebrationRow } from '@/shell/celebration/CelebrationOverlay';

import { formatPrValue, PR_KIND_LABEL } from '../format';
import type { NewPr } from '../records';

export interface PrCelebrationProps {
  visible: boolean;
  newPrs: readonly NewPr[];
  onDone(): void;
}

/**
 * The old value is tested by type, not by truth, so a previous 0 still gives a "was" line.
 */
const toRow = ({ kind, value, previous }: NewPr): CelebrationRow => ({
  label: PR_KIND_LABEL[kind] ?? '',
  value: formatPrValue(kind, value),
  sub: typeof previous === 'number' ? `was ${formatPrValue(kind, previous)}` : undefined,
});

/** The records that a run has set. */
export const PrCelebration = ({ visible, newPrs, onDone }: PrCelebrationProps) => (
  <CelebrationOverlay
    visible={visible && newPrs.length > 0}
    title={newPrs.length === 1 ? 'New personal record!' : 'New personal records!'}
    rows={newPrs.map(toRow)}
    ctaLabel="Keep it going"
    onDone={onDone}
  />
);
