/*
 * Sets up a player for a source, follows the wish for sound and passes errors on; starting
 * playback is left to the caller.
 */
import { useEventListener } from 'expo';
import { useVideoPlayer, type VideoPlayer } from 'expo-video';
import { useEffect } from 'react';

import type { PlatformVideoSource } from './platformVideo.types';

const TIME_BETWEEN_POSITIONS_SEC = 0.1;

/** The phone's player for one source, with what all its users set and listen to. */
export function usePhonePlayer(
  source: PlatformVideoSource,
  { isMuted = false, onError }: { isMuted?: boolean; onError(message: string): void },
): VideoPlayer {
  const player = useVideoPlayer(typeof source === 'object' ? (source?.uri ?? null) : (source ?? null), (created) => {
    created.timeUpdateEventInterval = TIME_BETWEEN_POSITIONS_SEC;
  });
  // Object.assign returns the player, but an effect may return nothing except a cleanup function,
  // so `void` drops it.
  useEffect(() => void Object.assign(player, { muted: isMuted }), [player, isMuted]);
  useEventListener(player, 'statusChange', ({ status, error }) => {
    if (status === 'error') onError(error?.message ?? "The video can't be played");
  });
  return player;
}
