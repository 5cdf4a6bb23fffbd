import { client } from '@/core/api/client';
import { read } from '@/core/api/fields';
import { CACHE_TTL, cacheKeyForRequest } from '@/core/cache/jsonCache';
import { readThrough } from '@/core/cache/readThrough';
import { countOf, kilograms, shortDay } from '@/core/format';

import type { TemplateSet } from '../../records';

/** What the viewer did of an exercise in one of their other workouts. */
export interface ExerciseHistoryItem {
  workoutTitle: string;
  /** When that workout was last changed. */
  at: string;
  sets: TemplateSet[];
  setCount: number;
  maxWeightKg: number;
  totalVolumeKg: number;
  /** Only of workouts from before sets had values of their own. */
  planned: { sets: number; reps: number; weightKg: number };
}

export function normalizeHistoryItem(answer: object): ExerciseHistoryItem {
  const { text, number, list } = read(answer);
  return {
    workoutTitle: text('workoutTitle'),
    at: text('workoutUpdatedAt') || text('workoutCreatedAt'),
    sets: list('templateSets', (set) => {
      const { number: figure } = read(set);
      return { setNumber: figure('setNumber'), reps: figure('reps'), weightKg: figure('weightKg') };
    }),
    setCount: number('setCount'),
    maxWeightKg: number('maxWeightKg'),
    totalVolumeKg: number('totalVolumeKg'),
    planned: { sets: number('sets'), reps: number('reps'), weightKg: number('weightKg') },
  };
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
  const { servedCache, fetched } = await readThrough<object>({
    key: cacheKeyForRequest(path, params),
    ttlMs: CACHE_TTL.short,
    fetcher: async () => (await client.get<object>(path, { params })).data,
    onData: (answer) => onItems(read(answer).list('items', normalizeHistoryItem)),
  });
  if (!servedCache && !fetched) throw new Error('The device is offline.');
}

export const historyDay = ({ at }: ExerciseHistoryItem): string =>
  [shortDay(at), 'Workout'].filter(Boolean).join(' · ');

/** One line for each set, and one for all of them. */
export function historyLines(item: ExerciseHistoryItem): { sets: string[]; total: string } {
  const { sets, setCount, maxWeightKg, totalVolumeKg, planned } = item;
  if (sets.length === 0) {
    const { sets: count, reps, weightKg } = planned;
    return { sets: [], total: `Sets: ${count} · Reps: ${reps} · ${kilograms(weightKg)}` };
  }
  return {
    sets: sets.map((set) => `Set ${set.setNumber}: ${set.reps} × ${kilograms(set.weightKg)}`),
    total: `${countOf(setCount, 'set')} · ${kilograms(maxWeightKg)} max · ${kilograms(totalVolumeKg)} volume`,
  };
}
