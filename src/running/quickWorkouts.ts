import type { IconName } from '@/shell/widgets/Icon';

import type { RunStep } from './plan';
import type { RunType } from './records';

/** A ready-made run for who has no plan. */
export interface QuickWorkout {
  /** Travels between screens as the parameter `quick`. */
  key: string;
  label: string;
  icon: IconName;
  desc: string;
  runType: RunType;
  steps: RunStep[];
}

export const QUICK_WORKOUTS: readonly QuickWorkout[] = [];
