import { ApiRequestError, isForeignAnswer } from '@/core/api/apiRequest';
import { client } from '@/core/api/client';
import { createOnce } from '@/core/api/createOnce';
import { findMade, saysAll } from '@/core/api/findMade';
import { persist } from '@/core/api/persist';

import { isAccessLossError } from './accessLoss';
import { normalizeExercise } from './records';

/** What the server keeps of an exercise beside its video. */
export interface ExerciseDescription {
  name: string;
  /** Also carries what the owner wrote about it. */
  muscleGroup: string;
}

const EXERCISES = '/api/exercises/';
const TIMEOUT_MS = 20_000;

/** The server has judged what was sent, and made nothing of it. */
const isRefusal = (error: unknown): boolean =>
  error instanceof ApiRequestError && !isForeignAnswer(error) && (error.response?.status ?? 500) < 500;

/**
 * Gives the function that makes one exercise and resolves with its id. It can be called again after a failure, and also
 * with another description: a lost connection never leads to a second exercise. Given the id of one that was made before
 * the app was closed, it goes on with that, unless it was deleted since.
 */
export function createExerciseCreator(madeId?: string): (wanted: ExerciseDescription) => Promise<string> {
  const once = createOnce(EXERCISES);
  /** Sent again as it was until its answer arrives: only so the server knows it. */
  let sent: ExerciseDescription | undefined;
  let createdId = madeId;

  const create = async (description: ExerciseDescription) => {
    try {
      const { data } = await once(
        description,
        (options) => client.post<object>(EXERCISES, description, { timeout: TIMEOUT_MS, ...options }),
        (since) => findMade(since, { path: EXERCISES, params: { mine: 'true' }, isIt: saysAll(description) }),
      );
      return normalizeExercise(data).id;
    } catch (error) {
      if (isRefusal(error)) sent = undefined;
      throw error;
    }
  };

  return async (wanted) => {
    createdId ??= await create((sent ??= wanted));
    if (sent?.name === wanted.name && sent.muscleGroup === wanted.muscleGroup) return createdId;
    const path = `${EXERCISES}${encodeURIComponent(createdId)}/`;
    try {
      await persist(() => client.patch(path, wanted));
    } catch (error) {
      if (!isAccessLossError(error)) throw error;
      createdId = await create(wanted);
    }
    sent = wanted;
    return createdId;
  };
}
