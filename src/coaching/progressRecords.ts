import { read } from '@/core/fields';

/** An exercise that somebody has logged, with their best. */
export interface ProgressExerciseSummary {
  exerciseId: string;
  exerciseName: string;
  muscleGroup: string;
  sessionCount: number;
  lastSessionDate: string;
  /** 0 for one that is done without weights. */
  prWeightKg: number;
  pr1rm: number;
  prReps: number;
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
  /** "workout", or else a session with a coach. */
  sourceType: string;
}

/** What to try next time. */
export interface ProgressSuggestion {
  suggested: { weightKg: number; reps: number; sets: number } | null;
  /** It is lighter on purpose. */
  deload: boolean;
  rationale: string;
}

export function exerciseSummaryFrom(answer: object): ProgressExerciseSummary {
  const { text, number } = read(answer);
  return {
    exerciseId: text('exerciseId'),
    exerciseName: text('exerciseName'),
    muscleGroup: text('muscleGroup'),
    sessionCount: number('sessionCount'),
    lastSessionDate: text('lastSessionDate'),
    prWeightKg: number('prWeightKg'),
    pr1rm: number('pr1rm'),
    prReps: number('prReps'),
  };
}

export function historyPointFrom(answer: object): ProgressHistoryPoint {
  const { text, number } = read(answer);
  return {
    sessionId: text('sessionId'),
    date: text('date'),
    estimated1rm: number('estimated1rm'),
    maxWeightKg: number('maxWeightKg'),
    totalVolumeKg: number('totalVolumeKg'),
    setsCompleted: number('setsCompleted'),
    bestReps: number('bestReps'),
    sourceType: text('sourceType'),
  };
}

export function suggestionFrom(answer: object): ProgressSuggestion {
  const { text, flag, value } = read(answer);
  const suggested = value('suggested');
  const { number } = read(suggested);
  return {
    suggested: suggested ? { weightKg: number('weightKg'), reps: number('reps'), sets: number('sets') } : null,
    deload: flag('deload'),
    rationale: text('rationale'),
  };
}
