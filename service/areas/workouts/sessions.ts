import { dayOf, now } from '../../clock';
import type { Data } from '../../data';
import type { Person } from '../people/records';
import { defineTable } from '../../table';
import { itemsOf, MAX_SETS, plannedSets, setCountOf, type PlannedSet, type WorkoutItem } from './records';

export interface LoggedSet extends PlannedSet {
  completedAt: string | null;
}

/** What was trained of an exercise. It names the exercise, so that it outlives the workout. */
interface LoggedExercise {
  workoutExerciseId: string;
  exerciseId: string;
  sets: LoggedSet[];
  /** How many sets somebody wanted on this day, whatever the workout plans. */
  wantedCount?: number;
}

/** One person's training of a workout on one day. */
export interface WorkoutSession {
  id: string;
  personId: number;
  workoutId: string;
  date: string;
  completedAt: string | null;
  /** Who coached them in person; null when they trained alone. */
  coachId: number | null;
  /** The exercises that differ on this day from what the workout plans, and all of them once it is completed. */
  exercises: LoggedExercise[];
}

export const workoutSessions = defineTable<WorkoutSession>('workoutSessions', String);

const knownSession = (data: Data, personId: number, workoutId: string, date: string): WorkoutSession | undefined =>
  data
    .table(workoutSessions)
    .find((one) => one.personId === personId && one.workoutId === workoutId && one.date === date);

/** The sets that somebody has done count, whether or not they went on to the workout's end. */
export const isTrained = ({ completedAt, exercises }: Readonly<WorkoutSession>): boolean =>
  completedAt !== null || exercises.some(({ sets }) => sets.some((set) => set.completedAt !== null));

/** There is one for each person, workout and day, however often it is asked for. */
export const sessionOn = (data: Data, personId: number, workoutId: string, date: string): WorkoutSession =>
  knownSession(data, personId, workoutId, date) ??
  data.table(workoutSessions).insert({ personId, workoutId, date, completedAt: null, coachId: null, exercises: [] });

const loggedExercise = (session: WorkoutSession, item: WorkoutItem): LoggedExercise | undefined =>
  session.exercises.find((one) => one.workoutExerciseId === item.id);
const loggedSets = (session: WorkoutSession, item: WorkoutItem) => loggedExercise(session, item)?.sets;

/** How many sets an exercise is to have on this day. */
export const wantedCountOn = (session: WorkoutSession, item: WorkoutItem): number =>
  loggedExercise(session, item)?.wantedCount ?? setCountOf(item);

/** The sets of an exercise on this day: as they were changed or done, otherwise as the workout plans them. */
export const setsOn = (session: WorkoutSession, item: WorkoutItem): LoggedSet[] =>
  loggedSets(session, item) ?? plannedSets(item).map((set) => ({ ...set, completedAt: null }));

/** Whether the day still follows the workout in this exercise. */
export const isPlanned = (session: WorkoutSession, item: WorkoutItem) => loggedSets(session, item) === undefined;

/** What the person lifted of an exercise when they last trained its workout, which may be other than that plans. */
export function lastLifted(data: Data, personId: number, item: WorkoutItem): PlannedSet[] {
  const trained = data
    .table(workoutSessions)
    .having('workoutId', item.workoutId)
    .filter((session) => session.personId === personId)
    .toSorted((a, b) => a.date.localeCompare(b.date))
    .map((session) => (loggedSets(session, item) ?? []).filter((set) => set.completedAt !== null))
    .findLast((sets) => sets.length > 0);
  return (trained ?? []).map(({ setNumber, reps, weightKg }) => ({ setNumber, reps, weightKg }));
}

export const asLogged = (set: PlannedSet | LoggedSet): LoggedSet => ({ completedAt: null, ...set });

export function logSets(
  data: Data,
  session: WorkoutSession,
  item: WorkoutItem,
  sets: LoggedSet[],
  wantedCount = loggedExercise(session, item)?.wantedCount,
): void {
  const others = session.exercises.filter((one) => one.workoutExerciseId !== item.id);
  const logged = { workoutExerciseId: item.id, exerciseId: item.exerciseId, sets, wantedCount };
  data.table(workoutSessions).update(session.id, { exercises: [...others, logged] });
}

/**
 * Whoever plans the sets of an exercise anew trains by them from now on, also on a day that has sets of its own. What is
 * done stays as it was.
 */
export function planToday(
  data: Data,
  personId: number,
  item: WorkoutItem,
  plan: (sets: PlannedSet[]) => PlannedSet[],
): void {
  const session = knownSession(data, personId, item.workoutId, dayOf(now()));
  const sets = session && loggedSets(session, item);
  if (!sets) return;
  const done = sets.filter((set) => set.completedAt !== null);
  // A set that was planned before may arrive after the number that is wanted for this day. What is planned after the
  // training is for the next one, unless there is one more set to do.
  const { wantedCount = session.completedAt ? sets.length : MAX_SETS } = loggedExercise(session, item)!;
  const open = plan(sets).filter(
    ({ setNumber }) => setNumber <= wantedCount && done.every((set) => set.setNumber !== setNumber),
  );
  const planned = [...done, ...open.map(({ setNumber, reps, weightKg }) => asLogged({ setNumber, reps, weightKg }))];
  logSets(
    data,
    session,
    item,
    planned.sort((a, b) => a.setNumber - b.setNumber),
  );
}

/** Counts once: a phone that heard no answer sends it again, maybe days later. */
export function completeSession(data: Data, session: WorkoutSession, completedAt = now()): boolean {
  if (session.completedAt) return false;
  for (const item of itemsOf(data, session.workoutId)) {
    const sets = setsOn(session, item).map((set) => ({ ...set, completedAt: set.completedAt ?? completedAt }));
    logSets(data, session, item, sets);
  }
  data.table(workoutSessions).update(session.id, { completedAt });
  return true;
}

const sum = (values: number[]) => values.reduce((total, value) => total + value, 0);
const common = (values: number[]) => (new Set(values).size === 1 ? values[0] : null);

/** To a tenth, as the app prints it. */
export const volumeOf = (sets: PlannedSet[]) => Math.round(sum(sets.map((set) => set.reps * set.weightKg)) * 10) / 10;

function summarize(item: WorkoutItem, sets: LoggedSet[], restSec: number) {
  return {
    workoutExerciseId: item.id,
    setCount: sets.length,
    completedSetCount: sets.filter((set) => set.completedAt !== null).length,
    defaultReps: item.reps,
    defaultWeightKg: item.weightKg,
    restSec,
    totalReps: sum(sets.map((set) => set.reps)),
    totalVolumeKg: volumeOf(sets),
    totalRestSec: Math.max(0, sets.length - 1) * restSec,
    commonReps: common(sets.map((set) => set.reps)),
    commonWeightKg: common(sets.map((set) => set.weightKg)),
  };
}

/** The last set that the person did of this exercise on an earlier day, in whichever workout. */
function lastPerformance(data: Data, session: WorkoutSession, { exerciseId }: WorkoutItem) {
  const [latest] = data
    .table(workoutSessions)
    .filter((one) => one.personId === session.personId && one.date < session.date)
    .sort((a, b) => b.date.localeCompare(a.date))
    .flatMap((one) => one.exercises.filter((logged) => logged.exerciseId === exerciseId))
    .flatMap(({ sets }) => sets.findLast((set) => set.completedAt !== null) ?? []);
  return latest && { reps: latest.reps, weightKg: latest.weightKg, completedAt: latest.completedAt };
}

/** A session as the app reads it, with every exercise that the workout has now. */
export function sessionRecord(data: Data, viewer: Person, session: WorkoutSession) {
  const { id: sessionId, workoutId, date } = session;
  const trained = itemsOf(data, workoutId).map((item) => ({ item, sets: setsOn(session, item) }));
  const byItem = <T>(read: (one: (typeof trained)[number]) => T) =>
    Object.fromEntries(trained.map((one) => [one.item.id, read(one)]));
  return {
    sessionId,
    workoutId,
    date,
    effectiveSets: trained.flatMap(({ item, sets }) =>
      sets.map((set) => ({
        id: `${sessionId}-${item.id}-${set.setNumber}`,
        workoutExerciseId: item.id,
        ...set,
        isCompleted: set.completedAt !== null,
      })),
    ),
    exerciseSummaries: byItem(({ item, sets }) => summarize(item, sets, viewer.defaultWorkoutRestSec)),
    lastPerformanceByWorkoutExerciseId: byItem(({ item }) => lastPerformance(data, session, item)),
  };
}
