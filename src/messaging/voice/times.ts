const minutesAndSeconds = (seconds: number) => `${Math.floor(seconds / 60)}:${String(seconds % 60).padStart(2, '0')}`;

/** How long a recording has been going: whole seconds that are over. */
export const voiceDurationLabel = (ms: number) => minutesAndSeconds(Math.max(0, Math.floor(ms / 1000)));

/** A place in a note, or its length, to the nearest second. */
export const playbackTimeLabel = (ms: number) => minutesAndSeconds(Math.max(0, Math.round(ms / 1000)));
