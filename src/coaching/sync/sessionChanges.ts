import type { CoachingSession, SessionExercise, SessionExerciseChanges } from '../sessionRecords';

type Sessions = readonly CoachingSession[];
type Change = (sessions: Sessions) => Sessions;

export interface ExerciseTarget {
  sessionId: string;
  exerciseId: string;
}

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
  (id: string, change: (session: CoachingSession) => CoachingSession | null): Change =>
  (sessions) =>
    changeById(sessions, id, change);

export const replaceSession = (session: CoachingSession): Change => changeSession(session.id, () => session);

export const changeExercise = (
  { sessionId, exerciseId }: ExerciseTarget,
  change: (exercise: SessionExercise) => SessionExercise | null,
): Change =>
  changeSession(sessionId, (session) => ({
    ...session,
    exercises: changeById(session.exercises, exerciseId, change),
  }));

export const withExerciseChanges = (exercise: SessionExercise, changes: SessionExerciseChanges): SessionExercise => ({
  ...exercise,
  ...changes,
  displayName: changes.nameOverride || exercise.displayName,
});
