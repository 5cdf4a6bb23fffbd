import { stopOthers } from '@/core/api/client';
import { CACHE_TTL, cacheKeyForRequest } from '@/core/cache/jsonCache';
import { keepSurely, readKept } from '@/core/cache/readThrough';
import { defineAction } from '@/core/queue/defineAction';
import { createExerciseCreator } from '@/exercises/createExercise';

import {
  workoutExercisePayload,
  type WorkoutDetailPayload,
  type WorkoutExercisePayload,
  type WorkoutItemPayload,
} from '../records';
import { useStore } from '../store';
import { isWorkoutClosed } from '../sync/gone';
import { trainingOfWorkout } from '../sync/paths';
import { PLAYER_CHANGES } from '../sync/playerChanges';
import { withLoaded } from './entries';
import { numericWorkoutMetric } from './panel/metrics';
import { entryOfItem, isServerExercise, type EntryValues, type PlayerExerciseEntry } from './records';

/** What was changed in a workout since the player was opened or the last training ended. */
export interface WorkoutChanges {
  /** The workout's. */
  id: string;
  /** All that the player shows; `unsaved` says what was changed. */
  exercises: PlayerExerciseEntry[];
  /** Missing in what earlier versions have left. */
  trainingId?: string;
}

/** The workout as the server has it now, and the exercises that were sent, with the ids of new ones. */
export interface SavedChanges {
  detail: WorkoutDetailPayload;
  sent: PlayerExerciseEntry[];
}

/** What the server calls a workout: one that was made a moment ago may go by the id that this phone gave it. */
export const idOf = (workoutId: string): string => useStore.getState().serverIds[workoutId] ?? workoutId;

const noNumbers = { sets: 0, reps: 0, weight_kg: 0, rest_sec: 0 };
const numbersOf = ({
  sets,
  reps,
  weightKg,
  restSec,
  notes,
}: Partial<EntryValues>): Partial<WorkoutExercisePayload> => ({
  ...(sets !== undefined && { sets: numericWorkoutMetric(sets, 'sets') }),
  ...(reps !== undefined && { reps: numericWorkoutMetric(reps, 'reps') }),
  ...(weightKg !== undefined && { weight_kg: numericWorkoutMetric(weightKg, 'weightKg') }),
  ...(restSec !== undefined && { rest_sec: numericWorkoutMetric(restSec, 'restSec') }),
  ...(notes !== undefined && { notes }),
});

/** The server's list with the viewer's changes laid over it. Whatever wasn't changed here stays as the server has it. */
const savedList = (
  items: readonly WorkoutItemPayload[],
  entries: readonly PlayerExerciseEntry[],
): WorkoutExercisePayload[] =>
  withLoaded(entries, items.map(entryOfItem)).map((entry, order) => {
    const item = items[order];
    if (item) return { ...workoutExercisePayload(item, order), ...numbersOf(entry.unsaved ?? {}) };
    return { exercise_id: entry.exerciseId, order, ...noNumbers, ...numbersOf(entry) };
  });

const nameOfMade = (begunAs: string) => cacheKeyForRequest('/api/exercises/', { begunAs });
const creators = new Map<string, ReturnType<typeof createExerciseCreator>>();

/** Has the server make an exercise that was begun in a player, and remembers its id: the workout may be saved later. */
async function withServerExercise(entry: PlayerExerciseEntry): Promise<PlayerExerciseEntry> {
  const { exerciseId: begunAs, exercise } = entry;
  if (isServerExercise(begunAs)) return entry;
  const key = nameOfMade(begunAs);
  const made = await readKept<string>(key);
  const create = creators.get(begunAs) ?? createExerciseCreator(made?.value);
  creators.set(begunAs, create);
  const exerciseId = await create({ name: exercise.name ?? '', muscleGroup: '' });
  await keepSurely(key, exerciseId, CACHE_TTL.long);
  return { ...entry, exerciseId };
}

/** The server's id of an exercise, which it makes now unless it has. Its name may have been changed since. */
export async function serverIdOf(entry: PlayerExerciseEntry): Promise<string> {
  const made = await readKept<string>(nameOfMade(entry.exerciseId));
  return made?.value ?? (await withServerExercise(entry)).exerciseId;
}

/** Earlier versions sent drafts along, which wait in the player for their titles. */
const withoutDrafts = (entries: readonly PlayerExerciseEntry[]) => entries.filter(({ isDraft }) => !isDraft);

const withChanges = (shown: PlayerExerciseEntry[], { exercises }: WorkoutChanges): PlayerExerciseEntry[] =>
  withLoaded(withoutDrafts(exercises), shown);

/** Saves what the viewer has changed in the player, now or when the server can be reached again. */
export const changeWorkout = defineAction<WorkoutChanges, PlayerExerciseEntry[], SavedChanges | null>(PLAYER_CHANGES, {
  strategy: 'replace',
  // What was changed before the end of a training stays in front of that.
  dedupeKey: ({ id, trainingId }) => `${PLAYER_CHANGES}:${trainingId ?? id}`,
  subject: ({ id }) => trainingOfWorkout({ workoutId: idOf(id) }),
  keepsRefused: true,
  change: withChanges,
  refused: withChanges,
  async send({ id, exercises }, isCurrent) {
    const sent: PlayerExerciseEntry[] = [];
    for (const entry of withoutDrafts(exercises)) {
      stopOthers(isCurrent);
      sent.push(await withServerExercise(entry));
    }
    stopOthers(isCurrent);
    try {
      const detail = await useStore.getState().changeWorkoutExercises(id, (items) => savedList(items, sent));
      return { detail, sent };
    } catch (error) {
      // Nobody can save anything in a workout that is gone.
      if (isCurrent() && (await isWorkoutClosed(error, id))) return null;
      throw error;
    }
  },
});
