import type { RunStep } from '../plan';

/** A run is guided through these, one after another. */
export interface GuideSegment {
  /** Shown, and spoken when the segment begins. */
  label: string;
  /** What ends it. */
  kind: 'distance' | 'time';
  /** Metres or seconds. */
  target: number;
  /** The faster end of the target pace, in seconds per kilometre. */
  paceLo: number | null;
  paceHi: number | null;
  hard: boolean;
}

const REPEATS = /^\d+\s*×\s*/;
const RECOVERY = { label: 'Recovery', kind: 'time', paceLo: null, paceHi: null, hard: false } as const;

function segmentOf(step: RunStep, repetition: number, reps: number): GuideSegment | null {
  const { distanceM, durationS, label, paceLoSPerKm: paceLo, paceHiSPerKm: paceHi } = step;
  const hard = step.kind === 'work';
  const nameOf = (what: string) => (reps > 1 ? `Rep ${repetition} of ${reps} — ${what}` : label);
  if (distanceM) {
    return { label: nameOf(`${distanceM} m`), kind: 'distance', target: distanceM, paceLo, paceHi, hard };
  }
  if (durationS) {
    return { label: nameOf(label.replace(REPEATS, '')), kind: 'time', target: durationS, paceLo, paceHi, hard };
  }
  return null;
}

/** Lays the repetitions of a session out one after another, with the rests between them. */
export function buildGuide(steps: readonly RunStep[]): GuideSegment[] {
  return steps.flatMap((step) => {
    const reps = step.reps ?? 1;
    const guide: GuideSegment[] = [];
    for (let repetition = 1; repetition <= reps; repetition++) {
      const segment = segmentOf(step, repetition, reps);
      if (segment) guide.push(segment);
      if (step.restS && repetition < reps) guide.push({ ...RECOVERY, target: step.restS });
    }
    return guide;
  });
}

/** Seconds per kilometre as a treadmill shows it: with one decimal. */
export const paceToKmh = (secondsPerKm: number): number => Math.round(36_000 / secondsPerKm) / 10;

/** The slower speed first. Null unless the pace has both ends. */
export const speedBandKmh = (paceLo: number | null, paceHi: number | null): [slow: number, fast: number] | null =>
  paceLo && paceHi ? [paceToKmh(paceHi), paceToKmh(paceLo)] : null;
