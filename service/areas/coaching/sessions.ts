import type { SessionStatus, SessionType } from '../../../src/core/contract/sessions';
import type { Data } from '../../data';
import type { Reader } from '../../input';
import { exercises, exerciseUses } from '../exercises/records';
import { people, type Person } from '../people/records';
import { Refusal } from '../../refusal';
import { defineTable } from '../../table';
import { activeLink } from './records';

/** What a client did of one set. */
export interface SetLog {
  setNumber: number;
  reps: number | null;
  weightKg: number | null;
  restSec: number | null;
  notes: string;
  /** Null after the coach has taken it back. */
  completedAt: string | null;
}

export interface SessionExercise {
  /** Its number in the session, which no other exercise of it gets again. */
  id: string;
  exerciseId: string;
  /** What the coach calls it in this session. */
  nameOverride: string;
  sets: number;
  reps: number | null;
  durationSec: number | null;
  restSec: number;
  weightKg: number;
  coachNotes: string;
  actualNotes: string;
  logged: SetLog[];
}

/** An appointment of a coach with a client, and what they did in it. */
export interface CoachingSession {
  id: string;
  coachId: number;
  clientId: number;
  /** As the coach's clock shows it, without a time zone: "2026-05-04T18:30:00". */
  scheduledAt: string;
  durationMinutes: number;
  sessionType: SessionType;
  status: SessionStatus;
  location: string;
  notes: string;
  startedAt: string | null;
  endedAt: string | null;
  exercises: SessionExercise[];
  /** How many exercises it has ever had. */
  exercisesAdded: number;
  /** The training in the client's history that the session became when it ended. */
  trainingId: string | null;
  /** The exercises of the client's workout that come from the session; the client has added the others. */
  workoutItemIds?: string[];
}

export const coachingSessions = defineTable<CoachingSession>('coachingSessions', String);

// A session counts as a workout of both its people.
exerciseUses.push((data, exerciseId) =>
  data
    .table(coachingSessions)
    .filter((session) => session.exercises.some((one) => one.exerciseId === exerciseId))
    .flatMap(({ clientId, coachId }) => [coachId, clientId]),
);

export const NEW_SESSION: Omit<
  CoachingSession,
  'id' | 'coachId' | 'clientId' | 'scheduledAt' | 'durationMinutes' | 'sessionType'
> = {
  status: 'upcoming',
  location: '',
  notes: '',
  startedAt: null,
  endedAt: null,
  exercises: [],
  exercisesAdded: 0,
  trainingId: null,
};

/** What a coach finds when they add an exercise and say nothing else. */
export const NEW_EXERCISE: Omit<SessionExercise, 'id' | 'exerciseId'> = {
  nameOverride: '',
  sets: 3,
  reps: 10,
  durationSec: null,
  restSec: 60,
  weightKg: 0,
  coachNotes: '',
  actualNotes: '',
  logged: [],
};

/** For the session's client, and for its coach as long as they are linked. */
export function sessionFor(data: Data, viewer: Person, id: string): Readonly<CoachingSession> {
  const session = data.table(coachingSessions).get(id);
  if (!session) throw new Refusal(404, 'This session no longer exists.');
  const isCoach = session.coachId === viewer.id && activeLink(data, viewer.id, session.clientId) !== undefined;
  if (!isCoach && session.clientId !== viewer.id) throw new Refusal(403, 'This session belongs to others.');
  return session;
}

export function ownSession(data: Data, viewer: Person, id: string): Readonly<CoachingSession> {
  const session = sessionFor(data, viewer, id);
  if (session.coachId !== viewer.id) throw new Refusal(403, 'Only the coach can change this session.');
  return session;
}

/** When a coach did something that may have waited on their phone since; never later than now. */
export const pastMoment: Reader<string> = (value, name) => {
  const moment = typeof value === 'string' ? Date.parse(value) : NaN;
  if (Number.isNaN(moment)) throw new Refusal(400, `"${name}" must be a moment such as "2026-05-04T18:30:00Z".`);
  return new Date(Math.min(moment, Date.now())).toISOString();
};

/** By day and time. */
export const inOrder = (sessions: Readonly<CoachingSession>[]): Readonly<CoachingSession>[] =>
  sessions.sort((a, b) => (a.scheduledAt < b.scheduledAt ? -1 : a.scheduledAt > b.scheduledAt ? 1 : 0));

/** Kavel counts a set in repetitions; of an exercise for time these are its seconds. */
export const isTimed = ({ durationSec }: Pick<SessionExercise, 'durationSec'>) => !!durationSec;

export const completedSets = ({ logged }: SessionExercise) => logged.filter((set) => set.completedAt !== null);

/** An exercise as both people see it before the session. */
export function exerciseRecord(data: Data, exercise: SessionExercise) {
  const { actualNotes, exerciseId, id, logged, nameOverride, ...planned } = exercise;
  const exerciseName = data.table(exercises).get(exerciseId)?.name ?? 'Deleted exercise';
  const names = { exerciseName, nameOverride, displayName: nameOverride || exerciseName };
  return { id: Number(id), exercise: Number(exerciseId), ...names, ...planned };
}

export function sessionRecord(data: Data, session: Readonly<CoachingSession>) {
  const { clientId, coachId, exercises: planned, exercisesAdded, id, trainingId, workoutItemIds, ...rest } = session;
  const client = data.table(people).get(clientId);
  return {
    id: Number(id),
    client: clientId,
    clientUsername: client?.username ?? '',
    clientFirstName: client?.firstName ?? '',
    clientLastName: client?.lastName ?? '',
    clientAvatarUrl: client?.avatarUrl ?? null,
    coachUsername: data.table(people).get(coachId)?.username ?? '',
    ...rest,
    exercises: planned.map((exercise) => exerciseRecord(data, exercise)),
  };
}

/** The session as both phones follow it while it takes place. */
export function liveRecord(data: Data, viewer: Person, session: Readonly<CoachingSession>) {
  const isDone = (exercise: SessionExercise) => completedSets(exercise).length >= exercise.sets;
  const coachUsername = data.table(people).get(session.coachId)?.username ?? '';
  const done = session.exercises.flatMap(completedSets);
  const lifted = session.exercises.filter((exercise) => !isTimed(exercise)).flatMap(completedSets);
  const volume = lifted.reduce((sum, set) => sum + (set.reps ?? 0) * (set.weightKg ?? 0), 0);
  const stats = {
    exercisesCompleted: session.exercises.filter(isDone).length,
    exercisesTotal: session.exercises.length,
    totalSetsCompleted: done.length,
    totalVolumeKg: Math.round(volume * 10) / 10,
  };
  return {
    ...sessionRecord(data, session),
    viewerRole: session.coachId === viewer.id ? 'coach' : 'client',
    exercises: session.exercises.map((exercise) => ({
      ...exerciseRecord(data, exercise),
      isCompleted: isDone(exercise),
      actualNotes: exercise.actualNotes,
      loggedSets: exercise.logged.map((set) => ({
        setNumber: set.setNumber,
        repsActual: set.reps,
        weightKgActual: set.weightKg,
        restSecActual: set.restSec,
        notes: set.notes,
        isCompleted: set.completedAt !== null,
        completedAt: set.completedAt,
        loggedByUsername: coachUsername,
      })),
    })),
    stats: session.status === 'completed' ? stats : null,
  };
}
