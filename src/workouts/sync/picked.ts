import {
  exerciseHlsUrl,
  exercisePreviewGifUrl,
  exerciseThumbnailMediumUrl,
  exerciseThumbnailSmallUrl,
  exerciseVideoUrl,
} from '@/exercises/media';
import type { Exercise } from '@/exercises/records';

import {
  normalizeWorkoutExerciseItem,
  numbered,
  workoutExercisePayload,
  type WorkoutExerciseItem,
  type WorkoutExercisePayload,
  type WorkoutItemPayload,
} from '../records';

/** Names the placeholder that the picked exercises take the place of. */
export interface ReplaceOptions {
  replaceWorkoutExerciseId?: string | null;
  replaceExerciseId?: string | null;
  /** Only for an exercise that has neither a film nor a picture. */
  replaceTitle?: string | null;
}

/** The picked exercises as items of a workout, with what the given lists know of them; a later list goes first. */
export function pickedItems(ids: readonly string[], ...lists: (readonly Exercise[])[]): WorkoutExerciseItem[] {
  const known = new Map(lists.flat().map((exercise) => [exercise.id, exercise]));
  return ids.map((id, order) => normalizeWorkoutExerciseItem({ exercise: known.get(id) ?? { id } }, order));
}

const hasMedia = (exercise: object | null | undefined): boolean =>
  [exerciseHlsUrl, exerciseVideoUrl, exerciseThumbnailSmallUrl, exerciseThumbnailMediumUrl, exercisePreviewGifUrl].some(
    (addressOf) => addressOf(exercise) !== null,
  );

const comparable = (title: string | null | undefined) => (title ?? '').trim().toLowerCase();

export const isReplacing = (replace: ReplaceOptions): boolean =>
  Object.values(replace).some((name: string | null | undefined) => comparable(name) !== '');

/** Where the placeholder stands, -1 without one. Its own id decides before what another item may have as well. */
function placeholderIndex(
  items: readonly WorkoutExerciseItem[],
  { replaceWorkoutExerciseId, replaceExerciseId, replaceTitle }: ReplaceOptions,
): number {
  const itemId = replaceWorkoutExerciseId?.trim();
  const exerciseId = replaceExerciseId?.trim();
  const title = comparable(replaceTitle);
  const rules: ((item: WorkoutExerciseItem) => boolean)[] = [
    (item) => !!itemId && item.workoutExerciseId === itemId,
    (item) => !!exerciseId && item.id === exerciseId,
    (item) => !!title && comparable(item.name) === title && !hasMedia(item),
  ];
  return rules.map((rule) => items.findIndex(rule)).find((index) => index >= 0) ?? -1;
}

/** The picked items at the end, or in the place of the placeholder, whose targets the first of them takes over. */
export function withPicked(
  items: readonly WorkoutExerciseItem[],
  picked: readonly WorkoutExerciseItem[],
  replace: ReplaceOptions,
): WorkoutExerciseItem[] {
  const index = placeholderIndex(items, replace);
  const placeholder = items[index];
  if (!placeholder) return numbered([...items, ...picked]);
  const { sets, reps, weightKg, restSec } = placeholder;
  const [first, ...others] = picked;
  const successor = first ? [{ ...first, sets, reps, weightKg, restSec }] : [];
  return numbered([...items.slice(0, index), ...successor, ...others, ...items.slice(index + 1)]);
}

/** New exercises as elements of a workout's list. */
export const newExercisePayloads = (ids: readonly string[]): WorkoutExercisePayload[] =>
  ids.map((exercise_id, order) => ({ exercise_id, order, sets: 0, reps: 0, weight_kg: 0, rest_sec: 0 }));

/** The same replacement in the server's own list; null when the placeholder isn't there. */
export function replacedPayload(
  items: readonly WorkoutItemPayload[],
  pickedIds: readonly string[],
  replace: ReplaceOptions,
): WorkoutExercisePayload[] | null {
  const index = placeholderIndex(items.map(normalizeWorkoutExerciseItem), replace);
  if (index < 0) return null;
  const list = items.map(workoutExercisePayload);
  const { workout_exercise_id: _, exercise_id: __, ...targets } = list[index]!;
  const picked = newExercisePayloads(pickedIds).map((element, position) => ({
    ...element,
    notes: '',
    ...(position === 0 && targets),
  }));
  return numbered([...list.slice(0, index), ...picked, ...list.slice(index + 1)]);
}
