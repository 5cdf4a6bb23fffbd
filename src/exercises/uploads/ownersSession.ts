/*
 * Answers what the upload worker asks about the exercise behind an upload: whether its owner is
 * active, whether it already has a video, and which access token to send. Owners are told apart by
 * viewer scope.
 */
import { client } from '@/core/api/client';
import { viewerIdFromToken } from '@/core/session/accessToken';
import { readSessionToken } from '@/core/session/sessionTokens';
import { getActiveViewerScope, scopeOfViewer } from '@/core/session/viewer';
import type { OwnersSession } from '@/native/exerciseUploads/types';
import { NoAnswerError } from '@/native/http/types';

import { isAccessLossError } from '../accessLoss';
import { isExercisePending } from '../processing';
import { normalizeExercise } from '../records';

/** Lets the upload worker give the viewer's exercises their videos. What others have begun here waits for them. */
export const ownersSession: OwnersSession = {
  isOwner: ({ owner }) => owner === getActiveViewerScope(),

  async hasVideo({ id }) {
    try {
      const { data } = await client.get<object>(`/api/exercises/${encodeURIComponent(id)}/`);
      const { videoUrl, hlsUrl, thumbnailUrl } = normalizeExercise(data);
      // An exercise still being processed counts as having its video, and so does one with nothing
      // but a thumbnail.
      return isExercisePending(data) || Boolean(videoUrl ?? hlsUrl ?? thumbnailUrl);
    } catch (error) {
      if (isAccessLossError(error)) throw new Error('This exercise was deleted.');
      // Whatever else throws above, normalizing included, counts as a missing answer.
      throw new NoAnswerError('network');
    }
  },

  async tokenFor({ owner }) {
    const token = await readSessionToken('accessToken');
    // Null after a change of accounts, so one viewer's token never goes out for another's
    // exercise.
    return scopeOfViewer(viewerIdFromToken(token)) === owner ? token : null;
  },
};
