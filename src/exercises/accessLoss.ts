import { isRefusedWith } from '@/core/api/apiRequest';
import { clearMediaCache, forgetMedia } from '@/core/media/upkeep';

import { clearHlsSegmentCache, forgetStreamsOf } from './hls/upkeep';
import type { Exercise } from './records';

/** The server has it no longer, or not for this viewer. Silence and a broken server say nothing of the kind. */
export const isAccessLossError = (error: unknown): boolean => isRefusedWith(error, 403, 404);

/** Only what is the exercise's own goes: its owner's portrait, for one, still stands on the screen. */
export async function forgetExerciseMedia(id: string, known: readonly Exercise[]): Promise<void> {
  const addresses = known.flatMap((exercise) => [
    exercise.thumbnailUrl,
    exercise.thumbnailSmallUrl,
    exercise.thumbnailMediumUrl,
    exercise.previewGifUrl,
  ]);
  await Promise.allSettled([forgetMedia(addresses), forgetStreamsOf(id)]);
}

/** Whatever else the device keeps of the same owner may be closed to the viewer as well. */
export async function forgetKeptMedia(): Promise<void> {
  await Promise.allSettled([clearMediaCache(), clearHlsSegmentCache()]);
}
