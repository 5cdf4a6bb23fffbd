/*
 * Works out changes to a live session as new objects and leaves the old ones untouched.
 * changeExercise judges the changed exercise afresh, so a change such as withSet need not care
 * about isCompleted. withoutSets goes past that and resets the mark itself.
 */
import type { LiveSession, SessionExercise, SessionSetLog } from '../sessionRecords';
import { changeById } from '../sync/sessionChanges';

export const completedSets = ({ loggedSets }: SessionExercise): readonly SessionSetLog[] =>
  loggedSets.filter((set) => set.isCompleted);

/** What the server will say of it too. */
const judged = (exercise: SessionExercise): SessionExercise => ({
  ...exercise,
  isCompleted: completedSets(exercise).length >= exercise.sets,
});

/** Null takes the exercise away. */
export const changeExercise = (
  session: LiveSession,
  exerciseId: string,
  change: (exercise: SessionExercise) => SessionExercise | null,
): LiveSession => ({
  ...session,
  exercises: changeById(session.exercises, exerciseId, (exercise) => {
    // With 3 sets and 2 completed logs the exercise is open; a change to 2 sets completes it. A
    // null must skip the judging.
    const changed = change(exercise);
    return changed && judged(changed);
  }),
});

/** There is one log for each number. */
export const withSet = (exercise: SessionExercise, set: SessionSetLog): SessionExercise => ({
  ...exercise,
  loggedSets: [...exercise.loggedSets.filter(({ setNumber }) => setNumber !== set.setNumber), set],
});

export const withoutSets = (session: LiveSession): LiveSession => ({
  ...session,
  exercises: session.exercises.map((exercise) => ({ ...exercise, loggedSets: [], isCompleted: false })),
});
