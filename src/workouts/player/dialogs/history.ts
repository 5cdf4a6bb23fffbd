import { CACHE_TTL, cacheKeyForRequest } from '@/core/cache/jsonCache';
import { readThrough } from '@/core/cache/readThrough';
import { client } from '@/core/api/client';
import { kilograms, shortDay } from '@/core/format';

/** What the viewer did of an exercise in one of their other workouts. */
export interface ExerciseHistoryItem {
  workoutTitle: string;
  workoutUpdatedAt?: string | null;
  workoutCreatedAt?: string | null;
  templateSets?: { setNumber: number; reps: number; weightKg: number }[] | null;
  setCount?: number;
  maxWeightKg?: number;
  totalVolumeKg?: number;
  // From before sets had values of their own.
  sets?: number;
  reps?: number;
  weightKg?: number;
}

const LIMIT = 10;

/** Shows what the device keeps first. Rejects when there is nothing to show. */
export async function loadHistory(
  exerciseId: string,
  currentWorkoutId: string,
  onItems: (items: ExerciseHistoryItem[]) => void,
): Promise<void> {
  const path = `/api/exercises/${encodeURIComponent(exerciseId)}/history/`;
  const params = { currentWorkoutId, limit: LIMIT };
  const { servedCache, fetched } = await readThrough<{ items?: ExerciseHistoryItem[] }>({
    key: cacheKeyForRequest(path, params),
    ttlMs: CACHE_TTL.short,
    fetcher: async () => (await client.get<{ items?: ExerciseHistoryItem[] }>(path, { params })).data,
    onData: ({ items = [] }) => onItems(items),
  });
  if (!servedCache && !fetched) throw new Error('The device is offline.');
}

export function historyDay({ workoutUpdatedAt, workoutCreatedAt }: ExerciseHistoryItem): string {
  return [shortDay(workoutUpdatedAt || workoutCreatedAt), 'Workout'].filter(Boolean).join(' · ');
}

/** One line for each set, and one for all of them. */
export function historyLines(item: ExerciseHistoryItem): { sets: string[]; total: string } {
  const { templateSets, setCount, maxWeightKg, totalVolumeKg, sets, reps, weightKg } = item;
  if (!templateSets?.length)
    return { sets: [], total: `Sets: ${sets} · Reps: ${reps} · ${kilograms(Number(weightKg))}` };
  return {
    sets: templateSets.map((set) => `Set ${set.setNumber}: ${set.reps} × ${kilograms(set.weightKg)}`),
    total: `${setCount} sets · ${kilograms(Number(maxWeightKg))} max · ${kilograms(Number(totalVolumeKg))} volume`,
  };
}
