import { formatDuration } from '@/core/format';

/** How long a recording has been going: whole seconds that are over. */
export const voiceDurationLabel = (ms: number): string => formatDuration(Math.max(0, Math.floor(ms / 1000)));

/** A place in a note, or its length, to the nearest second. */
export const playbackTimeLabel = (ms: number): string => formatDuration(Math.max(0, ms / 1000));
