import { dayOf } from '../../clock';
import type { Data } from '../../data';
import { people } from '../people/records';
import { addWorkout, itemsOf, setItems, workouts, type WantedItem } from '../workouts/records';
import { isTrained, workoutSessions, type LoggedSet, type WorkoutSession } from '../workouts/sessions';
import { coachingSessions, completedSets, isTimed, type CoachingSession, type SessionExercise } from './sessions';

const TITLES: Record<CoachingSession['sessionType'], string> = {
  strength: 'Strength',
  cardio: 'Cardio',
  hiit: 'HIIT',
  mobility: 'Mobility',
  flexibility: 'Flexibility',
  assessment: 'Assessment',
  other: 'Training',
};

function setsOf(exercise: SessionExercise): LoggedSet[] {
  const usual = isTimed(exercise) ? exercise.durationSec! : (exercise.reps ?? 0);
  const done = completedSets(exercise);
  if (done.length === 0) {
    const planned = { reps: usual, weightKg: exercise.weightKg, completedAt: null };
    return Array.from({ length: exercise.sets }, (_, index) => ({ ...planned, setNumber: index + 1 }));
  }
  return done.map(({ completedAt, reps, weightKg }, index) => ({
    setNumber: index + 1,
    reps: isTimed(exercise) ? reps || usual : (reps ?? 0),
    weightKg: weightKg ?? 0,
    completedAt,
  }));
}

/** An exercise as the workout plans it, and its sets as they went. */
function trained(exercise: SessionExercise): { item: WantedItem; sets: LoggedSet[] } {
  const sets = setsOf(exercise);
  const templateSets = sets.map(({ completedAt, ...set }) => set);
  const notes = [isTimed(exercise) ? 'Seconds.' : '', exercise.coachNotes].filter(Boolean).join(' ');
  const { reps = 0, weightKg = 0 } = sets.at(-1) ?? {};
  const { exerciseId, restSec } = exercise;
  return { item: { exerciseId, restSec, notes, reps, weightKg, sets: sets.length, templateSets }, sets };
}

/** Where nobody logged a set, the workout tells what was planned, and none of it counts as done. */
function trainedIn({ exercises }: CoachingSession) {
  const done = exercises.filter((exercise) => completedSets(exercise).length > 0);
  return (done.length > 0 ? done : exercises).map(trained);
}

/** A session that was only marked as done later took place when it was booked. */
function dayOfSession({ endedAt, scheduledAt, startedAt }: Readonly<CoachingSession>): string {
  if (startedAt) return dayOf(startedAt);
  const [booked, ended] = [scheduledAt.slice(0, 10), dayOf(endedAt!)];
  return booked < ended ? booked : ended;
}

/** Tells what comes from the session in its client's workout. Earlier versions kept no list, and took all for it. */
function isFromSession({ workoutItemIds }: Readonly<CoachingSession>, training: Readonly<WorkoutSession> | undefined) {
  const ids = new Set(workoutItemIds ?? training?.exercises.map((one) => one.workoutExerciseId));
  return (itemId: string) => ids.has(itemId);
}

/**
 * Puts an ended session into its client's history: as one workout and one training of it, which later calls correct.
 * What the client has added to the workout and done stays, and one that they deleted doesn't come back.
 */
export function keepTraining(data: Data, session: Readonly<CoachingSession>): void {
  const { clientId, coachId, endedAt } = session;
  const trainings = data.table(workoutSessions);
  const known = session.trainingId === null ? undefined : trainings.get(session.trainingId);
  const coach = data.table(people).get(coachId);
  const title = `${TITLES[session.sessionType]} with ${coach?.firstName || coach?.username}`;
  const workoutId = known?.workoutId ?? addWorkout(data, { ownerId: clientId, title, createdAt: endedAt! }).id;

  const exercises = trainedIn(session);
  const isCoached = isFromSession(session, known);
  const isThere = data.table(workouts).get(workoutId) !== undefined;
  if (isThere) {
    const added = itemsOf(data, workoutId).filter((item) => !isCoached(item.id));
    setItems(data, workoutId, [...exercises.map(({ item }) => item), ...added]);
  }
  const items = isThere ? itemsOf(data, workoutId) : [];
  const coached = exercises.map(({ item, sets }, index) => ({
    workoutExerciseId: items[index]?.id ?? '',
    exerciseId: item.exerciseId,
    sets,
  }));
  const own = (known?.exercises ?? []).filter((one) => !isCoached(one.workoutExerciseId));
  const training = {
    personId: clientId,
    workoutId,
    coachId,
    date: dayOfSession(session),
    completedAt: endedAt,
    exercises: [...coached, ...own],
  };
  data.table(coachingSessions).update(session.id, {
    trainingId: (known ? trainings.update(known.id, training) : trainings.insert(training)).id,
    workoutItemIds: coached.map((one) => one.workoutExerciseId),
  });
}

/** For a session that runs again, or hasn't taken place after all. */
export function takeTrainingBack(data: Data, session: Readonly<CoachingSession>): void {
  const trainings = data.table(workoutSessions);
  const training = session.trainingId === null ? undefined : trainings.get(session.trainingId);
  if (!training) return;
  const { workoutId } = training;
  const isCoached = isFromSession(session, training);
  const own = training.exercises.filter((one) => !isCoached(one.workoutExerciseId));
  data.table(coachingSessions).update(session.id, { trainingId: null, workoutItemIds: undefined });
  if (isTrained({ ...training, completedAt: null, exercises: own })) {
    trainings.update(training.id, { coachId: null, exercises: own });
    const added = itemsOf(data, workoutId).filter((item) => !isCoached(item.id));
    if (data.table(workouts).get(workoutId)) setItems(data, workoutId, added);
    return;
  }
  trainings.remove(training.id);
  // The client may have made it a workout of their own by now.
  if (trainings.find((one) => one.workoutId === workoutId && isTrained(one))) return;
  setItems(data, workoutId, []);
  data.table(workouts).remove(workoutId);
}
