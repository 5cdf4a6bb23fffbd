import {
  completedSets,
  type CoachingSession,
  type LiveSession,
  type SessionExercise,
  type SessionExerciseChanges,
  type SessionSetLog,
} from '../sessionRecords';

type Sessions = readonly CoachingSession[];

/** As the schedule has a session, or as both people follow it. */
export type AnySession = Pick<CoachingSession, 'status' | 'coachUsername' | 'exercises'>;

/** Null takes it away. Where it isn't in the list, all stays. */
export function changeById<Item extends { id: string }>(
  items: readonly Item[],
  id: string,
  change: (item: Item) => Item | null,
): readonly Item[] {
  if (!items.some((item) => item.id === id)) return items;
  return items.flatMap((item) => (item.id === id ? (change(item) ?? []) : item));
}

export const changeSession =
  (id: string, change: (session: CoachingSession) => CoachingSession | null) =>
  (sessions: Sessions): Sessions =>
    changeById(sessions, id, change);

/** What the live view also says of when a session took place. The schedule doesn't know. */
type Times = Pick<LiveSession, 'startedAt' | 'endedAt' | 'stats'>;

const timesAfter = ({ startedAt, endedAt, stats }: Times, status: string, at: string | null): Times => {
  if (status === 'completed') return { startedAt, endedAt: endedAt ?? at, stats };
  return { startedAt: status === 'live' ? (startedAt ?? at) : null, endedAt: null, stats: null };
};

/** `at` is when the coach said so. */
export function withStatus<Session extends AnySession>(session: Session, status: string, at: string | null): Session {
  const times = 'startedAt' in session ? timesAfter(session as AnySession & Times, status, at) : {};
  return { ...session, status, ...times };
}

/** What the server will say of it too. */
const judged = (exercise: SessionExercise): SessionExercise => ({
  ...exercise,
  isCompleted: completedSets(exercise).length >= exercise.sets,
});

/** Null takes the exercise away. */
export const changeExercise = <Session extends AnySession>(
  session: Session,
  exerciseId: string,
  change: (exercise: SessionExercise) => SessionExercise | null,
): Session => ({
  ...session,
  // The server's summary knows nothing of the change.
  ...('stats' in session && { stats: null }),
  exercises: session.exercises.flatMap((exercise) => {
    if (exercise.id !== exerciseId && exercise.addedAs !== exerciseId) return exercise;
    const changed = change(exercise);
    return changed ? judged(changed) : [];
  }),
});

export const withExerciseChanges = (exercise: SessionExercise, changes: SessionExerciseChanges): SessionExercise => ({
  ...exercise,
  ...changes,
  displayName: changes.nameOverride || exercise.displayName,
});

/** There is one log for each number. */
export const withSet = (exercise: SessionExercise, set: SessionSetLog): SessionExercise => ({
  ...exercise,
  loggedSets: [...exercise.loggedSets.filter(({ setNumber }) => setNumber !== set.setNumber), set],
});

export const withoutSets = <Session extends AnySession>(session: Session): Session => ({
  ...session,
  exercises: session.exercises.map((exercise) => ({ ...exercise, loggedSets: [], isCompleted: false })),
});
