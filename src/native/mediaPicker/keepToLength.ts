import type { MediaPick, PickedMedia } from './types';

/** A recorder that stops after a minute is a few frames late. */
const isTooLong = ({ type, durationMs = 0 }: PickedMedia, seconds: number) =>
  type === 'video' && Math.floor(durationMs / 1000) > seconds;

/** `chosen` has null for what can't be read. */
export function keepToLength(chosen: readonly (PickedMedia | null)[], videoSeconds: number): MediaPick {
  const readable = chosen.filter((media) => media !== null);
  const fitting = readable.filter((media) => !isTooLong(media, videoSeconds));
  return {
    media: fitting,
    tooLong: readable.length - fitting.length,
    unreadable: chosen.length - readable.length,
  };
}
