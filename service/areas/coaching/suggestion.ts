import { daysBetween } from '../../clock';

interface Log {
  date: string;
  /** Its repetitions are seconds. */
  isTimed?: boolean;
  sets: readonly { reps: number; weightKg: number }[];
}

interface Suggestion {
  suggested: { weightKg: number; reps: number; sets: number; isTimed: boolean } | null;
  /** Less weight than the last time, on purpose. */
  deload: boolean;
  rationale: string;
}

const LONG_BREAK_DAYS = 21;
/** So many times in a row at a weight that is too heavy, and it is time to come at it from below. */
const STALLED_TIMES = 3;
const DELOAD = 0.9;

/** The smallest weight that one usually adds. */
const stepAt = (weightKg: number) => (weightKg >= 20 ? 2.5 : 1);
const lighter = (weightKg: number) => {
  const step = stepAt(weightKg);
  return Math.max(step, Math.floor((weightKg * DELOAD) / step) * step);
};

/** The sets that counted: those at the heaviest weight, without the warm-up. */
function workingSets({ isTimed = false, sets }: Log) {
  const weightKg = Math.max(...sets.map((set) => set.weightKg));
  const heaviest = sets.filter((set) => set.weightKg === weightKg).map(({ reps }) => reps);
  const reps = Math.max(...heaviest);
  return { weightKg, reps, isTimed, sets: heaviest.length, isMet: heaviest.every((done) => done === reps) };
}

/**
 * What to do of an exercise the next time, from what was done of it so far, oldest first: more once every set reached
 * the same repetitions, the same again until then, and less after a break or when it has stalled.
 */
export function suggestNext(logs: readonly Log[], today: string): Suggestion {
  const latest = logs.at(-1);
  if (!latest) return { suggested: null, deload: false, rationale: '' };
  const { isMet, ...last } = workingSets(latest);
  const { isTimed, reps, sets, weightKg } = last;
  const amount = `${reps} ${isTimed ? 'seconds' : 'reps'}`;
  const isLoaded = weightKg > 0;

  const days = daysBetween(latest.date, today);
  if (isLoaded && days >= LONG_BREAK_DAYS) {
    const rationale = `It has been ${Math.floor(days / 7)} weeks. Start a little lighter.`;
    return { suggested: { ...last, weightKg: lighter(weightKg) }, deload: true, rationale };
  }
  const recent = logs.slice(-STALLED_TIMES).map(workingSets);
  const isStalled = recent.length === STALLED_TIMES && recent.every((one) => !one.isMet && one.weightKg === weightKg);
  if (isLoaded && isStalled) {
    const rationale = `${weightKg} kg was too heavy ${STALLED_TIMES} times in a row. Go lighter once, then try it again.`;
    return { suggested: { ...last, weightKg: lighter(weightKg) }, deload: true, rationale };
  }
  if (!isMet) {
    const rationale = `Not every set reached ${amount} the last time. Stay here until all do.`;
    return { suggested: last, deload: false, rationale };
  }
  const done = `${sets === 1 ? 'Your set' : `All ${sets} sets`} reached ${amount} the last time.`;
  return isLoaded
    ? {
        suggested: { ...last, weightKg: weightKg + stepAt(weightKg) },
        deload: false,
        rationale: `${done} Add a little weight.`,
      }
    : {
        suggested: { ...last, reps: reps + (isTimed ? 5 : 1) },
        deload: false,
        rationale: `${done} Add ${isTimed ? 'five' : 'one'}.`,
      };
}
