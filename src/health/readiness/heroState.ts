/**
 * Turns the untyped readiness block into one of four states that Home can draw. A finite score
 * wins at once and gets fallbacks for its missing texts. Otherwise the components are reduced to
 * counts of nights, and the signal nearest to its goal decides what is shown. Malformed input
 * isn't an error: it ends as "none" or is skipped.
 */
export type ReadinessHeroState =
  | { kind: 'none' }
  /** The usual is known, and the last nights are missing. */
  | { kind: 'missing' }
  | { kind: 'building'; daysHave: number; daysNeed: number }
  | {
      kind: 'scored';
      score: number;
      band: string;
      label: string;
      confidence: string;
      limiter: string | null;
      note: string | null;
    };

type Fields = Record<string, unknown>;

const isRecord = (value: unknown): value is Fields => typeof value === 'object' && value !== null;
const textIn = (value: unknown): string | null => (typeof value === 'string' && value !== '' ? value : null);

/** Today's advice for what somebody does most. */
export function pickNote(block: Fields, sports: readonly string[] = []): string | null {
  // textIn has made empty texts null, so the fallback below also passes over an empty note.
  const [running, lifting] = [textIn(block.runningNote), textIn(block.liftingNote)];
  const isRunner = sports.includes('running') || sports.includes('mixed');
  return isRunner ? (running ?? lifting) : (lifting ?? running);
}

/** What keeps each signal from having a score, with the nights that it has and needs. */
const missingSignals = (components: unknown) =>
  Object.values(isRecord(components) ? components : {}).flatMap((component) => {
    // An empty array makes flatMap drop the entry.
    if (!isRecord(component)) return [];
    const { daysHave, daysNeed, reason } = component;
    // Written as a negation so that NaN is refused along with 0 and less; the sort below divides
    // by this number.
    if (typeof daysNeed !== 'number' || !(daysNeed > 0)) return [];
    const days = typeof daysHave === 'number' ? daysHave : 0;
    const isBuilding = textIn(reason)?.startsWith('building') ?? false;
    // Clamped to 0 up to daysNeed: 9 of 7 nights becomes 7 of 7, and -1 becomes 0.
    return { isBuilding, daysHave: Math.min(daysNeed, Math.max(0, days)), daysNeed };
  });

/** What Home says of the readiness that came with its summary. */
export function deriveHeroState(block: unknown, sports?: readonly string[]): ReadinessHeroState {
  if (!isRecord(block)) return { kind: 'none' };
  const { score, limiter } = block;
  // A score of 0 is a score, so the type is tested and not the truth of the value.
  if (typeof score === 'number' && Number.isFinite(score)) {
    return {
      kind: 'scored',
      score,
      band: textIn(block.band) ?? 'neutral',
      label: textIn(block.label) ?? 'Ready',
      confidence: textIn(block.confidence) ?? 'low',
      limiter: typeof limiter === 'string' ? limiter : null,
      note: pickNote(block, sports),
    };
  }
  const signals = missingSignals(block.components);
  // Sorted by the share reached, largest first: 5 of 7 comes before 3 of 7. With none building,
  // closest is undefined.
  const [closest] = signals
    .filter(({ isBuilding }) => isBuilding)
    .sort((a, b) => b.daysHave / b.daysNeed - a.daysHave / a.daysNeed);
  if (closest) return { kind: 'building', daysHave: closest.daysHave, daysNeed: closest.daysNeed };
  // Relies on the clamping: 20 nights of 7 needed became 7, which equals daysNeed and means that
  // enough nights are known. At 3 of 7 with another reason, the result is "none".
  return { kind: signals.some(({ daysHave, daysNeed }) => daysHave === daysNeed) ? 'missing' : 'none' };
}
