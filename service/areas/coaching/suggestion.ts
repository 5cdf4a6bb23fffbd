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

/** What is lighter than this part of the heaviest set was for warming up. */
const WARM_UP = 0.85;

/** The sets that counted. They are met when all of them reached the heaviest weight and its repetitions. */
function workingSets({ isTimed = false, sets }: Log) {
  const weightKg = Math.max(...sets.map((set) => set.weightKg));
  const counted = sets.filter((set) => set.weightKg >= weightKg * WARM_UP);
  const isHeaviest = (set: (typeof sets)[number]) => set.weightKg === weightKg;
  const reps = Math.max(...counted.filter(isHeaviest).map((set) => set.reps));
  const isMet = counted.every((set) => isHeaviest(set) && set.reps === reps);
  return { weightKg, reps, isTimed, sets: counted.length, isMet };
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
  const amount = `${reps} ${isTimed ? 'seconds' : 'reps'}${weightKg > 0 ? ` at ${weightKg} kg` : ''}`;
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
