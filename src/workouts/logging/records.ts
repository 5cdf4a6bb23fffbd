import type { LocalDate } from '@/core/localDate';
import { firstOf, type Fields } from '@/exercises/fields';

import type { WorkoutDetailPayload } from '../records';

/** One set of a session. */
export interface LoggedSet {
  /** Missing for a set that was made on the device. */
  id?: string;
  workoutExerciseId: string;
  /** From 1. */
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
  /** What all its sets have in common; null where they differ. */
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
  /** By workout-exercise id, as is the next. */
  exerciseSummaries: Record<string, ExerciseSessionSummary>;
  lastPerformanceByWorkoutExerciseId: Record<string, LastPerformance>;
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

const snakeCaseOf = (name: string) => name.replace(/[A-Z]/g, (letter) => `_${letter.toLowerCase()}`);
/** The server's answers come in either key style. */
const field = (record: Fields, name: string) => firstOf(record, name, snakeCaseOf(name));
const textIn = (record: Fields, name: string) => String(field(record, name) ?? '');
const numberIn = (record: Fields, name: string) => Number(field(record, name)) || 0;
const completedAtIn = (record: Fields) => (field(record, 'completedAt') ?? null) as string | null;

const loggedSet = (set: Fields): LoggedSet => ({
  id: String(field(set, 'id') || '') || undefined,
  workoutExerciseId: textIn(set, 'workoutExerciseId'),
  setNumber: numberIn(set, 'setNumber'),
  reps: numberIn(set, 'reps'),
  weightKg: numberIn(set, 'weightKg'),
  isCompleted: Boolean(field(set, 'isCompleted')),
  completedAt: completedAtIn(set),
});

function exerciseSummary(key: string, summary: Fields): ExerciseSessionSummary {
  const commonIn = (name: string) => (field(summary, name) === undefined ? null : numberIn(summary, name));
  return {
    workoutExerciseId: textIn(summary, 'workoutExerciseId') || key,
    setCount: numberIn(summary, 'setCount'),
    completedSetCount: numberIn(summary, 'completedSetCount'),
    defaultReps: numberIn(summary, 'defaultReps'),
    defaultWeightKg: numberIn(summary, 'defaultWeightKg'),
    restSec: numberIn(summary, 'restSec'),
    totalReps: numberIn(summary, 'totalReps'),
    totalVolumeKg: numberIn(summary, 'totalVolumeKg'),
    totalRestSec: numberIn(summary, 'totalRestSec'),
    commonReps: commonIn('commonReps'),
    commonWeightKg: commonIn('commonWeightKg'),
  };
}

const byExercise = (summaries: readonly ExerciseSessionSummary[]) =>
  Object.fromEntries(summaries.map((summary) => [summary.workoutExerciseId, summary]));

export function normalizeSession(answer: Fields): WorkoutLoggingSession {
  const sets = field(answer, 'effectiveSets') ?? field(answer, 'sets');
  const entriesIn = (name: string) => Object.entries((field(answer, name) ?? {}) as Record<string, Fields>);
  return {
    sessionId: textIn(answer, 'sessionId'),
    workoutId: textIn(answer, 'workoutId'),
    date: textIn(answer, 'date'),
    sets: Array.isArray(sets) ? sets.map(loggedSet) : [],
    exerciseSummaries: byExercise(
      entriesIn('exerciseSummaries').map(([key, summary]) => exerciseSummary(key, summary)),
    ),
    lastPerformanceByWorkoutExerciseId: Object.fromEntries(
      entriesIn('lastPerformanceByWorkoutExerciseId').map(([key, last]) => [
        key,
        { reps: numberIn(last, 'reps'), weightKg: numberIn(last, 'weightKg'), completedAt: completedAtIn(last) },
      ]),
    ),
  };
}

/** The session with one set as it was logged. What its exercises sum up to comes with the server's answer. */
export const withLoggedSet = (
  session: WorkoutLoggingSession,
  logged: Pick<LoggedSet, 'workoutExerciseId' | 'setNumber' | 'reps' | 'weightKg' | 'isCompleted'>,
): WorkoutLoggingSession => {
  const isThis = (set: LoggedSet) =>
    set.workoutExerciseId === logged.workoutExerciseId && set.setNumber === logged.setNumber;
  const known = session.sets.find(isThis);
  const set = { completedAt: null, ...known, ...logged };
  return {
    ...session,
    sets: known ? session.sets.map((other) => (isThis(other) ? set : other)) : [...session.sets, set],
  };
};

const LOCAL = 'local:';

/** False for a session that was made on the device. */
export const isServerSession = ({ sessionId }: WorkoutLoggingSession): boolean =>
  sessionId !== '' && !sessionId.startsWith(LOCAL);

/** A session as the workout plans it, for when the server can't be asked. Null without exercises. */
export function synthesizeSession(
  workoutId: string,
  date: LocalDate,
  { exercises = [] }: WorkoutDetailPayload,
): WorkoutLoggingSession | null {
  if (exercises.length === 0) return null;
  const planned = exercises.map((item) => ({
    workoutExerciseId: textIn(item, 'id'),
    setCount: numberIn(item, 'sets'),
    reps: numberIn(item, 'reps'),
    weightKg: numberIn(item, 'weightKg'),
    restSec: numberIn(item, 'restSec'),
  }));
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
