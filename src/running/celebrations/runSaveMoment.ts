/*
 * Decides whether a saved run deserves a moment of its own and builds the texts and rows for it.
 * It only computes: the caller shows the result, and null tells it to go straight on.
 */
import { formatDuration } from '@/core/format';
import type { CelebrationRow } from '@/shell/celebration/CelebrationOverlay';
import type { IconName } from '@/shell/widgets/Icon';

import { formatPrValue } from '../format';
import type { RunType } from '../records';

export interface SavedRun {
  isFirstRun: boolean;
  runType: RunType;
  distanceM: number;
  durationS: number;
}

export interface SaveMoment {
  icon: IconName;
  title: string;
  subtitle: string;
  rows: CelebrationRow[];
  ctaLabel: string;
}

/** A race or a first run is a moment of its own; most runs are none. */
export function runSaveMoment({ isFirstRun, runType, distanceM, durationS }: SavedRun): SaveMoment | null {
  // The kind `longest_run` is borrowed for its distance format, whether or not the run is a
  // record: 5200 m reads "5.20 km".
  const rows: CelebrationRow[] = [
    { label: 'Distance', value: formatPrValue('longest_run', distanceM), icon: 'map-marker-distance' },
    { label: 'Time', value: formatDuration(durationS), icon: 'timer-outline' },
  ];
  // Asked before `isFirstRun`, so a first run that is a race gets the race moment alone.
  if (runType === 'race') {
    return {
      icon: 'flag-checkered',
      title: 'Race day — done!',
      subtitle: 'Every session pointed at this. You showed up and delivered.',
      rows,
      ctaLabel: 'Take a bow',
    };
  }
  if (!isFirstRun) return null;
  return {
    icon: 'rocket-launch',
    title: 'First run in the books!',
    subtitle: 'Every runner you admire started with this exact run.',
    rows,
    ctaLabel: "Let's go",
  };
}
