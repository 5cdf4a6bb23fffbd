/*
 * Declares the records that the progress screens work with and turns the server's answers into
 * them. Each function ending in From wraps an answer with read and picks its fields by name and
 * kind, so the widgets get one flat, typed shape. Where a figure may be unknown, null is passed as
 * the fallback and the type says so.
 */
import { read } from '@/core/api/fields';
import type { Standing } from '@/core/contract/goals';
import type { LocalDate } from '@/core/localDate';
import { normalizeRunSummary, type RunSummary } from '@/running/records';

/** An exercise that somebody has logged, with their best. */
export interface ProgressExerciseSummary {
  exerciseId: string;
  exerciseName: string;
  muscleGroup: string;
  sessionCount: number;
  lastSessionDate: string;
  /** 0 for one that is done without weights. */
  prWeightKg: number;
  /**
   * LiftingSegment's tests expect it with a "~" before it, as an estimate, beside the weight of
   * the record.
   */
  pr1rm: number;
  prReps: number;
  /** Its repetitions are seconds. */
  isTimed: boolean;
}

/** One workout or coaching session in which the exercise was done. */
export interface ProgressHistoryPoint {
  sessionId: string;
  date: string;
  estimated1rm: number;
  maxWeightKg: number;
  totalVolumeKg: number;
  setsCompleted: number;
  bestReps: number;
  /** Its repetitions are seconds. */
  isTimed: boolean;
  /** "workout", or else a session with a coach. */
  sourceType: string;
}

/** What to try next time. */
export interface ProgressSuggestion {
  /**
   * Null when there is nothing to propose; the rationale is there either way.
   */
  suggested: { weightKg: number; reps: number; sets: number; isTimed: boolean } | null;
  /** It is lighter on purpose. */
  deload: boolean;
  rationale: string;
}

/**
 * The order of the entries matters: WeighInList takes the newest from the end.
 */
export interface WeightProgress {
  /** Oldest first. */
  entries: readonly { date: LocalDate; weightKg: number; isPending?: boolean }[];
  trendWeightKg: number | null;
  weeklyChangeKg: number | null;
}

export interface RunningProgress extends RunSummary {
  /** Null for somebody without a running plan. */
  plan: { weeksToRace: number | null; targetKm: number; completionPct: number | null } | null;
}

/** What the calorie coach has to say about somebody. */
export interface NutritionProgress {
  /** Clients decide whether their coach sees it. */
  shared: boolean;
  coachingEnabled: boolean;
  calories: number;
  goalType: string;
  /**
   * May be negative; the coach card shows it without its sign.
   */
  rateKgPerWeek: number;
  targetWeightKg: number | null;
  /** The figures are null as long as nobody knows them. */
  tdee: number | null;
  avgCalories: number | null;
  /**
   * Out of 7 days, as is onTargetDays.
   */
  daysLogged: number;
  onTargetDays: number;
  proteinPct: number | null;
  /**
   * Without it the goal line names neither the target weight nor the pace.
   */
  projectedDate: string | null;
  isOnPace: boolean;
  hasArrived: boolean;
}

/**
 * The answer may lack fields: the tests pass only an id, a date and a few figures, and a missing
 * weight ends up as that of a bodyweight exercise.
 */
export function exerciseSummaryFrom(answer: object): ProgressExerciseSummary {
  const { text, number, flag } = read(answer);
  return {
    exerciseId: text('exerciseId'),
    exerciseName: text('exerciseName'),
    muscleGroup: text('muscleGroup'),
    sessionCount: number('sessionCount'),
    lastSessionDate: text('lastSessionDate'),
    prWeightKg: number('prWeightKg'),
    pr1rm: number('pr1rm'),
    prReps: number('prReps'),
    isTimed: flag('isTimed'),
  };
}

/**
 * One point of an exercise's history, with the same reading of isTimed as in the summary: if it is
 * set, bestReps counts seconds.
 */
export function historyPointFrom(answer: object): ProgressHistoryPoint {
  const { text, number, flag } = read(answer);
  return {
    sessionId: text('sessionId'),
    date: text('date'),
    estimated1rm: number('estimated1rm'),
    maxWeightKg: number('maxWeightKg'),
    totalVolumeKg: number('totalVolumeKg'),
    setsCompleted: number('setsCompleted'),
    bestReps: number('bestReps'),
    isTimed: flag('isTimed'),
    sourceType: text('sourceType'),
  };
}

/**
 * Wrapping the inner object comes before the check whether it exists, but its fields are read only
 * if it does. A missing suggestion therefore stays null instead of becoming one of empty figures.
 */
export function suggestionFrom(answer: object): ProgressSuggestion {
  const { text, flag, value } = read(answer);
  const suggested = value('suggested');
  const next = read(suggested);
  return {
    suggested: suggested
      ? {
          weightKg: next.number('weightKg'),
          reps: next.number('reps'),
          sets: next.number('sets'),
          isTimed: next.flag('isTimed'),
        }
      : null,
    deload: flag('deload'),
    rationale: text('rationale'),
  };
}

/**
 * Never sets isPending, so an entry read from the server shows as saved. Trend and weekly change
 * fall back to null, which keeps "not known" apart from a change of 0 kg.
 */
export function weightProgressFrom(answer: unknown): WeightProgress {
  const { number, list } = read(answer);
  return {
    entries: list('entries', (entry) => ({ date: read(entry).text('date'), weightKg: read(entry).number('weightKg') })),
    trendWeightKg: number('trendWeightKg', null),
    weeklyChangeKg: number('weeklyChangeKg', null),
  };
}

/**
 * The answer holds the run summary at its top level and the plan in a field of its own. The
 * summary goes through the normalizer of the running feature, and the plan is added after it, so
 * this plan wins if both should have one.
 */
export function runningProgressFrom(answer: unknown): RunningProgress {
  const plan = read(answer).value('plan');
  const { number } = read(plan);
  return {
    ...normalizeRunSummary(answer),
    plan: plan
      ? {
          weeksToRace: number('weeksToRace', null),
          targetKm: number('targetKm'),
          completionPct: number('completionPct', null),
        }
      : null,
  };
}

/**
 * Flattens three levels into one record: sharing comes from the top, the settings from "goal" and
 * the week's figures from "review".
 */
export function nutritionProgressFrom(answer: unknown): NutritionProgress {
  const { flag, value } = read(answer);
  // What was set for the person: calories, direction, rate and target weight.
  const goal = read(value('goal'));
  // What came of it. Here "onPace" becomes isOnPace, and hasArrived is derived: it is true only if
  // the standing is "arrived". The satisfies makes the compiler reject that word if Standing ever
  // loses it, where a plain comparison with a string could go false unnoticed.
  const review = read(value('review'));
  return {
    shared: flag('shared'),
    coachingEnabled: goal.flag('coachingEnabled'),
    calories: goal.number('calories'),
    goalType: goal.text('goalType'),
    rateKgPerWeek: goal.number('rateKgPerWeek'),
    targetWeightKg: goal.number('targetWeightKg', null),
    tdee: review.number('tdee', null),
    avgCalories: review.number('avgCalories', null),
    daysLogged: review.number('daysLogged'),
    onTargetDays: review.number('onTargetDays'),
    proteinPct: review.number('proteinPct', null),
    projectedDate: review.text('projectedDate', null),
    isOnPace: review.flag('onPace'),
    hasArrived: review.text('standing') === ('arrived' satisfies Standing),
  };
}
