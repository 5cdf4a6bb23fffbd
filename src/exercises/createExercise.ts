import { client } from '@/core/client';
import { extractResults, type PagedResponse } from '@/core/paging';

import { normalizeExercise } from './records';

/** What the server keeps of an exercise beside its video. */
export interface ExerciseDescription {
  name: string;
  /** Also carries what the owner wrote about it. */
  muscleGroup: string;
}

const TIMEOUT_MS = 20_000;

/** What was made since the app began, and whose answer arrived. */
const known = new Set<string>();

/** The exercise of a request whose answer got lost: the newest one then, still without a video. */
async function findCreated({ name, muscleGroup }: ExerciseDescription): Promise<string | undefined> {
  const { data } = await client.get<PagedResponse<object>>('/api/exercises/?mine=true', { timeout: TIMEOUT_MS });
  const [newest] = extractResults(data).map(normalizeExercise);
  if (!newest || newest.thumbnailUrl || known.has(newest.id)) return undefined;
  return newest.name?.trim() === name.trim() && (newest.muscleGroup ?? '') === muscleGroup ? newest.id : undefined;
}

/**
 * Gives the function that makes one exercise and resolves with its id. It can be called again after a failure, and also
 * with another description: a lost connection never leads to a second exercise.
 */
export function createExerciseCreator(): (wanted: ExerciseDescription) => Promise<string> {
  let sent: ExerciseDescription | undefined;
  let createdId: string | undefined;

  return async (wanted) => {
    createdId ??= sent && (await findCreated(sent));
    if (createdId === undefined) {
      sent = wanted;
      const { data } = await client.post<object>('/api/exercises/', wanted, { timeout: TIMEOUT_MS });
      createdId = normalizeExercise(data).id;
    } else if (sent?.name !== wanted.name || sent.muscleGroup !== wanted.muscleGroup) {
      await client.patch(`/api/exercises/${encodeURIComponent(createdId)}/`, wanted);
      sent = wanted;
    }
    known.add(createdId);
    return createdId;
  };
}
