import { useEffect } from 'react';

import { isExercisePending } from '@/exercises/processing';
import { useExerciseStore } from '@/exercises/store';

import { refreshAdded } from '../../picking/refreshAdded';
import { usePlayer } from '../state';
import type { PlaylistSlot } from './slots';

/**
 * The current exercise as far as the server is with its video, which the workout only says for the moment when it was
 * loaded. The film comes in as soon as it is ready.
 */
export function useProcessing(slot: PlaylistSlot | undefined): object | undefined {
  const workoutId = usePlayer((player) => player.workoutId);
  const id = String(slot?.meta.id);
  const exercise = useExerciseStore((store) => store.exercises.find((one) => one.id === id)) ?? slot?.meta;
  const isPending = isExercisePending(exercise);
  useEffect(() => {
    if (isPending) void refreshAdded(workoutId, [id]);
  }, [isPending, workoutId, id]);
  return exercise;
}
