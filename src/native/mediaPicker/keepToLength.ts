/*
 * Splits a choice into what is kept, what is unreadable and a count of what is too long.
 */
import type { MediaPick, PickedMedia } from './types';

/** A recorder that stops after a minute is a few frames late. */
const isTooLong = ({ type, durationMs = 0 }: PickedMedia, seconds: number) =>
  type === 'video' && Math.floor(durationMs / 1000) > seconds;

const isUnreadable = ({ type, durationMs }: PickedMedia) => type === 'video' && durationMs === undefined;

export function keepToLength(chosen: readonly PickedMedia[], videoSeconds: number): MediaPick {
  const unreadable = chosen.filter(isUnreadable);
  // Unreadable videos need their own test, since `isTooLong` takes a missing length for 0. Five
  // chosen, three kept and one unreadable leave 5 - 3 - 1 = 1 too long.
  const media = chosen.filter((one) => !isUnreadable(one) && !isTooLong(one, videoSeconds));
  return { media, tooLong: chosen.length - media.length - unreadable.length, unreadable };
}
