import { useMemo } from 'react';

import { read } from '@/core/api/fields';
import { exerciseOwner } from '@/exercises/records';
import { useExerciseStore } from '@/exercises/store';

import { useStore } from '../store';
import {
  isServerExercise,
  mediaOf,
  mergeExerciseMetaCandidates,
  type ExerciseMeta,
  type PlayerExerciseEntry,
} from './records';
import { usePlayer } from './state';

export const UNKNOWN_TITLE = 'Unknown Exercise';

/** What is known of an entry's exercise at this moment, put together from the workout and the stores. */
export const exerciseMetaOf = (workoutId: string, { exerciseId, exercise }: PlayerExerciseEntry) =>
  mergeExerciseMetaCandidates([
    exercise,
    useStore.getState().workoutExercisesById[workoutId]?.find(({ id }) => id === exerciseId),
    useExerciseStore.getState().exercises.find(({ id }) => id === exerciseId),
  ]);

/** The same for what is drawn. */
export function useExerciseMeta(entry: PlayerExerciseEntry | undefined): ExerciseMeta | undefined {
  const workoutId = usePlayer((player) => player.workoutId);
  const id = entry?.exerciseId;
  const exercise = entry?.exercise;
  const item = useStore((store) => store.workoutExercisesById[workoutId]?.find((one) => one.id === id));
  const known = useExerciseStore((store) => store.exercises.find((one) => one.id === id));
  return useMemo(() => mergeExerciseMetaCandidates([exercise, item, known]), [exercise, item, known]);
}

export interface CurrentExercise {
  /** Missing while there is nothing to show. */
  entry?: PlayerExerciseEntry;
  meta?: ExerciseMeta;
  /** "Unknown Exercise" when it has none. */
  title: string;
  /** Its owner has deleted it. */
  isRemoved: boolean;
  /** A copy that stayed with the workout, whose exercise the viewer can't open. */
  isSnapshot: boolean;
  /** It has a page of its own: it can be liked, and has a history. */
  isOpen: boolean;
  hasMedia: boolean;
  ownerUsername: string | null;
  isOwner: boolean;
  /** The viewer may give it a name and a video. */
  isOwn: boolean;
}

export function describeExercise(
  entry: PlayerExerciseEntry | undefined,
  meta: ExerciseMeta | undefined,
): CurrentExercise {
  const exercise = entry?.exercise;
  const firstFlag = (name: string) => Boolean(read(meta).value(name) ?? read(exercise).value(name));
  const isRemoved = Boolean(meta?.removed || exercise?.removed);
  const isSnapshot = firstFlag('isSnapshot');
  const isOwner = firstFlag('isOwner');
  return {
    entry,
    meta,
    title: (exercise?.name || meta?.name || '').trim() || UNKNOWN_TITLE,
    isRemoved,
    isSnapshot,
    isOpen: entry !== undefined && isServerExercise(entry.exerciseId) && !isRemoved && !isSnapshot,
    hasMedia: Object.keys(mediaOf(meta)).some((name) => name !== 'hlsVersion'),
    ownerUsername: (meta?.ownerUsername ?? exerciseOwner(exercise))?.trim() || null,
    isOwner,
    isOwn: Boolean(entry?.isDraft || isOwner) && !isRemoved && !isSnapshot,
  };
}

export function useCurrentExercise(): CurrentExercise {
  const entry = usePlayer((player) => player.entries[player.currentIndex]);
  const meta = useExerciseMeta(entry);
  return useMemo(() => describeExercise(entry, meta), [entry, meta]);
}
