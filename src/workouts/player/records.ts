import { read } from '@/core/api/fields';
import {
  exerciseHlsUrl,
  exerciseHlsVersion,
  exercisePreviewGifUrl,
  exerciseThumbnailMediumUrl,
  exerciseThumbnailSmallUrl,
  exerciseThumbnailUrl,
  exerciseVideoUrl,
} from '@/exercises/media';
import { exerciseOwner } from '@/exercises/records';

import type { WorkoutDetailPayload, WorkoutExerciseItem } from '../records';

/** What the workout says about one of its exercises. Numbers are texts, as they are typed; "-" where nothing is set. */
export interface EntryValues {
  sets: string;
  reps: string;
  weightKg: string;
  restSec: string;
  notes: string;
}
export type MetricField = Exclude<keyof EntryValues, 'notes'>;

/** An exercise as far as it is known: whatever the server sent, in either key style. */
export interface EntryExercise {
  id?: string | number | null;
  name?: string | null;
  [field: string]: unknown;
}

/** One exercise of the player's list, which can hold the same exercise several times. */
export interface PlayerExerciseEntry extends EntryValues {
  /** Names the entry for as long as the player is open, whatever becomes of its ids and its place. */
  key: string;
  /** The id of its place in the workout; missing until the server has heard of it. */
  workoutExerciseId?: string;
  /** Of an exercise that the server has yet to make "draft-" and the time at which it was begun. */
  exerciseId: string;
  order: number;
  exercise: EntryExercise;
  /** An exercise that has yet to get its title. */
  isDraft?: boolean;
  draftTitle?: string;
  /** What the viewer changed and the server hasn't saved. It goes over whatever a load brings. */
  unsaved?: Partial<EntryValues>;
}

/** Everything that is known about an exercise, gathered from several places. Addresses are absolute. */
export interface ExerciseMeta extends EntryExercise {
  likedByMe?: boolean;
  likeCount: number;
  ownerUsername: string | null;
  isOwner?: boolean;
  videoUrl?: string;
  hlsUrl?: string;
  hlsVersion?: string;
  thumbnailUrl?: string;
  thumbnailSmallUrl?: string;
  thumbnailMediumUrl?: string;
  previewGifUrl?: string;
}

const media = {
  videoUrl: exerciseVideoUrl,
  hlsUrl: exerciseHlsUrl,
  hlsVersion: exerciseHlsVersion,
  thumbnailUrl: exerciseThumbnailUrl,
  thumbnailSmallUrl: exerciseThumbnailSmallUrl,
  thumbnailMediumUrl: exerciseThumbnailMediumUrl,
  previewGifUrl: exercisePreviewGifUrl,
};

/** Only the media that are there, so that one record can be laid over another. */
export const mediaOf = (exercise: unknown): Partial<ExerciseMeta> =>
  Object.fromEntries(
    Object.entries(media).flatMap(([name, addressIn]) => {
      const address = addressIn(exercise);
      return address ? [[name, address]] : [];
    }),
  );

export function normalizeExerciseMeta(exercise: object | null | undefined): ExerciseMeta | undefined {
  if (!exercise) return undefined;
  const raw = exercise as EntryExercise;
  const others = Object.fromEntries(Object.entries(raw).filter(([name]) => !(name in media)));
  const { value, number } = read(raw);
  return {
    ...others,
    ...mediaOf(raw),
    id: raw.id,
    name: raw.name,
    likedByMe: value('likedByMe') as boolean | undefined,
    likeCount: number('likeCount'),
    ownerUsername: exerciseOwner(raw),
    isOwner: value('isOwner') as boolean | undefined,
  };
}

/** The first record that is there goes before the others; media come from the first that has them. */
export function mergeExerciseMetaCandidates(
  candidates: readonly (object | null | undefined)[],
): ExerciseMeta | undefined {
  return candidates
    .map(normalizeExerciseMeta)
    .reduceRight((below, above) => (above ? { ...below, ...above } : below), undefined);
}

const NOT_SET = '-';
const noValues = { sets: NOT_SET, reps: NOT_SET, weightKg: NOT_SET, restSec: NOT_SET, notes: '' };

/** Of an item of the server's answer, or of an entry that the device has kept. */
export function entryOfItem(item: object, index: number): PlayerExerciseEntry {
  const { value, text, number } = read(item);
  const exercise = (value('exercise') ?? {}) as EntryExercise;
  const workoutExerciseId = text('workoutExerciseId') || text('id') || undefined;
  const exerciseId = text('exerciseId') || read(exercise).text('id');
  return {
    key: workoutExerciseId ?? `${exerciseId} ${index}`,
    workoutExerciseId,
    exerciseId,
    order: number('order', index),
    sets: text('sets', '0'),
    reps: text('reps', '0'),
    weightKg: text('weightKg', '0'),
    restSec: text('restSec', '0'),
    notes: text('notes'),
    exercise: {
      ...exercise,
      ...mediaOf(exercise),
      ownerUsername: exerciseOwner(exercise),
      isOwner: read(exercise).flag('isOwner'),
    },
  };
}

/** In the workout's order. */
export const entriesOfDetail = ({ exercises }: WorkoutDetailPayload): PlayerExerciseEntry[] =>
  // Some servers say null for none.
  [...(exercises ?? [])].sort((a, b) => (a.order ?? 0) - (b.order ?? 0)).map(entryOfItem);

/** Of an item of the workouts store, which knows neither notes nor, for sure, the values. */
export const entryOfStoreItem = (item: WorkoutExerciseItem, index: number): PlayerExerciseEntry => ({
  ...noValues,
  key: item.workoutExerciseId ?? `${item.id} ${index}`,
  workoutExerciseId: item.workoutExerciseId,
  exerciseId: item.id,
  order: item.order ?? index,
  exercise: {
    id: item.id,
    name: item.name,
    thumbnailUrl: item.thumbnailUrl,
    videoUrl: item.videoUrl,
    hlsUrl: item.hlsUrl,
    hlsVersion: item.hlsVersion,
  },
});

const NEW = 'draft-';
/** False for an exercise that was made in a player, until the server has heard of it. */
export const isServerExercise = (exerciseId: string): boolean => !exerciseId.startsWith(NEW);

export function draftEntry(order: number): PlayerExerciseEntry {
  const id = `${NEW}${Date.now()}`;
  return {
    ...noValues,
    key: id,
    exerciseId: id,
    order,
    isDraft: true,
    draftTitle: '',
    exercise: { id, name: '' },
  };
}
