import { read } from '@/core/api/fields';
import type { LocalDate } from '@/core/localDate';

import type { WorkoutDetailPayload } from '../records';

/** One set of a session. */
export interface LoggedSet {
  /** Missing for a set that was made on the device. */
  id?: string;
  workoutExerciseId: string;
  /** The place of the set in its exercise, from 1. */
  setNumber: number;
  reps: number;
  weightKg: number;
  isCompleted: boolean;
  /** ISO 8601, or null while the set is open. */
  completedAt: string | null;
}

/** What a session says of one exercise of the workout as a whole. */
export interface ExerciseSessionSummary {
  workoutExerciseId: string;
  setCount: number;
  completedSetCount: number;
  defaultReps: number;
  defaultWeightKg: number;
  restSec: number;
  totalReps: number;
  totalVolumeKg: number;
  totalRestSec: number;
  /** The repetitions and the weight that all sets of the exercise have in common; null where they differ. */
  commonReps: number | null;
  commonWeightKg: number | null;
}

export interface LastPerformance {
  reps: number;
  weightKg: number;
  completedAt: string | null;
}

/** What is trained of one workout on one day. */
export interface WorkoutLoggingSession {
  /** "local:…" for a session that was made on the device, of which the server doesn't know. */
  sessionId: string;
  workoutId: string;
  date: LocalDate;
  sets: LoggedSet[];
  /** Both by workout-exercise id. */
  exerciseSummaries: Record<string, ExerciseSessionSummary>;
  lastPerformanceByWorkoutExerciseId: Record<string, LastPerformance>;
  /** The exercises whose sets were changed for this day before the server had told of it, by workout-exercise id. */
  changedIds?: readonly string[];
}

/** One set that waits in the queue for the server. */
export interface WorkoutSetAction {
  workoutId: string;
  workoutExerciseId: string;
  setNumber: number;
  date: LocalDate;
  reps: number;
  weightKg: number;
  isCompleted: boolean;
}

function loggedSet(answer: object): LoggedSet {
  const { text, number, value } = read(answer);
  return {
    // Some servers give 0 to a set that has no id yet.
    id: value('id') ? text('id') : undefined,
    workoutExerciseId: text('workoutExerciseId'),
    setNumber: number('setNumber'),
    reps: number('reps'),
    weightKg: number('weightKg'),
    isCompleted: Boolean(value('isCompleted')),
    completedAt: text('completedAt', null),
  };
}

function exerciseSummary(key: string, answer: unknown): ExerciseSessionSummary {
  const { text, number } = read(answer);
  return {
    workoutExerciseId: text('workoutExerciseId') || key,
    setCount: number('setCount'),
    completedSetCount: number('completedSetCount'),
    defaultReps: number('defaultReps'),
    defaultWeightKg: number('defaultWeightKg'),
    restSec: number('restSec'),
    totalReps: number('totalReps'),
    totalVolumeKg: number('totalVolumeKg'),
    totalRestSec: number('totalRestSec'),
    commonReps: number('commonReps', null),
    commonWeightKg: number('commonWeightKg', null),
  };
}

function lastPerformance(answer: unknown): LastPerformance {
  const { text, number } = read(answer);
  return { reps: number('reps'), weightKg: number('weightKg'), completedAt: text('completedAt', null) };
}

const byExercise = (summaries: readonly ExerciseSessionSummary[]) =>
  Object.fromEntries(summaries.map((summary) => [summary.workoutExerciseId, summary]));

export function normalizeSession(answer: unknown): WorkoutLoggingSession {
  const { text, value, list } = read(answer);
  const entriesIn = (name: string) => Object.entries(Object(value(name)) as Record<string, unknown>);
  return {
    sessionId: text('sessionId'),
    workoutId: text('workoutId'),
    date: text('date'),
    sets: list(value('effectiveSets') ? 'effectiveSets' : 'sets', loggedSet),
    exerciseSummaries: byExercise(
      entriesIn('exerciseSummaries').map(([key, summary]) => exerciseSummary(key, summary)),
    ),
    lastPerformanceByWorkoutExerciseId: Object.fromEntries(
      entriesIn('lastPerformanceByWorkoutExerciseId').map(([key, last]) => [key, lastPerformance(last)]),
    ),
  };
}

const LOCAL = 'local:';

/** False for a session that was made on the device. */
export const isServerSession = ({ sessionId }: WorkoutLoggingSession): boolean =>
  sessionId !== '' && !sessionId.startsWith(LOCAL);

/** A session as the workout plans it, for when the server can't be asked. Null without exercises. */
export function synthesizeSession(
  workoutId: string,
  date: LocalDate,
  { exercises }: WorkoutDetailPayload,
): WorkoutLoggingSession | null {
  if (!exercises?.length) return null;
  const planned = exercises.map((item) => {
    const { text, number } = read(item);
    return {
      workoutExerciseId: text('id'),
      setCount: number('sets'),
      reps: number('reps'),
      weightKg: number('weightKg'),
      restSec: number('restSec'),
    };
  });
  return {
    sessionId: `${LOCAL}${workoutId}:${date}`,
    workoutId,
    date,
    sets: planned.flatMap(({ setCount, workoutExerciseId, reps, weightKg }) =>
      Array.from({ length: setCount }, (_, index) => ({
        workoutExerciseId,
        setNumber: index + 1,
        reps,
        weightKg,
        isCompleted: false,
        completedAt: null,
      })),
    ),
    exerciseSummaries: byExercise(
      planned.map(({ workoutExerciseId, setCount, reps, weightKg, restSec }) => ({
        workoutExerciseId,
        setCount,
        completedSetCount: 0,
        defaultReps: reps,
        defaultWeightKg: weightKg,
        restSec,
        totalReps: reps * setCount,
        totalVolumeKg: Math.round(reps * weightKg * setCount * 1000) / 1000,
        totalRestSec: Math.max(0, setCount - 1) * restSec,
        commonReps: reps,
        commonWeightKg: weightKg,
      })),
    ),
    lastPerformanceByWorkoutExerciseId: {},
  };
}
