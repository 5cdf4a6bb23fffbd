import { ApiRequestError } from '@/core/client';
import { clearMediaCache } from '@/core/media/upkeep';

import { clearHlsSegmentCache } from './hls/upkeep';

/** The server has it no longer, or not for this viewer. Silence and a broken server say nothing of the kind. */
export const isAccessLossError = (error: unknown): boolean =>
  error instanceof ApiRequestError && [403, 404].includes(error.response?.status ?? 0);

/** Whatever else the device keeps of the same owner may be closed to the viewer as well. */
export async function forgetKeptMedia(): Promise<void> {
  await Promise.allSettled([clearMediaCache(), clearHlsSegmentCache()]);
}
