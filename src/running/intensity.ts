import type { RunStep } from './plan';
import type { QuickWorkout } from './quickWorkouts';
import type { RunType } from './records';

/** A stretch of a workout, as its chart draws it. */
export interface IntensitySegment {
  seconds: number;
  /** From 0 to 1. */
  intensity: number;
  isWork: boolean;
}

const workIntensity: Partial<Record<RunType, number>> = { interval: 1, race: 0.9, tempo: 0.75 };
const RECOVERY = 0.3;

/** Where a step has only a distance, work is run at 4:40 a kilometre and the rest at 6:00. */
export function estimateSeconds({ durationS, distanceM }: RunStep, isWork: boolean): number {
  if (durationS) return durationS;
  return distanceM ? distanceM * (isWork ? 0.28 : 0.36) : 600;
}

function intensityOf({ kind }: RunStep, runType: RunType): number {
  if (kind === 'work') return workIntensity[runType] ?? 0.55;
  return kind === 'recover' ? RECOVERY : 0.4;
}

export const toSegments = ({ steps, runType }: Pick<QuickWorkout, 'steps' | 'runType'>): IntensitySegment[] =>
  steps.flatMap((step) => {
    const isWork = step.kind === 'work';
    const segment = { seconds: estimateSeconds(step, isWork), intensity: intensityOf(step, runType), isWork };
    const repetitions = isWork ? Math.max(1, step.reps ?? 1) : 1;
    const rest = step.restS ? [{ seconds: step.restS, intensity: RECOVERY, isWork: false }] : [];
    return Array.from({ length: repetitions }, (_, index) => (index > 0 ? [...rest, segment] : [segment])).flat();
  });
