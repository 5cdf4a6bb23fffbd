import type { Exercise } from './records';

/** What was changed on this phone: an answer that left the server before it must not undo it. */
export function createRecentChanges() {
  const changes = new Map<string, { id: string; fields: Partial<Exercise>; at: number }>();
  let moment = 0;
  return {
    /** Ask it before the server is asked. */
    now: () => moment,
    /** While the server may not have it yet, it `isOnItsWay`. */
    note(id: string, fields: Partial<Exercise>, isOnItsWay: boolean): void {
      moment += 1;
      changes.set(`${id} ${Object.keys(fields).join()}`, { id, fields, at: isOnItsWay ? Infinity : moment });
    },
    /** Lays them over an exercise that the server was asked for at that moment. */
    over: (exercise: Exercise, askedAt: number): Exercise =>
      [...changes.values()]
        .filter(({ id, at }) => id === exercise.id && at > askedAt)
        .reduce((shown, { fields }) => ({ ...shown, ...fields }), exercise),
  };
}
