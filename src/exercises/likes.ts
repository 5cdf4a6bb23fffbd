/*
 * Turns a tap on the heart into a queued action that carries the wanted state rather than a flip.
 * The change shows in the library at once, `send` tells the server, and the answer is then
 * reconciled into the same exercises. How a like alters an exercise is kept apart from where the
 * exercise stands, so another store can use `likeIn` with its own way of changing one.
 */
import { client } from '@/core/api/client';
import { read } from '@/core/api/fields';
import { defineAction } from '@/core/queue/defineAction';
import type { TogglePayload } from '@/core/queue/records';
import { whenSignedIn } from '@/shell/whenSignedIn';

import { changeLists, everyList, type Library } from './library';
import type { Exercise } from './records';

type Liked = Pick<Exercise, 'likedByMe' | 'likeCount'>;

export interface ExerciseLike extends TogglePayload {
  exerciseId: string;
  /** Whether the viewer wants to like it. */
  desired: boolean;
}

/**
 * Applying the same wish twice counts once: 4 likes become 5, and a second call returns the item
 * itself, still with 5. The count never falls below 0.
 */
export const afterLike = <Item extends Liked>(item: Item, desired: boolean): Item =>
  item.likedByMe === desired
    ? item
    : { ...item, likedByMe: desired, likeCount: Math.max(0, item.likeCount + (desired ? 1 : -1)) };

/** What the server doesn't say is as the tap has left it. */
export function afterLikeAnswer<Item extends Liked>(item: Item, desired: boolean, answer: object): Item {
  const { flag, number } = read(answer);
  // These are the fallbacks for the answer. An item that already shows the tap passes through
  // unchanged, so its like isn't counted again.
  const { likedByMe, likeCount } = afterLike(item, desired);
  return { ...item, likedByMe: flag('likedByMe', likedByMe), likeCount: number('likeCount', likeCount) };
}

/** How a like shows in a store, which says how it changes its exercise of an id. */
export const likeIn = <State>(
  changeExercise: (state: State, id: string, change: (exercise: Exercise) => Exercise) => State,
) => ({
  change: (state: State, { exerciseId, desired }: ExerciseLike) =>
    changeExercise(state, exerciseId, (exercise) => afterLike(exercise, desired)),
  reconcile: (state: State, answer: object, { exerciseId, desired }: ExerciseLike) =>
    changeExercise(state, exerciseId, (exercise) => afterLikeAnswer(exercise, desired, answer)),
});

/**
 * An exercise can stand in several lists, and in each its new count is worked out from the one it
 * has there.
 */
export const queueExerciseLike = defineAction<ExerciseLike, Library, object>('feed.like', {
  ...likeIn((library, id, change) =>
    changeLists(everyList, (exercises) =>
      exercises.map((exercise) => (exercise.id === id ? change(exercise) : exercise)),
    )(library),
  ),
  strategy: 'toggle',
  // One key for liking and unliking, so that both count as the same matter for one exercise.
  dedupeKey: ({ exerciseId }) => `feed.like:${exerciseId}`,
  async send({ exerciseId, desired }) {
    const path = `/api/exercises/${encodeURIComponent(exerciseId)}/like/`;
    return (desired ? await client.post<object>(path) : await client.delete<object>(path)).data;
  },
});

/** The heart of an exercise, wherever that stands. */
export const toggleLike = ({ id: exerciseId, likedByMe }: Pick<Exercise, 'id' | 'likedByMe'>): void =>
  whenSignedIn(() => queueExerciseLike({ exerciseId, desired: !likedByMe, baseline: likedByMe }));
