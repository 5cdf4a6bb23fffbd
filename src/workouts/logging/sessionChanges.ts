import { read } from '@/core/api/fields';
import type { LocalDate } from '@/core/localDate';

import { resizeTemplateSets } from '../sync/targets';
import { normalizeSession, type LoggedSet, type WorkoutLoggingSession, type WorkoutSetAction } from './records';

// How today's trainings change, by what the viewer does and by what the server answers.

/** What is trained, by workout: one session of each. */
export type Sessions = Readonly<Record<string, WorkoutLoggingSession>>;

/** One of the four values, for all sets of an exercise. */
export interface ExerciseSessionPatch {
  setCount?: number;
  reps?: number;
  weightKg?: number;
  /** Becomes the viewer's rest after every set of every exercise. */
  restSec?: number;
  /** Changes the workout itself too, not only this day. */
  saveAsDefault: boolean;
}

/** Whether the server tells of this day: it may be in another one, and then its session is that of another day. */
export function isOfDay(answer: unknown, date: LocalDate): boolean {
  const { text } = read(answer);
  return text('sessionId') !== '' && ['', date].includes(text('date'));
}

/** Takes over what the server tells of a session. A late answer brings no old day back. */
export function withAnswer(sessions: Sessions, workoutId: string, date: LocalDate, answer: unknown): Sessions {
  const known = sessions[workoutId];
  if (!isOfDay(answer, date) || (known && known.date > date)) return sessions;
  return { ...sessions, [workoutId]: { ...normalizeSession(answer), workoutId, date } };
}

/** Whether the server or the workout has told of the session: otherwise it only holds what was ticked off since. */
export const isToldOf = ({ sessionId }: WorkoutLoggingSession): boolean => sessionId !== '';

export const emptySession = (workoutId: string, date: LocalDate): WorkoutLoggingSession => ({
  sessionId: '',
  workoutId,
  date,
  sets: [],
  exerciseSummaries: {},
  lastPerformanceByWorkoutExerciseId: {},
});

/** Changes the session of a day. One that the device has yet to hear of begins with the change. */
export function withSession(
  sessions: Sessions,
  { workoutId, date }: { workoutId: string; date: LocalDate },
  change: (session: WorkoutLoggingSession) => WorkoutLoggingSession,
): Sessions {
  const known = sessions[workoutId];
  if (known && known.date > date) return sessions;
  return { ...sessions, [workoutId]: change(known?.date === date ? known : emptySession(workoutId, date)) };
}

/** The session with one set as it was logged. What its exercises sum up to comes with the server's answer. */
export function withLoggedSet(
  session: WorkoutLoggingSession,
  logged: Pick<LoggedSet, 'workoutExerciseId' | 'setNumber' | 'reps' | 'weightKg' | 'isCompleted'>,
): WorkoutLoggingSession {
  const isThis = (set: LoggedSet) =>
    set.workoutExerciseId === logged.workoutExerciseId && set.setNumber === logged.setNumber;
  const known = session.sets.find(isThis);
  const set = { completedAt: null, ...known, ...logged };
  return {
    ...session,
    sets: known ? session.sets.map((other) => (isThis(other) ? set : other)) : [...session.sets, set],
  };
}

/** What was entered for a set of the workout counts for today as well, as long as that set hasn't been done. */
export function withPlannedSet(
  session: WorkoutLoggingSession,
  planned: Omit<WorkoutSetAction, 'workoutId' | 'date' | 'isCompleted'>,
): WorkoutLoggingSession {
  const isOpen = session.sets.some(
    (set) =>
      set.workoutExerciseId === planned.workoutExerciseId && set.setNumber === planned.setNumber && !set.isCompleted,
  );
  return isOpen ? withLoggedSet(session, { ...planned, isCompleted: false }) : session;
}

export const withEverySetDone = (session: WorkoutLoggingSession): WorkoutLoggingSession => ({
  ...session,
  sets: session.sets.map((set) => ({ ...set, isCompleted: true })),
});

/** The session with one value changed for all sets of an exercise. The first set of all has what is planned otherwise. */
export function withExerciseValue(
  session: WorkoutLoggingSession,
  workoutExerciseId: string,
  { setCount, restSec, reps, weightKg, saveAsDefault }: ExerciseSessionPatch,
): WorkoutLoggingSession {
  const own = session.sets.filter((set) => set.workoutExerciseId === workoutExerciseId);
  const count = setCount ?? (restSec === undefined ? Math.max(1, own.length) : own.length);
  const { defaultReps = 0, defaultWeightKg = 0 } = session.exerciseSummaries[workoutExerciseId] ?? {};
  const first = { reps: reps ?? defaultReps, weightKg: weightKg ?? defaultWeightKg };
  // What the workout plans from now on shows with the workout itself.
  const isOnlyToday = restSec === undefined && !saveAsDefault;
  const sets = resizeTemplateSets({ ...first, templateSets: own }, count).map((set) => ({
    ...{ workoutExerciseId, isCompleted: false, completedAt: null },
    ...own.find(({ setNumber }) => setNumber === set.setNumber),
    setNumber: set.setNumber,
    reps: reps ?? set.reps,
    weightKg: weightKg ?? set.weightKg,
  }));
  const summaries = Object.values(session.exerciseSummaries).map((summary) => ({
    ...summary,
    // The rest is one for all exercises.
    restSec: restSec ?? summary.restSec,
    setCount: summary.workoutExerciseId === workoutExerciseId ? count : summary.setCount,
  }));
  return {
    ...session,
    changedIds: isOnlyToday ? [...(session.changedIds ?? []), workoutExerciseId] : session.changedIds,
    sets: [...session.sets.filter((set) => set.workoutExerciseId !== workoutExerciseId), ...sets],
    exerciseSummaries: Object.fromEntries(summaries.map((summary) => [summary.workoutExerciseId, summary])),
  };
}
