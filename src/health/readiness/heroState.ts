export type ReadinessHeroState =
  | { kind: 'none' }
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
  const [running, lifting] = [textIn(block.runningNote), textIn(block.liftingNote)];
  const isRunner = sports.includes('running') || sports.includes('mixed');
  return isRunner ? (running ?? lifting) : (lifting ?? running);
}

/** The signal whose usual value is closest to being known. */
function learningProgress(components: unknown) {
  const progress = Object.values(isRecord(components) ? components : {}).flatMap((component) => {
    if (!isRecord(component) || !textIn(component.reason)?.startsWith('building')) return [];
    const { daysHave, daysNeed } = component;
    if (typeof daysNeed !== 'number' || !(daysNeed > 0)) return [];
    const days = typeof daysHave === 'number' ? daysHave : 0;
    return { daysHave: Math.min(daysNeed, Math.max(0, days)), daysNeed };
  });
  return progress.sort((a, b) => b.daysHave / b.daysNeed - a.daysHave / a.daysNeed)[0];
}

/** What Home says of the readiness that came with its summary. */
export function deriveHeroState(block: unknown, sports?: readonly string[]): ReadinessHeroState {
  if (!isRecord(block)) return { kind: 'none' };
  const { score, limiter } = block;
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
  const progress = learningProgress(block.components);
  return progress ? { kind: 'building', ...progress } : { kind: 'none' };
}
