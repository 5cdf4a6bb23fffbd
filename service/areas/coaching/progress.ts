import type { Data } from '../../data';
import { once } from '../../table';
import { exercises } from '../exercises/records';
import { volumeOf, workoutSessions, type LoggedSet, type WorkoutSession } from '../workouts/sessions';
import { coachingSessions, isTimed, type CoachingSession } from './sessions';

/** What somebody did of an exercise in one training, on their own or with their coach. */
export interface ExerciseLog {
  trainingId: string;
  date: string;
  isCoached: boolean;
  /** Its repetitions are seconds. */
  isTimed: boolean;
  /** Those that were done, at least one. */
  sets: LoggedSet[];
}

/** What a coach has planned for somebody by the clock; they go on counting it in seconds on their own. */
const timedExercises = (sessions: readonly Readonly<CoachingSession>[]) =>
  new Set(sessions.flatMap((session) => session.exercises.filter(isTimed).map((one) => one.exerciseId)));

/** By exercise; the logs of each from the oldest to the latest. */
export const exerciseLogs = (data: Data, personId: number): ReadonlyMap<string, readonly ExerciseLog[]> =>
  logsIn(
    data.table(workoutSessions).having('personId', personId),
    data.table(coachingSessions).having('clientId', personId),
  );

const logsIn = once((own: readonly Readonly<WorkoutSession>[], coached: readonly Readonly<CoachingSession>[]) =>
  logsByExercise(own, timedExercises(coached)),
);

function logsByExercise(own: readonly Readonly<WorkoutSession>[], timed: ReadonlySet<string>) {
  const trainings = own.toSorted(
    (a, b) => a.date.localeCompare(b.date) || (a.completedAt ?? '').localeCompare(b.completedAt ?? ''),
  );
  const found = new Map<string, ExerciseLog[]>();
  for (const { coachId, date, exercises: trained, id: trainingId } of trainings) {
    for (const { exerciseId, sets } of trained) {
      const done = sets.filter((set) => set.completedAt !== null && set.reps > 0);
      if (done.length === 0) continue;
      const logs = found.get(exerciseId) ?? [];
      found.set(exerciseId, logs);
      // A training can hold the same exercise twice.
      const latest = logs.at(-1);
      if (latest?.trainingId === trainingId) latest.sets.push(...done);
      else logs.push({ trainingId, date, isCoached: coachId !== null, isTimed: timed.has(exerciseId), sets: done });
    }
  }
  return found;
}

const toTenth = (value: number) => Math.round(value * 10) / 10;

/** What somebody could lift once, by Epley's formula. */
const oneRepMax = ({ reps, weightKg }: LoggedSet) => (reps === 1 ? weightKg : weightKg * (1 + reps / 30));

const bestsOf = (sets: readonly LoggedSet[]) => ({
  weightKg: Math.max(...sets.map((set) => set.weightKg)),
  oneRepMaxKg: toTenth(Math.max(...sets.map(oneRepMax))),
  reps: Math.max(...sets.map((set) => set.reps)),
});

const bestsIn = once((logs: readonly ExerciseLog[]) => bestsOf(logs.flatMap(({ sets }) => sets)));

/** One line for each exercise, the latest trained first. */
export const exerciseSummaries = (data: Data, personId: number) =>
  [...exerciseLogs(data, personId)]
    .map(([exerciseId, logs]) => {
      const exercise = data.table(exercises).get(exerciseId);
      const best = bestsIn(logs);
      return {
        exerciseId: Number(exerciseId),
        exerciseName: exercise?.name ?? 'Deleted exercise',
        muscleGroup: exercise?.muscleGroup ?? '',
        sessionCount: logs.length,
        lastSessionDate: logs.at(-1)!.date,
        prWeightKg: best.weightKg,
        pr1rm: best.oneRepMaxKg,
        prReps: best.reps,
        isTimed: logs[0]!.isTimed,
      };
    })
    .sort((a, b) => b.lastSessionDate.localeCompare(a.lastSessionDate) || a.exerciseName.localeCompare(b.exerciseName));

/** A point of an exercise's chart. */
export function historyPoint({ date, isCoached, isTimed, sets, trainingId }: ExerciseLog) {
  const best = bestsOf(sets);
  return {
    sessionId: Number(trainingId),
    date,
    estimated1rm: best.oneRepMaxKg,
    maxWeightKg: best.weightKg,
    totalVolumeKg: volumeOf(sets),
    setsCompleted: sets.length,
    bestReps: best.reps,
    isTimed,
    sourceType: isCoached ? 'session' : 'workout',
  };
}
