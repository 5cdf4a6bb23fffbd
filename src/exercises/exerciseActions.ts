import { reasonOf } from '@/core/api/apiError';
import { client, isEndedBySession } from '@/core/api/client';
import { persist } from '@/core/api/persist';
import { logFailure } from '@/core/logFailure';
import { useProfileStore } from '@/core/profile/store';
import { appAlert } from '@/shell/dialog/appAlert';
import { shareFromProfile } from '@/shell/shareFromProfile';

import type { Exercise } from './records';
import { useExerciseStore } from './store';
import { changeExercise } from './changeExercise';
import { titleOf } from './titleOf';

const pathOf = ({ id }: Pick<Exercise, 'id'>) => `/api/exercises/${encodeURIComponent(id)}/`;

/**
 * A name that can't be saved goes back to what it was, and the person hears why. `showElsewhere` is for who keeps
 * exercises of their own.
 */
export async function renameExercise(
  exercise: Pick<Exercise, 'id' | 'name'>,
  name: string,
  showElsewhere?: (fields: Partial<Exercise>) => void,
): Promise<void> {
  try {
    const send = async () => {
      await persist(() => client.patch(pathOf(exercise), { name }));
      return { name };
    };
    await changeExercise(exercise, { name }, send, showElsewhere);
    // What the device keeps of the list has the old name.
    void useExerciseStore.getState().fetchMyExercises({ isChanged: true });
  } catch (error) {
    logFailure('Failed to persist single exercise title', error);
    if (!isEndedBySession(error)) appAlert(`“${name}” could not be saved`, reasonOf(error, 'Please try again.'));
  }
}

/** Offers a link to the exercise on its owner's page. Resolves with true when it was only copied. */
export function shareExercise(exercise: Exercise): Promise<boolean> {
  const { id, isOwner, ownerUsername } = exercise;
  return shareFromProfile({
    username: ownerUsername ?? (isOwner ? useProfileStore.getState().username : null),
    parameter: 'sharedExerciseId',
    id,
    text: `Check out this exercise: ${titleOf(exercise)} on Kavel!`,
  });
}
