import { read } from '@/core/api/fields';
import type { LocalDate } from '@/core/localDate';

/** What readiness is made of, in the order in which it is shown. */
export const SIGNALS = ['hrv', 'rhr', 'sleep', 'load'] as const;
export type Signal = (typeof SIGNALS)[number];

export interface ReadinessAdvice {
  /** Such as "go_easier". */
  action: string;
  note: string;
}

/** Each signal has only its own details. */
export interface ReadinessComponent {
  key: Signal;
  score: number;
  /** Today's HRV against the usual one, as a standard score. */
  z: number | null;
  /** Beats a minute above the usual resting heart rate. */
  deltaBpm: number | null;
  lastNightMin: number | null;
  /** Where last night hasn't arrived yet. */
  nightBeforeMin: number | null;
  debt7dHours: number | null;
  /** The last seven days' training as a part of the usual week. */
  acwr: number | null;
}

export interface ReadinessScore {
  /** From 0 to 100; null while it isn't known what is usual for this person. */
  score: number | null;
  band: string;
  label: string;
  confidence: string;
  limiter: string | null;
  vetoes: string[];
  running: ReadinessAdvice;
  lifting: ReadinessAdvice;
  /** Those that have a score. */
  components: ReadinessComponent[];
}

export interface ScoredDay {
  date: LocalDate;
  score: number;
}

export interface Night {
  date: LocalDate;
  hrvRmssdMs: number | null;
  restingHr: number | null;
  sleepMinutes: number | null;
}

/** Both oldest first, without days of which nothing is known. */
export interface WellnessHistory {
  scores: ScoredDay[];
  days: Night[];
}

function adviceFrom(answer: unknown): ReadinessAdvice {
  const { text } = read(answer);
  return { action: text('action'), note: text('note') };
}

function componentFrom(key: Signal, answer: unknown): ReadinessComponent[] {
  const { number } = read(answer);
  const score = number('score', null);
  if (score === null) return [];
  const detail = (name: string) => number(name, null);
  return [
    {
      key,
      score,
      z: detail('z'),
      deltaBpm: detail('deltaBpm'),
      lastNightMin: detail('lastNightMin'),
      nightBeforeMin: detail('nightBeforeMin'),
      debt7dHours: detail('debt7dHours'),
      acwr: detail('acwr'),
    },
  ];
}

export function readinessFromAnswer(answer: unknown): ReadinessScore {
  const { number, text, value } = read(answer);
  const vetoes = value('vetoes');
  const components = read(value('components'));
  return {
    score: number('score', null),
    band: text('band'),
    label: text('label'),
    confidence: text('confidence'),
    limiter: text('limiter', null),
    vetoes: Array.isArray(vetoes) ? vetoes.filter((veto) => typeof veto === 'string') : [],
    running: adviceFrom(value('running')),
    lifting: adviceFrom(value('lifting')),
    components: SIGNALS.flatMap((key) => componentFrom(key, components.value(key))),
  };
}

export function historyFromAnswer(answer: unknown): WellnessHistory {
  const { list } = read(answer);
  return {
    scores: list('scores', (day) => {
      const { number, text } = read(day);
      const score = number('score', null);
      return score === null ? null : { date: text('date'), score };
    }),
    days: list('days', (day) => {
      const { number, text } = read(day);
      const signals = {
        hrvRmssdMs: number('hrvRmssdMs', null),
        restingHr: number('restingHr', null),
        sleepMinutes: number('sleepMinutes', null),
      };
      const isKnown = Object.values(signals).some((signal) => signal !== null);
      return isKnown ? { date: text('date'), ...signals } : null;
    }),
  };
}
