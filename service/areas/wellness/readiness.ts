import { addDays } from '../../clock';
import { ADVICE, bandOf, type Band } from './advice';
import { signalsOn, type Body, type Signals } from './signals';

type Key = keyof Signals;

const WEIGHTS: Record<Key, number> = { hrv: 0.35, sleep: 0.3, rhr: 0.2, load: 0.15 };
/** A signal as good as this is as usual, and holds nobody back. */
const FINE = 75;
/** A warning sign outweighs everything that looks good. */
const MOST_WITH_VETO = ADVICE.amber.from - 1;
const CONFIDENCE = ['low', 'low', 'medium', 'high'];

export interface Readiness {
  /** From 0 to 100; null without last night or before it is known what is usual. */
  score: number | null;
  band: Band;
  label: string;
  confidence: string;
  limiter: Key | null;
  vetoes: string[];
  running: { action: string; note: string };
  lifting: { action: string; note: string };
  components: Signals;
}

function vetoesOf({ hrv, rhr }: Signals): string[] {
  const isSuppressed = hrv.z !== null && hrv.z <= -2;
  const isSpike = rhr.deltaBpm !== null && rhr.deltaBpm >= 8;
  return [...(isSuppressed ? ['hrv_suppressed'] : []), ...(isSpike ? ['resting_hr_spike'] : [])];
}

/** How ready somebody is to train on a day, by the night before it and the weeks before that. */
export function readinessOn(body: Body, day: string): Readiness {
  const components = signalsOn(body, day);
  const known = (Object.keys(WEIGHTS) as Key[]).flatMap((key) => {
    const { score } = components[key];
    return score === null ? [] : { key, score, weight: WEIGHTS[key] };
  });
  const { hrv, rhr, sleep } = components;
  const nothing = { action: '', note: '' };
  // Sleep and training alone don't tell how the body took them.
  if (hrv.score === null && rhr.score === null) {
    const unknown = { limiter: null, vetoes: [], running: nothing, lifting: nothing };
    return { score: null, band: 'neutral', label: '', confidence: 'low', ...unknown, components };
  }

  const vetoes = vetoesOf(components);
  const total = known.reduce((sum, { weight }) => sum + weight, 0);
  const average = Math.round(known.reduce((sum, { score, weight }) => sum + score * weight, 0) / total);
  const score = vetoes.length > 0 ? Math.min(MOST_WITH_VETO, average) : average;
  const pull = (one: (typeof known)[number]) => (100 - one.score) * one.weight;
  const [worst] = known.filter((one) => one.score < FINE).sort((a, b) => pull(b) - pull(a));
  const band = bandOf(score);
  const { label, lifting, running } = ADVICE[band];
  const arrived = [hrv, rhr, sleep].filter((signal) => signal.score !== null).length;
  const confidence = CONFIDENCE[arrived]!;
  return { score, band, label, confidence, limiter: worst?.key ?? null, vetoes, running, lifting, components };
}

const byYesterday = ({ action, note }: Readiness['running']) => ({
  action,
  note: `Going by yesterday: ${note.charAt(0).toLowerCase()}${note.slice(1)}`,
});

/** Until last night has arrived from the watch, the score of the day before stands, and says so. */
export function latestReadiness(body: Body, today: string): Readiness {
  const readiness = readinessOn(body, today);
  if (readiness.score !== null) return readiness;
  const before = readinessOn(body, addDays(today, -1));
  if (before.score === null) return readiness;
  const { components, label, lifting, running } = before;
  const { lastNightMin: nightBeforeMin, ...sleep } = components.sleep;
  return {
    ...before,
    components: { ...components, sleep: { ...sleep, lastNightMin: null, nightBeforeMin } },
    confidence: 'low',
    label: `${label} yesterday`,
    running: byYesterday(running),
    lifting: byYesterday(lifting),
  };
}

/** The scores of the days up to `until`, oldest first. */
export const scoresUntil = (body: Body, until: string, days: number) =>
  Array.from({ length: days }, (_, index) => {
    const date = addDays(until, index + 1 - days);
    return { date, score: readinessOn(body, date).score };
  });

/** Fewer scores say nothing about a week. */
const LEAST_SCORES = 4;

/** Whether somebody was, on the whole, not fit for their usual training all week. */
export function isWornOut(body: Body, today: string): boolean {
  const scores = scoresUntil(body, today, 7).flatMap(({ score }) => score ?? []);
  const average = scores.reduce((sum, score) => sum + score, 0) / scores.length;
  return scores.length >= LEAST_SCORES && average < ADVICE.neutral.from;
}
