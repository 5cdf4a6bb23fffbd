import { read } from '@/core/api/fields';
import { normalizeExercise, type Exercise } from '@/exercises/records';

/**
 * A workout of the list. Where the server is out of reach and nothing else is kept, the list shows what the player
 * stored on the device: those have an id, a title and exercises, and nothing more.
 */
export interface Workout {
  id: string;
  title: string;
  /** As the server sends them, often none: a workout's exercises are in `workoutExercisesById` of the store. */
  exercises: unknown[];
  createdAt?: string;
  exerciseCount?: number;
  mentionedUsernames?: string[];
  ownerUsername?: string | null;
  /** False for a workout of somebody who mentions the viewer in it. */
  isOwner?: boolean;
}

/** One planned set of an exercise, numbered from 1. */
export interface TemplateSet {
  setNumber: number;
  reps: number;
  weightKg: number;
}

type ExerciseMedia =
  | 'thumbnailUrl'
  | 'thumbnailSmallUrl'
  | 'thumbnailMediumUrl'
  | 'videoUrl'
  | 'hlsUrl'
  | 'hlsReady'
  | 'hlsVersion'
  | 'previewGifUrl';

/** An exercise in a workout, which can hold the same one several times. */
export interface WorkoutExerciseItem extends Pick<Exercise, ExerciseMedia | 'ownerUsername' | 'isOwner'> {
  /** The exercise's id. */
  id: string;
  /** The id of its place in the workout; missing until the server has heard of it. */
  workoutExerciseId?: string;
  /** The same id as the server wrote it, a number or a text: it may know its items by nothing else. */
  givenId?: string | number;
  name: string;
  muscleGroup: string | null;
  /** These four are null where nobody has set one. */
  sets: number | null;
  reps: number | null;
  weightKg: number | null;
  restSec: number | null;
  /** The sets that have values of their own, in order. */
  templateSets: TemplateSet[];
  /** The numbers of the sets that were done with a coach; missing in a workout that nobody coached. */
  doneSets?: number[];
  /** A copy that stayed with the workout, whose exercise has no page that the viewer may open. */
  isSnapshot: boolean;
  /** Its owner has deleted the exercise. */
  removed: boolean;
  order: number;
}

/** An exercise of a workout as the server sends it; values come in either key style. */
export interface WorkoutItemPayload {
  id?: string | number;
  order?: number;
  sets?: number;
  reps?: number;
  weight_kg?: number;
  weightKg?: number;
  rest_sec?: number;
  restSec?: number;
  notes?: string;
  template_sets?: { set_number: number; reps: number; weight_kg: number }[];
  exercise_id?: string | number;
  exercise?: { id?: string | number; name?: string } | null;
}

/** A whole workout as the server sends it. */
export interface WorkoutDetailPayload {
  id: string | number;
  title?: string;
  exercises?: WorkoutItemPayload[];
}

/** One element of the list that replaces all exercises of a workout. */
export interface WorkoutExercisePayload {
  /** Left out for a new one. What the list doesn't name is deleted. */
  workout_exercise_id?: string;
  /** Unknown for a removed exercise, which the server knows by the id above. */
  exercise_id?: string;
  order: number;
  sets: number;
  reps: number;
  weight_kg: number;
  rest_sec: number;
  notes?: string;
}

/** A number that is neither missing nor negative. */
export const amountOf = (value: unknown): number => Math.max(0, Number(value) || 0);

export function normalizeWorkout(answer: object): Workout {
  const { text, number, flag, value } = read(answer);
  const [exercises, mentioned] = [value('exercises'), value('mentionedUsernames')];
  return {
    ...answer,
    id: text('id'),
    title: text('title'),
    exercises: Array.isArray(exercises) ? exercises : [],
    createdAt: text('createdAt') || undefined,
    exerciseCount: number('exerciseCount'),
    mentionedUsernames: Array.isArray(mentioned) ? mentioned : [],
    ownerUsername: text('ownerUsername') || null,
    isOwner: flag('isOwner', true),
  };
}

/** Stands for the id of an exercise of which the server says none any more. */
const REMOVED = 'removed:';

function templateSet(answer: object): TemplateSet | null {
  const { number } = read(answer);
  const setNumber = number('setNumber');
  return setNumber < 1 ? null : { setNumber, reps: amountOf(number('reps')), weightKg: amountOf(number('weightKg')) };
}

export function normalizeWorkoutExerciseItem(item: object, index = 0): WorkoutExerciseItem {
  const { text, number, numbers, value, list } = read(item);
  const nested = value('exercise') as object | undefined;
  const exercise = nested ?? item;
  const about = read(exercise);
  const itemId = text('id');
  /** Null for what isn't set: the server sends 0 there. */
  const target = (name: string) => number(name) || null;
  const { thumbnailUrl, thumbnailSmallUrl, thumbnailMediumUrl, previewGifUrl, ...known } = normalizeExercise(exercise);
  const { videoUrl, hlsUrl, hlsReady, hlsVersion, ownerUsername, isOwner } = known;
  return {
    id: read(nested).text('id') || text('exerciseId') || (!nested && itemId) || `${REMOVED}${itemId || index}`,
    workoutExerciseId: itemId || undefined,
    givenId: value('id') as string | number | undefined,
    name: about.text('name') || text('name') || 'Exercise',
    thumbnailUrl,
    thumbnailSmallUrl,
    thumbnailMediumUrl,
    previewGifUrl,
    videoUrl,
    hlsUrl,
    hlsReady,
    hlsVersion,
    muscleGroup: about.text('muscleGroup') || null,
    sets: target('sets'),
    reps: target('reps'),
    weightKg: target('weightKg'),
    restSec: target('restSec'),
    doneSets: value('doneSets') ? numbers('doneSets') : undefined,
    templateSets: list('templateSets', templateSet).sort((a, b) => a.setNumber - b.setNumber),
    ownerUsername,
    isOwner,
    isSnapshot: about.flag('isSnapshot'),
    removed: about.flag('removed'),
    order: number('order', index),
  };
}

export const numbered = <Item extends { order: number }>(items: readonly Item[]): Item[] =>
  items.map((item, order) => (item.order === order ? item : { ...item, order }));

/** In the order of their `order`, where they stand without one, and numbered anew. */
export const sortedItems = (items: readonly WorkoutExerciseItem[]): WorkoutExerciseItem[] =>
  numbered(
    items
      .map((item, index) => (Number.isFinite(item.order) ? item : { ...item, order: index }))
      .sort((a, b) => a.order - b.order),
  );

export const itemsOfDetail = ({ exercises }: WorkoutDetailPayload): WorkoutExerciseItem[] =>
  sortedItems((exercises ?? []).map(normalizeWorkoutExerciseItem));

/** What a workout's own answer says about it goes before what the list said. */
export function withDetail(workout: Workout, detail: WorkoutDetailPayload): Workout {
  const given = normalizeWorkout(detail);
  const says = (name: string) => read(detail).value(name) !== undefined;
  return {
    ...workout,
    title: given.title || workout.title,
    exerciseCount: given.exercises.length,
    mentionedUsernames: says('mentionedUsernames') ? given.mentionedUsernames : workout.mentionedUsernames,
    ownerUsername: given.ownerUsername ?? workout.ownerUsername,
    isOwner: says('isOwner') ? given.isOwner : workout.isOwner,
  };
}

/** An exercise that stays in its workout, as an element of the new list. */
export function workoutExercisePayload(item: WorkoutItemPayload, order: number): WorkoutExercisePayload {
  const { id, workoutExerciseId, sets, reps, weightKg, restSec } = normalizeWorkoutExerciseItem(item);
  return {
    workout_exercise_id: workoutExerciseId,
    exercise_id: id.startsWith(REMOVED) ? undefined : id,
    order,
    sets: sets ?? 0,
    reps: reps ?? 0,
    weight_kg: weightKg ?? 0,
    rest_sec: restSec ?? 0,
    notes: item.notes ?? '',
  };
}
