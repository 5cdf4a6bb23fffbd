/*
 * Lists the fixed workouts that can be run without a plan. A small builder fills in the fields
 * that a step leaves out, and the list combines such steps with a shared warm-up and cool-down.
 * Free runs have no steps at all.
 */
import type { IconName } from '@/shell/widgets/Icon';

import type { RunStep } from './plan';
import type { RunType } from './records';

/** A ready-made run for who has no plan. */
export interface QuickWorkout {
  /** Travels between screens as the parameter `quick`. */
  key: string;
  label: string;
  icon: IconName;
  /**
   * Written by hand and not derived from the steps, so a change to one needs the same change in
   * the other.
   */
  desc: string;
  runType: RunType;
  /** Empty for a run without guidance. */
  steps: RunStep[];
}

/**
 * Nulls come first, then the given fields, then kind and label, which the fields therefore can't
 * override. The warm-up ends up with durationS 600 and null in its other measures.
 */
const step = (kind: RunStep['kind'], label: string, fields: Partial<RunStep>): RunStep => ({
  durationS: null,
  distanceM: null,
  paceLoSPerKm: null,
  paceHiSPerKm: null,
  reps: null,
  restS: null,
  ...fields,
  kind,
  label,
});

/**
 * One object stands in several workouts, so changing it in place would change them all.
 */
const warmUp = step('warmup', '10 min easy warm-up', { durationS: 600 });
/**
 * Hills brings its own cool-down of 600 s instead.
 */
const coolDown = step('cooldown', '5 min easy cool-down', { durationS: 300 });

/**
 * With reps, distance or duration counts for one repetition: 800 m with reps 6 makes 4800 m of
 * hard running.
 */
export const QUICK_WORKOUTS: readonly QuickWorkout[] = [
  {
    key: 'easy',
    label: 'Easy Run',
    icon: 'weather-sunny',
    desc: 'Free run at a conversational effort',
    runType: 'easy',
    steps: [],
  },
  {
    key: 'tempo',
    label: 'Tempo',
    icon: 'speedometer',
    desc: '10 min easy · 20 min comfortably hard · 5 min easy',
    runType: 'tempo',
    steps: [warmUp, step('work', '20 min tempo — comfortably hard', { durationS: 1200 }), coolDown],
  },
  {
    key: 'intervals',
    label: 'Intervals',
    icon: 'lightning-bolt',
    desc: '10 min easy · 6 × 800 m hard / 90 s jog · 5 min easy',
    runType: 'interval',
    steps: [warmUp, step('work', '6 × 800 m hard', { distanceM: 800, reps: 6, restS: 90 }), coolDown],
  },
  {
    key: 'hills',
    label: 'Hills',
    icon: 'image-filter-hdr',
    desc: '10 min easy · 8 × 45 s uphill / jog down · 10 min easy',
    runType: 'interval',
    steps: [
      warmUp,
      step('work', '8 × 45 s hard uphill', { durationS: 45, reps: 8, restS: 90 }),
      step('cooldown', '10 min easy cool-down', { durationS: 600 }),
    ],
  },
  {
    key: 'long',
    label: 'Long Run',
    icon: 'road-variant',
    desc: 'Free run — settle in and cover ground',
    runType: 'long',
    steps: [],
  },
  {
    key: 'race_pace',
    label: 'Race Pace',
    icon: 'flag-checkered',
    desc: '10 min easy · 15 min at race effort · 5 min easy',
    runType: 'race',
    steps: [warmUp, step('work', '15 min at race effort', { durationS: 900 }), coolDown],
  },
  {
    key: 'tt5k',
    label: '5K Time Trial',
    icon: 'timer-outline',
    desc: '10 min easy · 5 km all-out · 5 min easy',
    runType: 'race',
    steps: [warmUp, step('work', '5 km time trial — all-out but even', { distanceM: 5000 }), coolDown],
  },
];
