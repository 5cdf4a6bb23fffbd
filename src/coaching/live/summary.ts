import { completedSets, isTimed, type LiveSession, type SessionStats } from '../sessionRecords';

/**
 * What a session came to. Until the server says it, the phone counts what it knows; null where that is too little, as of
 * a session that it hasn't followed.
 */
export function summaryOf({ status, startedAt, endedAt, stats, exercises }: LiveSession): SessionStats | null {
  if (status !== 'completed') return null;
  if (stats || !startedAt || !endedAt) return stats;
  const lifted = exercises.filter((exercise) => !isTimed(exercise)).flatMap(completedSets);
  const volumeKg = lifted.reduce((sum, set) => sum + (set.repsActual ?? 0) * (set.weightKgActual ?? 0), 0);
  return {
    exercisesCompleted: exercises.filter(({ isCompleted }) => isCompleted).length,
    exercisesTotal: exercises.length,
    totalSetsCompleted: exercises.flatMap(completedSets).length,
    totalVolumeKg: Math.round(volumeKg * 10) / 10,
  };
}
